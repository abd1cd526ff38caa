/*
 * Runs long battles and checks how much memory they hold and ask for. Each test first plays some
 * minutes unmeasured, so that the growth of the beginning stays out of the figures. After that the
 * endless battle has to stay flat, a match may grow with its play events, and a quiet frame may
 * ask for nothing.
 */
#include <gtest/gtest.h>

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicPlayEventMaker.h"
#include "support/Allocations.h"
#include "support/EndlessBattle.h"
#include "support/LongMatch.h"
#include "support/ShippedTables.h"

namespace tarnhold::support {
namespace {

// In frames, ten to the second.
constexpr int minute = 600;

TEST(MatchMemory, StaysFlatFromTheSecondMinuteOn) {
    EndlessBattle battle(20);
    for (int i = 0; i < 2 * minute; ++i) battle.frame();
    const long held = heldMemory();
    const int spawned = battle.spawned();
    for (int i = 0; i < 10 * minute; ++i) battle.frame();
    // A battle at a standstill would stay flat too, so units must have kept coming.
    EXPECT_GT(battle.spawned() - spawned, 1000);
    EXPECT_LT(heldMemory() - held, 20'000);  // a few units' worth: not always as many lie on the field
}

// Adds up the events of all brains from frame 0 to the current one; a frame without any may answer
// null and is passed over.
long playEvents(const LogicMatchRoom& room) {
    long count = 0;
    for (const auto& brain : room.getBrains())
        for (int frame = 0; frame <= room.getFrame(); ++frame)
            if (const auto played = brain->getPlayEventContainer().getFrame(frame))
                count += std::ssize(played->event_list);
    return count;
}

TEST(MatchMemory, GrowsByItsRecordOnlyInEveryMode) {
    constexpr long play_event = 250, larger_armies = 100'000;  // bytes
    const ShippedTables tables;
    namespace MatchType = GameConst::MatchType;
    for (const int mode : {MatchType::ranked, MatchType::challenge, MatchType::co_op_pve, MatchType::guild_raid}) {
        SCOPED_TRACE(mode);
        LongMatch match(mode, 1);
        for (int i = 0; i < 2 * minute; ++i) match.frame();
        // Both are read at the same frame, so only later events add to the allowance: 1000 of them
        // allow 1000 * 250 + 100'000 = 350'000 bytes.
        const long held = heldMemory(), events = playEvents(match.room());
        for (int i = 0; i < 8 * minute; ++i) match.frame();
        // A match that is over would no longer grow and would pass without proving anything.
        EXPECT_EQ(match.room().getMatchStatus(), LogicMatchConst::RoomStatus::start);
        EXPECT_LT(heldMemory() - held, (playEvents(match.room()) - events) * play_event + larger_armies);
    }
}

// Shots that are fired and the report of each second may ask for memory.
TEST(MatchMemory, FramesWithoutSpawnsAndDeathsAskForNone) {
    EndlessBattle battle(20);
    battle.castles_strike = false;
    for (int i = 0; i < 4 * minute; ++i) battle.frame();
    const LogicProjectileManager& shots = battle.field().getProjectileManager();
    int quiet = 0, steady = 0, asking = 0;  // a new unit needs a while to find its way and place
    for (int i = 0; i < 2 * minute; ++i) {
        const int spawned = battle.spawned(), shot = shots.getRevision();
        const long before = allocations();
        battle.frame();
        quiet = battle.spawned() == spawned ? quiet + 1 : 0;
        // A frame is measured only after 300 frames, or 30 seconds, without a spawn, and if no
        // shot changed the revision and no report fell into it.
        if (quiet < 300 || shots.getRevision() != shot || battle.room().getFrame() % 10 == 9) continue;
        ++steady;
        asking += allocations() != before;
    }
    // More than 60 of the 1200 frames must qualify, or the zero below would say little.
    EXPECT_GT(steady, minute / 10);
    EXPECT_EQ(asking, 0);
}

}  // namespace
}  // namespace tarnhold::support
