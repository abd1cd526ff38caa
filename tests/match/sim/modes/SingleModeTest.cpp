/*
 * Runs single-player stages against a scripted opponent and checks its waves, the ways in which a
 * stage can end and the settings that a stage may change. The base class holds the stage and the
 * match; a test edits the stage or its settings first, because start() builds the match from them.
 * Wins and losses mostly come as a surrender, sent as a command by the side that has lost, so the
 * end is a few frames later than its cause. The fall of the player's castle ends the match
 * directly.
 */
#include <gtest/gtest.h>

#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/sim/cards/LogicMatchCard_Spell.h"
#include "match/sim/modes/single/LogicMatchBrain_SingleMode_AI.h"
#include "support/PracticeStage.h"
#include "support/Replay.h"

namespace tarnhold {
namespace {

using support::TinyTables;
namespace EndType = GameConst::SingleMode::BattleEndType;
namespace RoomStatus = LogicMatchConst::RoomStatus;

class SingleModeTest : public testing::Test, protected support::PracticeStage {
protected:
    LogicMatchBrain_SingleMode_AI& opponent() { return dynamic_cast<LogicMatchBrain_SingleMode_AI&>(match->brain(1)); }
    int countOf(int ref_id) { return match->room().getField().getActorCountByRefID(Const::TeamType{1}, ref_id); }
    // All units of the opponent. The buildings stand.
    void strikeDown() {
        const auto actors = match->room().getField().getActorList(1);
        // The castle has to stand, since the script is meant to give up by itself and not to lose
        // by its castle.
        for (LogicActor* actor : actors)
            if (actor->isCharacter())
                actor->AddDamage(*match->brain(0).getTownHallActor(), IntFloat::fromInt(10000), Const::DamageType_Melee,
                                 false);
    }
    // Returns the number of steps that the match still took. If it doesn't end, the result is the
    // limit itself, after one step less.
    int stepToTheEnd(int limit = 3000) {
        int steps = 0;
        while (match->room().getMatchStatus() == RoomStatus::start && ++steps < limit) match->step();
        return steps;
    }
};

TEST_F(SingleModeTest, TheScriptSendsItsWavesAndGivesUpWhenNothingIsLeft) {
    start();
    LogicMatchBrain& player = match->brain(0);
    EXPECT_EQ(player.getMana(), IntFloat::fromInt(30));
    EXPECT_EQ(player.getCardDeck().getCards()[2]->getRefId(), TinyTables::archer);
    EXPECT_TRUE(player.getHeroCard()->is_valid());
    EXPECT_EQ(opponent().getTier(), 3);

    match->step(49);
    EXPECT_EQ(countOf(TinyTables::tower), 2);
    EXPECT_EQ(room().wave_sequence, 1);
    // Taken one frame before the wave, so that the difference of 5 is what its beginning pays.
    const IntFloat mana = player.getMana();
    match->step();  // five seconds after the start
    EXPECT_EQ(room().wave_sequence, 2);
    EXPECT_EQ(room().cur_subwave_max, 2);
    EXPECT_EQ(player.getMana(), mana + IntFloat::fromInt(5));
    // One frame of 150 has run, scaled by a half in a wave of two sub-waves.
    EXPECT_EQ(opponent().frame_time_ratio(), 0.5f * (1.0f / 150));
    match->step(2);
    EXPECT_EQ(countOf(TinyTables::fighter), 2);
    match->step(40);  // the script counts in whole seconds
    EXPECT_EQ(countOf(TinyTables::archer), 1);
    strikeDown();
    match->step(100);
    strikeDown();
    EXPECT_EQ(room().getMatchStatus(), RoomStatus::start);  // a wave is still to come
    match->step(30);
    // The earlier fighters were struck down, so these three are the last wave.
    EXPECT_EQ(countOf(TinyTables::fighter), 3);

    strikeDown();
    EXPECT_EQ(stepToTheEnd(), 13);  // a second, and the two frames of the command
    EXPECT_EQ(room().getWinnerTeamType(), 0);
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::Surrender);
}

TEST_F(SingleModeTest, ThePlayerLosesWithTheCastle) {
    start();
    match->step(10);
    match->brain(0).getTownHallActor()->AddDamage(*match->brain(1).getTownHallActor(), IntFloat::fromInt(10000),
                                                  Const::DamageType_Melee, false);
    // One step is enough, as this end needs no command.
    match->step();
    EXPECT_EQ(room().getWinnerTeamType(), 1);
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::TownHallDestroyed);
}

// One row for each way in which such a stage ends. The owner wins if the building still stands
// when time is up, and the other side wins if it falls.
struct TimedStage {
    const char* name;
    int end_type;
    int owner;  // of the building that the stage is about
    bool falls;
    int winner;
};

class TimedStageTest : public SingleModeTest, public testing::WithParamInterface<TimedStage> {};

TEST_P(TimedStageTest, EndsWithItsBuildingOrItsTime) {
    const TimedStage& ends = GetParam();
    // The stage is changed before start(), which reads it.
    stage.battle_end_type = ends.end_type;
    stage.battle_end_param = TinyTables::camp;
    stage.battle_limit_time = 30;
    start();
    LogicActor& building = *room().getField().FindActor_ActorRefID(Const::TeamType{ends.owner}, TinyTables::camp);
    EXPECT_EQ(building.getCellPosition(), ends.owner == 0 ? IntVector2(18, 8) : IntVector2(6, 36));
    match->step(100);
    if (ends.falls) {
        // The blow comes from the castle of the other side: 1 - owner is the enemy's number.
        building.AddDamage(*match->brain(1 - ends.owner).getTownHallActor(), IntFloat::fromInt(10000),
                           Const::DamageType_Melee, false);
        EXPECT_LT(stepToTheEnd(), 5);
    } else {
        // The hundred frames from above count as well: 100 + 204 = 304, which is 300 for the time
        // limit and four more.
        EXPECT_EQ(stepToTheEnd(), 204);  // thirty seconds, and the frames of the command
    }
    EXPECT_EQ(room().getWinnerTeamType(), ends.winner);
    // Here the player's side, too, loses by surrender, although no one gave the order.
    EXPECT_EQ(room().getMatchEndReason(), GameConst::MatchEndReason::Surrender);
}

// The last argument names the cases. These names become part of the test names, so they must be
// unique and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(, TimedStageTest,
                         testing::Values(TimedStage{"Held", EndType::defence_in_time, 0, false, 0},
                                         TimedStage{"Lost", EndType::defence_in_time, 0, true, 1},
                                         TimedStage{"Taken", EndType::oppence_time_attack, 1, true, 0},
                                         TimedStage{"TooLate", EndType::oppence_time_attack, 1, false, 1}),
                         [](const auto& info) { return info.param.name; });

TEST_F(SingleModeTest, AReplayIsTheSameStage) {
    // With this kind of end the stage is over after sixty seconds at the latest, whatever the
    // player does.
    stage.battle_end_type = EndType::defence_in_time;
    stage.battle_limit_time = 60;
    start();
    const auto states = playToEnd(*match, support::playHand);
    support::TinyMatch replay(GameConst::MatchType::single_mode);
    // The replay is given the same stage before it gets the record.
    prepare(replay);
    makeReplay(replay, *match);
    EXPECT_EQ(playToEnd(replay), states);
    EXPECT_EQ(replay.room().getFrame(), room().getFrame());
}

TEST_F(SingleModeTest, TheStageSetsTimesAndMana) {
    // Settings must be in place before the match starts.
    config("single_mode_deploy_time", 3);
    config("single_mode_hero_revive_time", 20);
    config("single_mode_hero_hp_refill_rate", 25);
    config("single_mode_refill_mana_amount", 4);
    start();
    LogicMatchBrain& player = match->brain(0);
    const RefHero& hero = *player.getHeroCard()->ref_hero();
    // The deploy time holds for units; a building such as the camp gets 0.
    EXPECT_EQ(player.preTranslateDeployDuration(*RefActor::GetActor(TinyTables::fighter)), 3);
    EXPECT_EQ(player.preTranslateDeployDuration(*RefActor::GetActor(TinyTables::camp)), 0);
    // Twenty seconds are 200 frames.
    EXPECT_EQ(player.getHeroReviveFrame(hero), 200);
    // The setting is a percentage, so 25 becomes a quarter.
    EXPECT_EQ(player.CalcHeroRefillHpRatioInDeck(hero), IntFloat::quarter);
    EXPECT_EQ(player.getRefillManaDelta(), IntFloat::fromInt(4));

    player.ProcessSync_Event(PlayEvent::createReq(SyncConst::Event_SpawnActor, {spell, IntVector2(0, 0)}));
    const auto card = std::dynamic_pointer_cast<LogicMatchCard_Spell>(player.getCardDeck().FindCard(spell));
    // No frame has run since the spell was cast, so the cool time is still whole.
    EXPECT_EQ(card->getRemainCoolTime(), 40);
}

}  // namespace
}  // namespace tarnhold
