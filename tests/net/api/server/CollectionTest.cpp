/*
 * Checks what a player can do with cards, runes, skins, research and hero frames by sending client
 * requests to the test's game server. A test first gives the player goods behind the scenes, then
 * asks, and compares the error code or the changed rows that the answer brings. Some effects show
 * only when a match begins or ends, so enterMatch and endMatch call the game server directly for
 * those. The expected sums build on what the account starts with, such as 2000 gold, and on the
 * design tables, so a change of either moves them.
 */
#include "../Playing.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "server/game/player/Research.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
namespace Type = GameConst::RewardType;
using Ids = std::vector<int>;

struct PickRate {
    int card_id = 0;
    FIELDS(PickRate, card_id)
};
struct PickRates {
    std::vector<Shared<PickRate>> total_pick_rate;
    FIELDS(PickRates, total_pick_rate)
};

struct CollectionTest : Playing {
    // Reads the answer at hand, where Playing::cell logs in again and reads that. It hides the
    // inherited one, so a test that wants the login's state must write Playing::cell. Without
    // changed rows at the path, at(0) throws.
    static int cell(const MsgPackMessage& answer, const char* path, const char* column) {
        return synced(answer, path).at(0).getInteger(column);
    }
    MatchStartMember enterMatch(int hero = 1000) {
        MatchStartMember member;
        arrange([&](server::Dealing& dealing) {
            member = dealing.server.player(dealing.player.user_id, GameConst::MatchType::ranked, hero);
        });
        return member;
    }
};

TEST_F(CollectionTest, UpgradesCostCopiesAndGoldAndRaiseTheCastle) {
    give(Type::card, 17, 100);
    ask(HttpClient::Upgrade_Card, 100);
    ask(HttpClient::Upgrade_Card, 100);
    const auto third = ask(HttpClient::Upgrade_Card, 100);
    EXPECT_EQ(cell(third, "/user/card", "level"), 4);
    // The third answer shows the sum of all three upgrades: 2 + 4 + 10 copies leave 1 of 17, and
    // 190 gold leaves 1810. That one copy is too few for the fourth upgrade.
    EXPECT_EQ(cell(third, "/user/card", "count"), 17 - 2 - 4 - 10);
    EXPECT_EQ(cell(third, "/user/game", "gold"), 2000 - 20 - 50 - 120);
    EXPECT_EQ(cell(third, "/user/game", "castle_level"), 2);
    EXPECT_EQ(ask(HttpClient::Upgrade_Card, 100).error_code(), INVALID_CONDITION);
}

TEST_F(CollectionTest, AHeroGrowsWithTheKeepAndNotByCopies) {
    give(Type::castle_exp, 100);
    give(Type::card, 3, 1001);
    const int keep = Playing::cell("/user/game", "castle_level");
    EXPECT_GT(keep, 1);
    for (const JsonObject& card : synced(login(), "/user/card"))
        if (const int id = card.getInteger("ref_id"); id >= 1000) {
            EXPECT_EQ(card.getInteger("level"), keep) << id;
            EXPECT_LE(card.getInteger("count"), 1) << id;
        }
    // Of the three copies given, the first becomes the hero and the other two turn into gold, at
    // the rate of rarity 5.
    EXPECT_EQ(Playing::cell("/user/game", "gold"), 2000 + 2 * design<RefActorRarity>().at(5)->surplus_convert_gold);
    EXPECT_EQ(ask(HttpClient::Upgrade_Card, 1001).error_code(), REACH_TO_LIMIT);
}

TEST_F(CollectionTest, ScrappedCardsBecomeOthersOfTheirRarity) {
    give(Type::card, 45, 100);
    EXPECT_EQ(ask(HttpClient::CardMaking_Disassemble_Req, 100, 50).error_code(), INVALID_CONDITION);
    EXPECT_EQ(cell(ask(HttpClient::CardMaking_Disassemble_Req, 100, 45), "/user/coin/rarity", "mystic_essence"), 45);
    // Ten copies use up 40 of the 45 essence, 4 each, and leave 5.
    const auto crafted = ask(HttpClient::CardMaking_Assemble_Req, 101, 10);
    EXPECT_EQ(cell(crafted, "/user/card", "count"), 10);
    EXPECT_EQ(cell(crafted, "/user/coin/rarity", "mystic_essence"), 5);
}

TEST_F(CollectionTest, AHeroFightsWithOneRuneOfATypeAndInTheChosenSkin) {
    for (const int rune : {10001, 10002, 10011}) give(Type::rune, 1, rune);  // the last is another hero's
    give(Type::skin, 1, 100001);
    give(Type::card, 1, 1001);
    ask(HttpClient::Equip_Rune, 1, 1000);
    ask(HttpClient::Equip_Rune, 2, 1000);
    // Runes lie in slots in the order they were given, so slot 3 holds 10011, which hero 1000
    // can't wear and 1001 can.
    EXPECT_EQ(ask(HttpClient::Equip_Rune, 3, 1000).error_code(), INVALID_CONDITION);
    EXPECT_TRUE(ask(HttpClient::Equip_Rune, 3, 1001).succeeded());
    EXPECT_EQ(ask(HttpClient::Skin_EquipSkin, 1001, 100001).error_code(), INVALID_PARAM);
    ask(HttpClient::Honor_NameTag_Change, 2);

    const MatchStartMember member = enterMatch();
    EXPECT_EQ(member.user_data->name_tag, 2);
    // Slot 2 has pushed out the rune of slot 1, which is of the same type. Once slot 2 is taken
    // off as well, no rune is left, so the first doesn't come back.
    ASSERT_EQ(member.array_rune.size(), 1);
    EXPECT_EQ(member.array_rune[0]->rune_id, 10002);
    // No request has put the skin on: being given it was enough. Skin 0 takes it off again.
    EXPECT_EQ(member.array_deck.at(0)->skin_id, 100001);
    ask(HttpClient::Unequip_Rune, 2);
    EXPECT_TRUE(enterMatch().array_rune.empty());
    EXPECT_EQ(cell(ask(HttpClient::Skin_EquipSkin, 1000, 0), "/user/skin/skin_slot", "target_actor"), 0);
    EXPECT_EQ(enterMatch().array_deck.at(0)->skin_id, 0);
    ask(HttpClient::Skin_EquipSkin, 1000, 100001);
    EXPECT_EQ(enterMatch().array_deck.at(0)->skin_id, 100001);
}

TEST_F(CollectionTest, TenVictoriesBringAHeroAFrame) {
    const auto winWith = [&](int hero) {
        return endMatch(
            {.match_type = GameConst::MatchType::ranked, .result = server::PlayedMatch::won, .own = enterMatch(hero)});
    };
    // The frame comes with the tenth victory's own answer, so each of these ten matches still
    // begins without it.
    for (int wins = 0; wins < 10; ++wins) {
        EXPECT_EQ(enterMatch().hero_edge, 0);
        EXPECT_EQ(synced(winWith(1000).sync_data, "/user/honor/hero/edge").size(), wins == 9 ? 1 : 0);
    }
    EXPECT_EQ(enterMatch().hero_edge, 1);
    EXPECT_EQ(enterMatch().random_hero_edge, 0);
    // Victories with hero 0 count for the random hero's frame, apart from that of hero 1000.
    for (int wins = 0; wins < 10; ++wins) winWith(0);
    EXPECT_EQ(enterMatch().random_hero_edge, 1);
}

TEST_F(CollectionTest, ThreeRunesBecomeOne) {
    give(Type::rune, 3, 10004);
    EXPECT_EQ(ask(HttpClient::Composite_Rune, Ids{1, 2, 3}).error_code(), NOT_ENOUGH_GOLD);
    give(Type::gold, 1000);
    // The gold suffices by now, 3000 for a price of 3000, so it is the slot named twice that is
    // refused.
    EXPECT_EQ(ask(HttpClient::Composite_Rune, Ids{1, 1, 2}).error_code(), INVALID_PARAM);

    const auto answer = ask(HttpClient::Composite_Rune, Ids{1, 2, 3});
    EXPECT_EQ(cell(answer, "/user/game", "gold"), 0);
    const Rows runes = synced(answer, "/user/rune/inventory");
    ASSERT_EQ(runes.size(), 4);
    // The three used slots come back as rows with rune 0, ahead of the new rune's row. Only the
    // new rune's rarity is checked, not which one it is.
    for (int used = 0; used < 3; ++used) EXPECT_EQ(runes[used].getInteger("rune_id"), 0);
    EXPECT_EQ(runes[3].getInteger("slot_id"), answer.getLong("slot_id"));
    EXPECT_EQ(design<RefRune>().at(runes[3].getInteger("rune_id"))->rarity, 4);
}

TEST_F(CollectionTest, ResearchNeedsLeaguePointsAndAResetGivesItsPointsBack) {
    EXPECT_EQ(ask(HttpClient::Upgrade_Skill, 2).error_code(), INVALID_CONDITION);
    give(Type::skill_point, 30);
    EXPECT_EQ(cell(ask(HttpClient::Upgrade_Skill, 2), "/user/coin", "skill_point"), 25);
    EXPECT_EQ(ask(HttpClient::Upgrade_Skill, 2).error_code(), NOT_ENOUGH_CASTLE_POINT);

    const auto reset = ask(HttpClient::Reset_Skill);
    EXPECT_EQ(cell(reset, "/user/skill", "ref_id"), 0);
    // The 5 points that the first level cost come back, 25 + 5. The level is gone too, so the next
    // upgrade leads to level 1 and not 2.
    EXPECT_EQ(cell(reset, "/user/coin", "skill_point"), 30);
    EXPECT_EQ(cell(reset, "/user/game", "cash_system"), 200);
    EXPECT_EQ(ask(HttpClient::Reset_Skill).error_code(), INVALID_CONDITION);
    EXPECT_EQ(cell(ask(HttpClient::Upgrade_Skill, 2), "/user/skill", "level"), 1);
}

TEST_F(CollectionTest, ResearchCountsOnlyAsFarAsThePointsReach) {
    const auto valueAt = [&](int points) {
        float value = 0;
        arrange([&](server::Dealing& dealing) {
            dealing.player.rows.row("/user/league").set("cur_point", points);
            value = researchValue(dealing, 2);
        });
        return value;
    };
    give(Type::skill_point, 15);
    // This call also leaves the player with 250 league points, which the second upgrade below
    // relies on. One point less, and only the first level counts: 0.05 instead of 0.1.
    EXPECT_EQ(valueAt(250), 0);
    for (int level = 1; level <= 2; ++level) ask(HttpClient::Upgrade_Skill, 2);
    EXPECT_FLOAT_EQ(valueAt(250), 0.1f);
    EXPECT_FLOAT_EQ(valueAt(249), 0.05f);
}

TEST_F(CollectionTest, ResearchThatIsNoMoreGivesItsPointsBack) {
    arrange([](server::Dealing& dealing) {
        dealing.player.rows.add("/user/skill", 8, server::rowOf({{"slot_id", 8}, {"ref_id", 8}, {"level", 2}}));
    });
    // Each cell is a login of its own. The second must still find 80, as the points are given back
    // once and not at each login.
    for (int logins = 0; logins < 2; ++logins) EXPECT_EQ(Playing::cell("/user/coin", "skill_point"), 80);
}

TEST_F(CollectionTest, CardStatisticsAreOneRowWithoutSeasons) {
    const auto rates = ClientSyncData::GetSyncDataSingle<PickRates>("card_stat", ask(HttpClient::CardPickStatPopup));
    ASSERT_TRUE(rates);
    EXPECT_TRUE(rates->total_pick_rate.empty());
}

TEST_F(CollectionTest, WhatThePlayerDoesNotHaveIsRefused) {
    EXPECT_TRUE(ask(HttpClient::CoopPvEDeckSave, 1, Ids{100, 304, 0, 0}).succeeded());  // lent for the season
    EXPECT_TRUE(ask(HttpClient::Skin_EquipEmoticon, Ids{1, 2, 0, 0}).succeeded());
    // The requests are sent in the order they stand here. The two accepted ones above show that
    // the same kinds of request do work with what the player has.
    const MsgPackMessage refused[] = {
        ask(HttpClient::Upgrade_Card, 302),
        ask(HttpClient::CardMaking_Assemble_Req, 100, -10),
        ask(HttpClient::CardMaking_Disassemble_Req, 100, 0),
        ask(HttpClient::CoopPvEDeckSave, 1, Ids{302}),
        ask(HttpClient::CoopPvEDeckSave, 1, Ids{100, 100}),
        ask(HttpClient::CoopPvEDeckSave, 4, Ids{100}),
        ask(HttpClient::Skin_EquipSkin, 1000, 100001),
        ask(HttpClient::Skin_EquipEmoticon, Ids{7}),
        ask(HttpClient::Equip_Rune, 1, 1000),
        ask(HttpClient::Upgrade_Skill, 3),
    };
    // A failure prints the position in the list, counted from 0: 3 is the deck with card 302.
    for (const MsgPackMessage& answer : refused) EXPECT_EQ(answer.error_code(), INVALID_PARAM) << &answer - refused;
}

}  // namespace
}  // namespace tarnhold
