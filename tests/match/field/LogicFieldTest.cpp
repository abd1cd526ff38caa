/*
 * Checks how the field picks the actors that a splash or a box hits, and when a change of team
 * takes effect. The ring helper writes rows into the battle's tables, then splash spawns a centre
 * and its enemies and reads back the share of damage for each. Rings must therefore be written
 * before the splash that reads them. gtest builds a new fixture for each test, so no rows or
 * actors carry over.
 */
#include "match/field/LogicField.h"

#include <gtest/gtest.h>

#include "support/Battlefield.h"

namespace tarnhold {
namespace {

using support::Battlefield;
using support::TinyTables;

constexpr IntFloat n(double value) {
    return IntFloat(value);
}

struct LogicFieldTest : testing::Test {
    Battlefield battle;

    // Results come in the order of the given rows, not in the order of the hits; a target that was
    // not hit keeps the ratio 0.
    std::vector<double> splash(int type, int mass, std::initializer_list<int> rows) {
        const auto& center = battle.spawn(0, TinyTables::fighter, 12, 20);
        std::vector<const LogicActor*> targets;
        for (const int row : rows) targets.push_back(&battle.spawn(1, TinyTables::fighter, 12, row));
        LogicRangeHitList hits;
        battle.field().pickRangeHitActors(center.getCurrentPos(), n(10), type, mass, center.getTeamType(), true, true,
                                          hits);
        std::vector<double> ratios(targets.size());
        // A hit actor that is no target, such as the centre itself, gives an index past the end,
        // and at() throws instead of writing there.
        for (const LogicRangeHitData& hit : hits)
            ratios.at(std::ranges::find(targets, hit.actor.get()) - targets.begin()) = hit.damage_ratio.toDouble();
        return ratios;
    }
    void ring(int type, int sub_index, double range_ratio, double damage_ratio) {
        auto& row = battle.tables.row<RefRangeHit>();
        row.type = type;
        row.sub_index = sub_index;
        row.range_ratio = n(range_ratio);
        row.damage_ratio = n(damage_ratio);
    }
};

TEST_F(LogicFieldTest, ASplashWeakensWithTheDistance) {
    ring(3, 0, 0.5, 1);
    ring(3, 1, -1, 0.5);
    // With radius 10, row 24 lies at 0.4 and takes the inner ring. Rows 25 and 26 lie at 0.5 and
    // 0.6 and fall to the ring with range -1, which has no outer limit here.
    EXPECT_EQ(splash(3, 100, {24, 25, 26}), (std::vector{1.0, 0.5, 0.5}));  // at 0.5 the inner ring is over
}

TEST_F(LogicFieldTest, ASplashWeakensFromActorToActor) {
    ring(100, 0, 0, 1);
    ring(100, 1, 0, 0.25);
    // The third target has no ring of its own and keeps the last one's 0.25. Row 26 is the
    // farthest and still takes the full hit, so distance plays no part.
    EXPECT_EQ(splash(100, 100, {26, 22, 24}), (std::vector{1.0, 0.25, 0.25}));  // in the order of the pick
}

TEST_F(LogicFieldTest, ASplashWithoutRingsHitsFully) {
    EXPECT_EQ(splash(101, 100, {22}), std::vector{1.0});
}

TEST_F(LogicFieldTest, TheNearestSpendTheBudgetOfMass) {
    battle.tables.actor(23, "LogicCharacter", Const::ActorType_Character, 0, 1, 1).mass = 2;
    const auto& center = battle.spawn(0, TinyTables::fighter, 12, 20);
    // Spawned from far to near, so that the order of the hits can't come from the order of
    // spawning.
    for (const int row : {25, 24, 23, 22}) battle.spawn(1, 23, 12, row);
    LogicRangeHitList hits;
    battle.field().pickRangeHitActors(center.getCurrentPos(), n(10), 1, 5, center.getTeamType(), true, true, hits);
    ASSERT_EQ(hits.size(), 3u);
    EXPECT_EQ(hits[0].actor->getCurrentPos(), battle.at(12, 22));
    // Two actors of mass 2 use up 4 of the budget of 5; the 1 left covers half of the third, and
    // the fourth gets nothing.
    EXPECT_EQ(hits[2].damage_ratio, n(0.5));
    hits.clear();
    battle.field().pickRangeHitActors(center.getCurrentPos(), n(10), 1, 0, center.getTeamType(), true, true, hits);
    EXPECT_TRUE(hits.empty());
}

TEST_F(LogicFieldTest, ABoxIsPickedAlongItsWay) {
    const auto& near = battle.spawn(1, TinyTables::fighter, 14, 22);
    // This one stands beside the way and the next one on its line but beyond its end, so each
    // misses for a reason of its own.
    battle.spawn(1, TinyTables::fighter, 14, 26);
    battle.spawn(1, TinyTables::fighter, 20, 28);
    LogicPickActorDataList picks;
    battle.field().PickEnemyActors_Box(battle.at(12, 20), battle.at(16, 24), n(1), Const::TeamType{0}, true, true,
                                       picks);
    ASSERT_EQ(picks.actor_list.size(), 1u);
    EXPECT_EQ(picks.min_character.actor.get(), &near);
}

TEST_F(LogicFieldTest, TeamChangesWaitForTheEndOfTheStep) {
    auto& actor = battle.spawn(0, TinyTables::fighter, 12, 20);
    LogicField& field = battle.field();
    field.changeActorTeamType(actor, LogicField::neutral_team);
    // The change is only noted so far; lists looked up by team stay as they were until the step is
    // over.
    EXPECT_EQ(field.getActor(Const::TeamType{0}, actor.getID()).get(), &actor);
    battle.step();
    EXPECT_FALSE(field.getActor(Const::TeamType{0}, actor.getID()));
    EXPECT_EQ(field.getActor(Const::TeamType{5}, actor.getID()).get(), &actor);
}

}  // namespace
}  // namespace tarnhold
