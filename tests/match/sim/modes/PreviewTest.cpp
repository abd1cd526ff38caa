/*
 * Feeds a hand-written list of events to a preview match and checks the scene that comes of it.
 * The events are grouped by frame number and handed over before the start, with a log that sets
 * the length. The start leaves the match one frame short of the first events, so a single step
 * shows them, and the later steps lead to frames 3 and 20.
 */
#include "match/sim/modes/preview/LogicMatchBrain_Preview.h"

#include <gtest/gtest.h>

#include "match/field/LogicField.h"
#include "match/sim/log/MatchLog.h"
#include "support/TinyMatch.h"

namespace tarnhold {
namespace {

using support::TinyMatch;
using support::TinyTables;

Shared<SyncFrame> frameOf(int number, std::vector<Shared<PlayEvent>> events) {
    auto frame = makeShared<SyncFrame>();
    frame->frame = number;
    frame->event_list = std::move(events);
    return frame;
}

// A clip: units and a hero appear out of nothing, a camp not where it can't stand, and the scene ends with its frames.
TEST(Preview, AClipShowsAnyCardAtOnce) {
    TinyTables tables;
    tables.install();
    constexpr int spawn = SyncConst::Event_SpawnActor, control = SyncConst::Event_ControlHero;
    auto clip = makeShared<SyncFrameMember>(0);
    // The third value is the share of hit points to begin with: 0.5 gives the flyer 15 of 30, and
    // the fighter without it is at full strength. The two hero orders come a frame before there is
    // a hero and must do no harm.
    clip->frame_list = {frameOf(2, {PlayEvent::createReq(spawn, {TinyTables::fighter, IntVector2(0, 0)}),
                                    PlayEvent::createReq(spawn, {TinyTables::flyer, IntVector2(50, 0), 0.5f}),
                                    PlayEvent::createReq(spawn, {TinyTables::camp, IntVector2(12, 2)}),
                                    PlayEvent::createReq(spawn, {TinyTables::camp, IntVector2(12, 20)}),
                                    PlayEvent::createReq(spawn, {999, IntVector2(0, 0)}),
                                    PlayEvent::createReq(control, {Const::HeroSkillType_Gather, IntVector2(0, 0)}),
                                    PlayEvent::createReq(control, {Const::HeroSkillType_FocusMap, IntVector2(0, 0)})}),
                        frameOf(3, {PlayEvent::createReq(spawn, {TinyTables::hero, IntVector2(0, 100), 1.0f})}),
                        frameOf(20, {PlayEvent::createReq(control, {9, IntVector2(0, 200)}),
                                     PlayEvent::createReq(control, {-1, IntVector2(0, 200)}),
                                     PlayEvent::createReq(control, {Const::HeroSkillType_Return, IntVector2(0, 0)})})};

    TinyMatch match(GameConst::MatchType::preview);
    for (const auto& member : match.info->getMatchStartMembers()) member->client_id = Const::AI_Client_ID;
    match.info->setSyncWorkerType(LogicMatchConst::SyncWorkerType::preview);
    // The second member has no frames.
    match.info->setMatchFrame({clip, {}});
    auto log = makeShared<MatchLog>();
    // The scene ends here, at frame 30, although the steps below would lead to frame 50.
    log->elapsed_frame = 30;
    match.info->setMatchLog(log);

    match.start().step();
    const LogicField& field = match.room().getField();
    EXPECT_EQ(field.FindActor_ActorRefID(Const::TeamType{0}, TinyTables::fighter)->getHp(), IntFloat::fromInt(60));
    EXPECT_EQ(field.FindActor_ActorRefID(Const::TeamType{0}, TinyTables::flyer)->getHp(), IntFloat::fromInt(15));
    EXPECT_EQ(field.getActorCountByRefID(Const::TeamType{0}, TinyTables::camp), 1);
    // Neither the second camp nor the unknown id 999 has added an actor.
    EXPECT_EQ(field.getActorList(0).size(), 4u);
    match.step();
    ASSERT_TRUE(match.brain(0).getHeroActor());
    EXPECT_EQ(match.brain(0).getHeroActor()->getHp(), IntFloat::fromInt(150));
    // On to frame 20. The orders 9 and -1 come first there and must not keep the return order
    // behind them from working.
    match.step(17);
    EXPECT_TRUE(field.FindActor_ActorRefID(Const::TeamType{0}, TinyTables::fighter)->isReturning());
    match.step(30);
    EXPECT_EQ(match.room().getFrame(), 30);
    EXPECT_EQ(match.room().getMatchStatus(), LogicMatchConst::RoomStatus::end);
}

}  // namespace
}  // namespace tarnhold
