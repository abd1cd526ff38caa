/*
 * Runs whole matches and checks how they end and that equal input gives equal matches. The replay
 * test drives a match with command(), plays its record in a second one and compares the hashes;
 * the thread test compares fights run side by side with one run alone. The other tests step a
 * match by hand to a known frame and look at its status, winner and reason. Tables are configured
 * and installed before a match is built on them.
 */
#include "match/sim/LogicMatchRoom.h"

#include <gtest/gtest.h>

#include <thread>

#include "core/math/Random.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/NavMesh2D_Builder.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "support/KindsBattle.h"
#include "support/Replay.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::KindsBattle, support::KindsTables;
using support::makeReplay, support::playToEnd;
using support::TinyMatch;
using support::TinyTables;
namespace RoomStatus = LogicMatchConst::RoomStatus;

class LogicMatchRoomTest : public testing::Test {
protected:
    TinyTables tables;
};

// Every second one member tries the next possible command.
void command(TinyMatch& match) {
    // A turn is a second. Member 0 has the even turns and member 1 the odd ones, and turn / 2
    // below takes both through the same choices.
    const int turn = match.room().getFrame() / 10;
    const int id = turn % 2;
    LogicMatchBrain& brain = match.brain(id);
    LogicPlayEventMaker& maker = brain.getPlayEventMaker();
    // The first eight turns put deck entries 4 to 7 into slots 0 to 3 of each member: turn 7 is
    // slot 3 and entry 7 for member 1.
    if (turn < 8) maker.unlockCard(turn / 2, brain.getDeckList()[4 + turn / 2]);
    // Turns 58 and 59 of each 60, so one try a minute for each member.
    if (turn % 60 > 57) maker.upgradeTownHall();
    maker.controlHero(Const::HeroSkillType{turn / 2 % 9}, Vector2::fromInts(0, 0), 0);

    constexpr int cards[] = {TinyTables::mine,  TinyTables::fighter, TinyTables::archer, TinyTables::tower,
                             TinyTables::flyer, TinyTables::camp,    TinyTables::fighter};
    const auto card = brain.getCardDeck().FindCard(cards[turn / 2 % 7]);
    if (!card || card->isLock()) return;
    // Both members go through the seven cards in 14 turns, so mines change between columns 18 and
    // 6 from round to round. Other cards spread over columns 5 to 17 and four rows: turn 7 gives
    // member 1 column 5 + 21 % 15 = 11 and row 39 - 3 = 36.
    const IntVector2 cell = card->getRefId() == TinyTables::mine
                                ? IntVector2(turn / 14 % 2 ? 6 : 18, id == 0 ? 8 : 36)
                                : IntVector2(5 + turn * 3 % 15, id == 0 ? 5 + turn % 4 : 39 - turn % 4);
    maker.spawnActor(card, brain.getDominationData().GetCell(cell.x, cell.y)->field_pos, cell, 0);
}

TEST_F(LogicMatchRoomTest, AReplayOfTheRecordedBytesIsTheSameMatch) {
    tables.config("match_time", 200);
    tables.install();
    Random::seed(7);  // units scatter where they are dropped
    TinyMatch match;
    const auto hashes = playToEnd(match, command);
    // Equal hashes would prove little for a match that ends early or in which nothing is bought.
    ASSERT_GT(hashes.size(), 20u);
    EXPECT_GT(match.brain(0).getTier(), 1);
    EXPECT_GT(match.room().GetMatchLog_Summery(0)->mana_spent, 100);

    // Gets no commands and no new seed, so what it needs has to come from the record.
    TinyMatch replay;
    makeReplay(replay, match);
    EXPECT_EQ(playToEnd(replay), hashes);
    EXPECT_EQ(replay.room().getFrame(), match.room().getFrame());
    EXPECT_EQ(replay.room().getMatchEndReason(), match.room().getMatchEndReason());
}

// Nothing is shared between rooms: not generators, not the lists that a class of actors keeps, not the native context.
TEST_F(LogicMatchRoomTest, TwoMatchesRunInTwoThreadsAsIfAlone) {
    KindsBattle battle;
    for (int hero = KindsTables::first_hero; hero < KindsTables::first_hero + 4; ++hero) {
        // Three equal fights: the first gives the hash to expect, the other two run at the same
        // time.
        const auto alone = battle.begin(hero), here = battle.begin(hero), there = battle.begin(hero);
        KindsBattle::fight(*alone);
        there->room().getField().getNavMeshBuildParam().nativeContextID = HWNative::context::async_job_2;
        std::thread worker([&] { KindsBattle::fight(*there); });
        KindsBattle::fight(*here);
        // The worker has to be done with its match before the hash is read.
        worker.join();
        EXPECT_EQ(here->hash(), alone->hash());
        EXPECT_EQ(there->hash(), alone->hash());
    }
}

TEST_F(LogicMatchRoomTest, TimeRunsIntoSuddenDeathAndThenIntoADraw) {
    tables.config("match_time", 3);
    tables.config("match_time.sudden_death", 3);  // a third of the castle each, so it just stands
    tables.install();
    TinyMatch match;
    match.step(5);
    EXPECT_EQ(match.room().getFrame(), 1);  // not started
    // Three seconds are 30 frames counted from frame 1, so sudden death begins with the 30th step,
    // at frame 31.
    match.start().step(29);
    EXPECT_FALSE(match.room().isSuddenDeathMode());
    match.step();
    EXPECT_TRUE(match.room().isSuddenDeathMode());
    EXPECT_EQ(match.room().getFrame(), 31);
    match.step(50);
    // Another 30 frames lead to 61, where the match ends; the remaining 20 steps no longer count.
    EXPECT_EQ(match.room().getFrame(), 61);
    EXPECT_EQ(match.room().getMatchStatus(), RoomStatus::end);
    EXPECT_EQ(match.room().getWinnerTeamType(), -1);
    EXPECT_EQ(match.room().getMatchEndReason(), GameConst::MatchEndReason::Draw);
}

TEST_F(LogicMatchRoomTest, ACastleStandsWhateverIsOnItsWay) {
    tables.install();
    TinyMatch match;
    match.start().step(5);
    LogicActor &own = *match.brain(0).getTownHallActor(), &other = *match.brain(1).getTownHallActor();
    // The actor called is the one hit, the first argument the one who hits. This blow is still
    // pending when the other castle falls, and so it does not cost team 0 the victory.
    own.ReserveDamage(other, own.getHpMax(), 10, Const::DamageType_Melee);
    other.AddDamage(own, other.getHpMax(), Const::DamageType_Melee, false);
    match.step();
    EXPECT_EQ(match.room().getWinnerTeamType(), 0);
}

TEST_F(LogicMatchRoomTest, SurrenderIsAVictoryOverTheCastle) {
    tables.install();
    TinyMatch match;
    match.start().step(5);
    match.brain(1).getPlayEventMaker().sendSurrender();
    EXPECT_EQ(match.brain(1).getPlayEventMaker().sendSurrender(), 1);
    match.step(2);
    EXPECT_EQ(match.room().getMatchStatus(), RoomStatus::start);  // commands take effect two frames later
    match.step();
    EXPECT_EQ(match.room().getWinnerTeamType(), 0);
    EXPECT_EQ(match.room().getMatchEndReason(), GameConst::MatchEndReason::Surrender);
    // The winner is credited with the castle although nobody struck it down.
    EXPECT_EQ(match.room().GetMatchLog_Summery(0)->building_destroy_count.at(TinyTables::castle), 1);
}

}  // namespace
}  // namespace tarnhold
