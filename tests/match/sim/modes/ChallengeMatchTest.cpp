/*
 * Plays challenge matches, in which a script sends waves against the castle of member 0, and
 * checks when they come, what they bring and how the match ends. The constructor fills the tables,
 * a test makes its changes, and start() then copies the actors, installs the tables and builds the
 * match. awaitWave() steps on to a wave while it keeps the castle standing. Two tests set up a
 * variant brain of their own beside those of the room.
 */
#include <gtest/gtest.h>

#include <set>

#include "core/base/Log.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/actors/kinds/units/LogicChallengeBoss.h"
#include "match/field/LogicField.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge_AI.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge_Player.h"
#include "match/sim/modes/challenge/LogicMatchRoom_Challenge.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "support/Replay.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

// Waves after 20, 35 and 60 seconds; the second has a boss, the third a plague that is sent one wave before.
class ChallengeMatchTest : public testing::Test {
protected:
    static constexpr int boss = Const::ActorID_Challenge_Boss, plague = Const::ActorID_Challenge_Spell_Poison;

    ChallengeMatchTest() {
        tables.actor(boss, "LogicChallengeBoss", Const::ActorType_Character, 0, 300, 30).unlock_league_ref_id = 99;
        auto& spell = tables.actor(plague, "LogicSpell_Challenge_Plague", Const::ActorType_Spell, 0, 1, 40);
        spell.domination_type = Const::DominationType_Spell;
        tables.row<RefCoopPvEWaveAICastle>().castle_tier = 3;
        for (const float start_time : {20, 35, 60}) {
            auto& wave = tables.row<RefChallengeModeWave>();
            // The list holds the rows made so far, so the ids come out as 1, 2 and 3.
            wave.wave_id = static_cast<int>(waves.size()) + 1;
            // The fraction tells apart what goes by whole seconds, as the start of a wave does,
            // from what waits for second 60.9, as the change of income does.
            wave.start_time = start_time + 0.9f;
            wave.ai_mana = 13;
            // Kept so that a test can alter its waves before start().
            waves.push_back(&wave);
        }
        waves[1]->boss = 1;
        waves[2]->field_event = GameConst::ChallengeMode::FieldEventType::spawn_poison;
        waves[2]->mana_state = 1;
        // The rows are found under names spelt like this: the tests see the castle on cell 12, 4
        // and an income of 4.
        tables.config("chellenge.castle.deploy_x", 12);
        tables.config("chellenge.castle.deploy_y", 4);
        tables.config("chellenge.castle.sight_range", 20);
        tables.config("chellenge.castle.refill_mana", 4);
        tables.config("challenge.card_level", 3);
        mode("ingame.mana.base", 15);
        mode("ingame.domination.range", 8);
        mode("ingame.spawn.range", 8);
        mode("ingame.event.poison.notice", 1);
        mode("ingame.boss.increase.attack", 0.5f);
        mode("ingame.boss.increase.maxhp", 1);
        setLogSink([](LogLevel, std::string_view) {});  // the mode has hardly any rows of its own
    }
    // The sink outlives the fixture, so it is set back for the tests that follow.
    ~ChallengeMatchTest() { setLogSink(nullptr); }
    void mode(std::string_view name, float value) {
        auto& row = tables.row<RefChallengeModeConfig>();
        row.id = hash31("challenge.mode." + std::string(name));
        row.value = value;
    }
    void start() {
        // The mode has an actor table of its own. It is filled here, once the actor rows are
        // complete and before they are installed.
        tables.copyRows<RefActorColumns, RefActor, RefChallengeActor>();
        tables.install();
        match.emplace(GameConst::MatchType::challenge);
        // Marks member 1 as played by the script, which has to be known before the match starts.
        match->info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
        match->start();
    }
    LogicMatchRoom_Challenge& room() { return dynamic_cast<LogicMatchRoom_Challenge&>(match->room()); }
    LogicMatchBrain_Challenge& script() { return *room().getAiBrain(); }
    LogicActor& castle() { return *match->brain(0).getTownHallActor(); }
    // Steps until that wave has begun, whatever happens to the player's castle; answers the frame.
    int awaitWave(int wave_id) {
        // The sequence is the number of the next wave, so wave 1 has begun once it reads 2.
        while (room().getWaveSequence() <= wave_id) {
            // If the castle fell, the match would end and the wave might never come.
            castle().setHP(castle().getHpMax());
            match->step();
        }
        return room().getFrame();
    }
    int countOf(int ref_id) { return room().getField().getActorCountByRefID(Const::TeamType{1}, ref_id); }
    // Bosses and plagues are left out, so this counts what a wave buys with its mana.
    int countUnits() { return countOf(TinyTables::fighter) + countOf(TinyTables::archer) + countOf(TinyTables::flyer); }

    TinyTables tables;
    std::vector<RefChallengeModeWave*> waves;
    std::optional<TinyMatch> match;
};

TEST_F(ChallengeMatchTest, WavesComeInTimeAndTheLastOneAgainAndAgain) {
    start();
    EXPECT_EQ(castle().getCellPosition(), IntVector2(12, 4));
    EXPECT_EQ(match->brain(0).getMana(), IntFloat::fromInt(15));
    // Wave 1 comes after 20 seconds, 200 frames counted from frame 1. From wave 4 on the last row
    // returns every 10 seconds.
    for (const auto& [wave, frame] : {std::pair(1, 201), {2, 351}, {3, 601}, {4, 701}, {5, 801}}) {
        const int units = countUnits();
        // Worked out before the wave, which spends the mana and may change the next pick. A wave
        // adds its 13 to what was left and buys one kind as often as it can: at a price of 3, 13
        // would give 4 units and leave 1.
        const int affordable = (script().getMana().toInt() + 13) / script().getTrainingCost(script().NextSpawnActor());
        EXPECT_EQ(awaitWave(wave), frame);
        match->step(4);
        EXPECT_EQ(countUnits(), units + affordable) << wave;
    }
}

TEST_F(ChallengeMatchTest, BossesGrowAndPlaguesBreakOutWithTheirWave) {
    // Wave 3 now brings the second boss, and wave 4, which repeats it, the third.
    waves[2]->boss = 1;
    start();
    awaitWave(2);
    match->step(4);
    auto& first = dynamic_cast<LogicChallengeBoss&>(*room().getField().FindActor_ActorRefID(Const::TeamType{1}, boss));
    EXPECT_EQ(first.getHpMax(), IntFloat::fromInt(300));
    EXPECT_EQ(countOf(plague), 1);
    // At frame 355 this is 601 - 355 + 4 = 250, the 25 seconds between waves 2 and 3.
    EXPECT_EQ(room().getChallengePlagueDelayedFrame(), 601 - room().getFrame() + 4);  // by whole seconds

    const IntFloat income = match->brain(0).getRefillManaDelta();
    EXPECT_EQ(income, IntFloat::fromInt(4));
    awaitWave(3);
    // Wave 3 begins at frame 601, but its mana_state stops the income only at 610.
    match->step(9);
    EXPECT_EQ(match->brain(0).getRefillManaDelta(), IntFloat::zero);  // from second 60.9 on
    awaitWave(4);
    match->step(4);
    std::vector<LogicChallengeBoss*> bosses;
    room().getField().getActorListByRefID(Const::TeamType{1}, boss, bosses);
    ASSERT_EQ(bosses.size(), 3u);  // the last wave repeats its boss
    // The second boss has grown by the configured shares: 300 * (1 + 1) = 600 hit points and 30 *
    // (1 + 0.5) = 45 attack.
    EXPECT_EQ(bosses[1]->getHpMax(), IntFloat::fromInt(600));
    EXPECT_EQ(bosses[1]->getAttackPower(), IntFloat::fromInt(45));
}

TEST_F(ChallengeMatchTest, KindsOfUnitsTakeTurns) {
    // A kind that was sent sits out the next three waves. There are three kinds, so wave 4 finds
    // none left and adds no units.
    for (RefChallengeModeWave* wave : waves) wave->prev_unit_count = 3;
    start();
    std::set<int> kinds;
    for (const int wave : {1, 2, 3}) {
        // Asked before the wave begins, because the wave uses up this pick.
        kinds.insert(script().NextSpawnActor()->ref_id);
        awaitWave(wave);
    }
    EXPECT_EQ(kinds, (std::set{TinyTables::fighter, TinyTables::archer, TinyTables::flyer}));
    EXPECT_FALSE(script().NextSpawnActor());  // each is left out three times
    match->step(4);
    const int units = countUnits();
    awaitWave(4);
    match->step(4);
    EXPECT_EQ(countUnits(), units);
}

TEST_F(ChallengeMatchTest, ThePlayerHoldsOutUntilTheCastleFalls) {
    start();
    // Nobody heals the castle here as awaitWave() does, so the waves bring it down.
    const auto hashes = support::playToEnd(*match);
    EXPECT_GT(hashes.size(), 3u);
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);

    TinyMatch replay(GameConst::MatchType::challenge);
    // The replay is set up like the match, with the same mode and script member, before it gets
    // the record.
    replay.info->getMatchStartMember(1)->client_id = Const::AI_Client_ID;
    support::makeReplay(replay, *match);
    EXPECT_EQ(support::playToEnd(replay), hashes);
}

TEST_F(ChallengeMatchTest, TheVariantScriptKeepsItsOwnClockAndSkipsEverySecondWave) {
    start();
    // Not the script of the room, which has its own; this one moves only when doStep() is called
    // here.
    LogicMatchBrain_Challenge_AI script;
    script.init(room(), TinyMatch::member(1, Const::AI_Client_ID));
    script.startGame();
    // The script steps before the room, so the room counts wave 1 first and the loop ends while
    // the script has yet to begin it, with no mana.
    for (; room().getWaveSequence() == 1; match->step()) script.doStep();
    EXPECT_EQ(script.getMana(), IntFloat::zero);
    room().setWaveSequence(1);  // the room's own clock has just counted the same wave
    // Now the script's clock reaches wave 1: it pays in the 13 mana and moves the sequence by two,
    // from 1 to 3.
    script.doStep();
    EXPECT_EQ(room().getWaveSequence(), 3);
    EXPECT_EQ(script.getMana(), IntFloat::fromInt(13));

    IntVector2 outside(-3, 30);
    Vector2 place;
    // The cell is corrected in place: column -3 becomes 0, and row 30 stays as it is.
    EXPECT_TRUE(script.SnapToSafeDomination({}, false, outside, place));
    EXPECT_EQ(outside, IntVector2(0, 30));
}

TEST_F(ChallengeMatchTest, TheVariantPlayerBeginsWithSixCards) {
    start();
    const auto member = TinyMatch::member(0, 1);
    for (int i = 0; i < 5; ++i) member->array_deck.push_back(makeShared<BattleCardItem>(TinyTables::fighter, 1, 0));
    LogicMatchBrain_Challenge_Player player;
    player.init(room(), member);
    player.startGame();
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(15));
    // Empty slots are null and are not counted.
    EXPECT_EQ(std::ranges::count_if(player.getCardDeck().getCards(), [](const auto& card) { return bool(card); }), 6);
}

TEST_F(ChallengeMatchTest, TheModeMayHaveItsOwnBalance) {
    auto& power = tables.row<RefChallengeActorBasePower>();
    power.id = TinyTables::fighter;
    power.level = 1;
    power.hp = IntFloat::fromInt(75);
    // Each round calls start() again, where emplace() drops the earlier match and builds one on
    // the tables just installed. The mode's own 75 holds at revision 1.0, while 0.9 keeps the 60
    // of the common table.
    for (const auto& [revision, hp] : {std::pair(0.9f, 60), {1.0f, 75}}) {
        tables.config("match.replay_revision_mistrock", revision);
        start();
        EXPECT_EQ(match->spawn(TinyTables::fighter, 0, {}).getHp(), IntFloat::fromInt(hp));
    }
}

}  // namespace
}  // namespace tarnhold
