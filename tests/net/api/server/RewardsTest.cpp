/*
 * Checks what rewards, payments and mails do to a player. receive() and spend() run the server's
 * grant and pay within a served call, so a test reads the outcome from an answer as a client
 * would: an error code, the granted rewards and the synced rows. The mail tests go through the
 * client's own requests instead. State carries over within a test, so later numbers build on
 * earlier steps.
 */
#include "../Playing.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRune.h"
#include "refdata/shop/RefCardPack.h"
#include "server/game/player/Mail.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
namespace Type = GameConst::RewardType;

struct RewardsTest : Playing {
    // The reward is copied into the call. A refusal shows as the error_code() of the answer, so
    // NonsenseIsRefused can compare codes.
    MsgPackMessage receive(server::Reward reward) {
        return serve([=](server::GameCall& call) { grant(call, reward); });
    }
    // ref_id tells apart currencies of one type, such as the coins of event 21 from those of event
    // 22.
    MsgPackMessage spend(int type, std::int64_t amount, int ref_id = 0) {
        return serve([=](server::GameCall& call) { pay(call, type, amount, ref_id); });
    }
    static Rows list(const JsonObject& set, const char* column) { return rowsOf(set.getJsonObject(column)); }
};

TEST_F(RewardsTest, APackHoldsWhatItsTableSaysInCardsOfThePlayersLeague) {
    const auto answer = receive({Type::unpack_card_pack, 8, 2});
    const Rows packs = list(granted(answer), "array_card_pack_unpack_result");
    ASSERT_EQ(packs.size(), 2);
    int gold = 0, copies = 0;
    for (const JsonObject& pack : packs) {
        const JsonObject content = list(pack, "array_reward_data_set").at(0);
        // Each pack may hold 60 to 90 gold, both ends included.
        EXPECT_NEAR(content.getInteger("reward_gold"), 75, 15);
        gold += content.getInteger("reward_gold");
        std::map<int, int> by_rarity;
        for (const JsonObject& card : list(content, "array_reward_card_item")) {
            const RefActor& actor = *design<RefActor>().at(card.getInteger("ref_id"));
            // Cards of rarity 1 must already be unlocked in the first league; this check lets the
            // rarer ones pass.
            EXPECT_TRUE(actor.rarity > 1 || actor.unlock_league_ref_id == 1);
            EXPECT_NE(actor.id, Const::ActorID_Spell_Seer) << "it has no place among one's cards";
            by_rarity[actor.rarity] += card.getInteger("actual_count");
            copies += card.getInteger("actual_count");
        }
        // One row stands for several copies, so the counts are summed: 36 cards a pack, 30 of
        // rarity 1 and 6 of rarity 2.
        EXPECT_EQ(by_rarity[1], 30);
        EXPECT_EQ(by_rarity[2], 6);
    }
    // The player had 2000 before, so packs with 70 and 80 gold would make 2150.
    EXPECT_EQ(synced(answer, "/user/game").at(0).getInteger("gold"), 2000 + gold);
    // Each copy drawn must turn up in the player's cards, which brings the number back to 0. This
    // holds because none of these cards had copies before.
    for (const JsonObject& card : synced(answer, "/user/card")) copies -= card.getInteger("count");
    EXPECT_EQ(copies, 0);
}

TEST_F(RewardsTest, EveryBoxOfTheTablesOpens) {
    // Many are opened at once, so that a bad entry among the random contents has more chances to
    // show.
    for (const auto& [id, pack] : design<RefCardPack>())
        EXPECT_TRUE(receive({Type::unpack_card_pack, id, 20}).succeeded()) << id;
    for (const auto& [id, ticket] : design<RefCardTicket>())
        EXPECT_EQ(list(granted(receive({Type::card_ticket, id, 200})), "array_card_ticket").size(), 200) << id;
    for (const auto& [id, box] : design<RefRuneBox>()) {
        const Rows runes = synced(receive({Type::rune_box, id, 20}), "/user/rune/inventory");
        EXPECT_EQ(runes.size(), 20) << id;
        // Each rune has a row of its own. A box of rarity 0 gives runes of rarity 1, hence the
        // max.
        for (const JsonObject& rune : runes)
            EXPECT_EQ(design<RefRune>().at(rune.getInteger("rune_id"))->rarity, std::max(box->rarity, 1));
    }
}

TEST_F(RewardsTest, PointsRaiseLevels) {
    const JsonObject game = synced(receive({Type::castle_exp, 0, 45}), "/user/game").at(0);
    EXPECT_EQ(game.getInteger("castle_level"), 3);
    // Of the 45 points 5 are left after the rise to level 3, so the column holds the rest towards
    // the next level and not the sum.
    EXPECT_EQ(game.getInteger("castle_exp"), 5);
    const JsonObject vip = synced(receive({Type::vip_point, 0, 500}), "/user/vip").at(0);
    EXPECT_EQ(vip.getInteger("vip_level"), 2);
    EXPECT_EQ(vip.getInteger("next_vip_point"), 1500);
    EXPECT_EQ(synced(receive({Type::battle_pass_point, 0, 450}), "/user/battlepass").at(0).getInteger("mission_step"),
              4);

    // The league is written straight into the row; in the second one a gift of 105 gold comes out
    // as 115.
    arrange([](server::Dealing& dealing) { dealing.player.rows.row("/user/league").set("cur_league_ref_id", 2); });
    EXPECT_EQ(granted(receive({Type::gold_by_league, 0, 105})).getInteger("reward_gold"), 115);
}

TEST_F(RewardsTest, BoughtRubiesAreSpentLastAndEventCoinsByTheirEvent) {
    receive({Type::cash, 0, 100, true});
    // The player holds 300 rubies of the system and now 100 bought ones, so 401 is one too many.
    // The refusal takes nothing.
    EXPECT_EQ(spend(Type::cash, 401).error_code(), NOT_ENOUGH_CASH);
    // The 330 use up the 300 of the system first and then 30 of the bought, which leaves 70.
    const JsonObject game = synced(spend(Type::cash, 330), "/user/game").at(0);
    EXPECT_EQ(game.getInteger("cash_system"), 0);
    EXPECT_EQ(game.getInteger("cash_bought"), 70);

    receive({Type::event_coin, 21, 9});
    // Coins of an event the player has none of are an invalid parameter, while too few of a known
    // one are an unmet condition.
    EXPECT_EQ(spend(Type::event_coin, 1, 22).error_code(), INVALID_PARAM);
    EXPECT_EQ(spend(Type::event_coin, 10, 21).error_code(), INVALID_CONDITION);
    EXPECT_EQ(synced(spend(Type::event_coin, 4, 21), "/user/event/coin").at(0).getInteger("count"), 5);
}

TEST_F(RewardsTest, NonsenseIsRefused) {
    // An amount beyond 32 bits is refused as a parameter. The largest 32-bit number is valid by
    // itself, but added to the gold already held it would overflow, so it meets the limit.
    const std::pair<server::Reward, int> cases[] = {
        {{Type::gold, 0, -1}, INVALID_PARAM},
        {{Type::gold, 0, std::int64_t{1} << 40}, INVALID_PARAM},
        {{Type::gold, 0, 2'147'483'647}, REACH_TO_LIMIT},
        {{Type::unpack_card_pack, 1, 1'000'000}, REACH_TO_LIMIT},
        {{Type::card, 987'654, 1}, INVALID_PARAM},
        {{Type::skin, 987'654, 1}, INVALID_PARAM},
        {{77, 0, 1}, INVALID_PARAM},
    };
    for (const auto& [reward, code] : cases) EXPECT_EQ(receive(reward).error_code(), code) << reward.type;
    EXPECT_EQ(spend(Type::gold, -5).error_code(), INVALID_PARAM);
}

// ---- mail

TEST_F(RewardsTest, AMailIsClaimedOnceAndItsIconByItself) {
    arrange([](server::Dealing& dealing) {
        sendMail(dealing.server, dealing.player,
                 {4, {{Type::honor_player_icon, 2, 1}, {Type::gold, 0, 40}, {Type::cash, 0, 3}}, "For you"});
    });
    const Rows parts = synced(ask(HttpClient::Mail_Query), "/user/mail");
    // One mail with three rewards shows as three rows in the order of the rewards, each with its
    // own slot_id.
    ASSERT_EQ(parts.size(), 3);
    const int icon = parts[0].getInteger("slot_id"), gold = parts[1].getInteger("slot_id");
    // A mail cannot be deleted while its reward is still unclaimed.
    EXPECT_EQ(ask(HttpClient::Mail_Delete, gold).error_code(), INVALID_CONDITION);

    // Claiming the gold brings the rubies of the same mail as well, but not the icon.
    const auto claimed = ask(HttpClient::Mail_Claim, gold);
    EXPECT_EQ(granted(claimed).getInteger("reward_gold"), 40);
    EXPECT_EQ(granted(claimed).getInteger("reward_cash"), 3);
    EXPECT_EQ(ask(HttpClient::Mail_Claim, gold).error_code(), ALREADY_COMPLETED);
    EXPECT_TRUE(ask(HttpClient::Mail_Delete, gold).succeeded());
    // With just the icon left, claiming all grants nothing, so the answer has no common_output.
    EXPECT_FALSE(ask(HttpClient::Mail_Claim_All).contains("common_output"));

    const Rows left = synced(ask(HttpClient::Mail_Query), "/user/mail");
    // Deleting the gold's row has removed that of the rubies too.
    ASSERT_EQ(left.size(), 1);
    EXPECT_EQ(left[0].getInteger("group_id"), 0);
    EXPECT_EQ(synced(ask(HttpClient::Mail_Claim, icon), "/user/honor/player/icon").size(), 1);
}

TEST_F(RewardsTest, APackageComesDayByDayAndMailsExpire) {
    give(Type::vip_package_piece, 1, 1);
    pass(31 * Clock::day);
    const std::string title = synced(ask(HttpClient::Mail_Query), "/user/mail").at(0).getString("title");
    // The title carries its text in several languages at once, encoded as base64.
    for (const char* text : {"Rubies for today", "Рубины на сегодня"})
        EXPECT_NE(Util::fromBase64(title).find(text), std::string::npos) << text;
    pass(Clock::day);
    // After 32 days just two gifts of 20 rubies are left to claim, not one for each day.
    EXPECT_EQ(granted(ask(HttpClient::Mail_Claim_All)).getInteger("reward_cash"), 2 * 20);
}

}  // namespace
}  // namespace tarnhold
