#include <gtest/gtest.h>

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/field/LogicField.h"
#include "support/Allocations.h"
#include "support/EndlessBattle.h"

namespace tarnhold::support {
namespace {

constexpr int minute = 600;

// Others may refer to a fallen actor until the match ends, so the room keeps it; nothing else may pile up.
TEST(MatchMemory, GrowsFromTheSecondMinuteOnByTheFallenOnly) {
    EndlessBattle battle(20);
    for (int i = 0; i < 2 * minute; ++i) battle.frame();
    const long held = heldMemory();
    const int spawned = battle.spawned();
    for (int i = 0; i < 4 * minute; ++i) battle.frame();
    const int fallen = battle.spawned() - spawned;
    EXPECT_GT(fallen, 400);
    EXPECT_LT(heldMemory() - held, fallen * 3000L);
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
        if (quiet < 300 || shots.getRevision() != shot || battle.room().getFrame() % 10 == 9) continue;
        ++steady;
        asking += allocations() != before;
    }
    EXPECT_GT(steady, minute / 10);
    EXPECT_EQ(asking, 0);
}

}  // namespace
}  // namespace tarnhold::support
