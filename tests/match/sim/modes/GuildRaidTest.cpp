#include <gtest/gtest.h>

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "match/sim/modes/raid/LogicMatchRoom_GuildHunting.h"
#include "refdata/RefChallengeMode.h"
#include "refdata/RefGuildMatch.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

// Slot 7 of a raid in its second season: three waves, the second with the boss, and a plague every 50 seconds.
class GuildRaidTest : public testing::Test {
protected:
    static constexpr int boss = Const::ActorID_Challenge_Boss, plague = Const::ActorID_Challenge_Spell_Poison;

    struct Tables : TinyTables {
        Tables() {
            actor(boss, "LogicChallengeBoss", Const::ActorType_Character, 30, 500, 5);
            auto& spell = actor(plague, "LogicSpell_Challenge_Plague", Const::ActorType_Spell, 9, 1, 10);
            spell.attack_cool_time = IntFloat::fromInt(1000);
            const struct {
                int id, weight;
            } picks[] = {{fighter, 30}, {flyer, 50}, {archer, 20}};
            for (const auto& pick : picks) {
                auto& made = row<RefGuildMatchRaidAIDeck>();
                made.key = pick.id;
                made.raid_slot_id = 7;
                made.card_ref_id = pick.id;
                made.weight = pick.weight;
            }
            for (int id = 1; id <= 3; ++id) {
                auto& wave = row<RefGuildMatchRaidAIWave>();
                wave.wave_id = id;
                wave.start_time = id * 30.0f;
                wave.ai_mana = 20;
                wave.boss = id == 2;
            }
            auto& season = row<RefGuildMatchRaidSequence>();
            season.sequence = 2;
            season.wave_start_boss_level = 3;
            season.wave_start_time_reduce = 5;
            season.wave_ai_addup_mana = 2;
            season.user_mana_expire_time = 40;
            raidConfig("ai.unit.level", 4);
            raidConfig("user.mana.begin", 25);
            raidConfig("user.mana.restore.per.sec", 1);
            raidConfig("ai.spell.id", plague);
            raidConfig("ai.spell.time.start", 50);
            raidConfig("ai.spell.time.interval", 50);
            raidConfig("ai.spell.time.actdelay", 2);
            config("chellenge.castle.deploy_x", 12.9f);
            config("chellenge.castle.deploy_y", 3.2f);
            for (const int key : {GameConst::ChallengeMode::Config::challenge_spawn_range,
                                  GameConst::ChallengeMode::Config::challenge_domination_range}) {
                auto& range = row<RefChallengeModeConfig>();
                range.id = key;
                range.value = 12;
            }
            install();
        }
        void raidConfig(const std::string& name, float value) {
            auto& made = row<RefGuildMatchConfig>();
            made.id = hash31("guild.match.client.raid.ingame." + name);
            made.value = value;
        }
    } tables;

    struct Player : MatchServices {
        int client_id() const override { return 1; }
        Shared<BattleCardItem> selectedHeroCard() const override {
            return makeShared<BattleCardItem>(TinyTables::hero, 2, 0);
        }
        std::optional<GuildRaidSetup> guildRaid(int raid_slot_id) const override {
            if (raid_slot_id != 7) return {};
            GuildRaidSetup raid;
            for (const int id : {TinyTables::fighter, TinyTables::archer})
                raid.deck.push_back(makeShared<BattleCardItem>(id, 3, 0));
            raid.boss_id = boss;
            raid.CurrentSequence = RefDataManager::GetRefData<RefGuildMatchRaidSequence>(2);
            return raid;
        }
    };

    GuildRaidTest() {
        match.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        match.info->setServices(makeShared<Player>());
        dynamic_cast<LogicMatchRoomCreateInfo_GuildHunting&>(*match.info).setRaidSlotId(7);
    }
    LogicMatchRoom_GuildHunting& room() { return dynamic_cast<LogicMatchRoom_GuildHunting&>(match.room()); }
    LogicMatchBrain_GuildHunting_AI& bossSide() { return room().ai_brain(); }
    int countOf(int ref_id) { return room().getField().getActorCountByRefID(1, ref_id); }

    TinyMatch match{GameConst::MatchType::guild_raid};
};

TEST_F(GuildRaidTest, WavesBossesAndSpellsComeInTheirTimeUntilTheCastleFalls) {
    std::vector<int> announced, boss_levels;
    int warnings = 0;
    room().SetNextWaveEventListeners([&](int ref_id) { announced.push_back(ref_id); },
                                     [&](int level) { boss_levels.push_back(level); });
    room().SetAISpellWArningListeners([&] { ++warnings; });
    match.start();
    LogicMatchBrain& player = match.brain(0);
    EXPECT_EQ(player.getTownHallActor()->getCellPosition(), IntVector2(12, 3));
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(25));
    EXPECT_EQ(player.getCardDeck().getCards()[1]->getRefId(), TinyTables::archer);
    ASSERT_EQ(announced.size(), 1u);

    match.step(299);
    EXPECT_EQ(bossSide().getMana(), IntFloat::zero);
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(39));  // one every two seconds
    match.step(4);                                       // frame 301, then the command's way
    const int count = 22 / bossSide().getTrainingCost(announced[0]);
    EXPECT_EQ(countOf(announced[0]), count);

    match.step(250);  // a gap of thirty seconds, shortened by five
    EXPECT_EQ(countOf(boss), 1);
    EXPECT_EQ(room().getField().FindActor_ActorRefID(1, boss)->getMatchCard()->getLevel(), 3);
    EXPECT_EQ(boss_levels, std::vector{4});
    EXPECT_EQ(warnings, 1);
    EXPECT_EQ(countOf(plague), 1);
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(44));  // his income ended after forty seconds
    EXPECT_LT(room().remain_support_time(), 0);

    LogicActor& raider = match.spawn(TinyTables::fighter, 0, {});
    LogicActor& orc_castle = *bossSide().getTownHallActor();
    orc_castle.AddDamage(raider, IntFloat::fromInt(10000), Const::DamageType_Melee, false);
    room().getField().FindActor_ActorRefID(1, boss)->AddDamage(raider, IntFloat::fromInt(70), Const::DamageType_Melee,
                                                               false);
    EXPECT_EQ(orc_castle.getHpRatio(), IntFloat::one);
    for (int frames = 0; room().getMatchStatus() == LogicMatchConst::RoomStatus::start && frames < 6000; ++frames)
        match.step();
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_FALSE(room().isSuddenDeathMode());
    auto request = TcpMapPacket::create(15);
    room().buildMatchEndReq(*request, 0);
    EXPECT_GE(request->get<std::int32_t>("point"), 70);
}

TEST_F(GuildRaidTest, TheDrawSaysWhereTheSearchForACardBegins) {
    constexpr int cards[] = {TinyTables::fighter, TinyTables::flyer, TinyTables::archer};  // for 4, 5 and 6 mana
    match.start();
    for (int i = 0; i < 100; ++i) {
        const int draw = PrivateRandom(bossSide().getRandom()).Next(0, 100);
        const int first = draw < 30 ? 0 : draw < 80 ? 1 : 2;
        const int mana = 3 + i % 4;
        const auto picked = bossSide().GetNextPick(mana);
        if (mana == 3) {
            EXPECT_FALSE(picked);
            continue;
        }
        const int expected = first + 4 <= mana ? first : 0;
        EXPECT_EQ(picked->ref_id, cards[expected]) << draw << " with " << mana;
    }
}

TEST_F(GuildRaidTest, GivingUpLosesAndAMissingSlotIsNamed) {
    match.start().step(5);
    match.brain(0).getPlayEventMaker().sendSurrender();
    match.step(3);
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::Surrender);

    TinyMatch other(GameConst::MatchType::guild_raid);
    EXPECT_THROW(other.room(), NoObject);
}

}  // namespace
}  // namespace tarnhold
