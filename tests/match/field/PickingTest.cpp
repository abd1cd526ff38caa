// The field's searches by place find what a walk over all actors finds.

#include <gtest/gtest.h>

#include "match/actors/core/LogicActorFactory.h"
#include "support/Battlefield.h"

namespace tarnhold {
namespace {

// Makes placeAt callable from the test, so that an actor can be set down anywhere at once. Its
// changeTeamType replaces the inherited one without calling it: commands and state are stopped,
// and the zero deploy_end_frame leaves no deployment to wait for.
struct Jumper : LogicCharacter {
    using LogicCharacter::placeAt;
    // A deserter only stands about.
    void changeTeamType(Const::TeamType team_type) override {
        unregisterFogRevealData();
        stopCommandNState();
        deploy_end_frame = 0;
        _team_type = team_type;
    }
};

// Holds one set of arguments, so that the walk and the field's own search are asked exactly the
// same.
struct Search {
    Vector2 center;
    IntFloat radius;
    Const::TeamType team;
    bool with_radius, air, ground;
};

using Picks = std::vector<std::pair<const LogicActor*, IntFloat>>;

// Pairs compare by actor and exact distance, and vectors by position too, so a search that finds
// the right actors in another order still fails.
Picks picksOf(const LogicPickActorDataList& list) {
    Picks picks;
    for (const LogicPickActorData& pick : list.actor_list) picks.emplace_back(pick.actor.get(), pick.distance);
    return picks;
}

class Picking : public testing::TestWithParam<int> {
protected:
    static constexpr int small = 20, giant = 21, flying = 22;

    // The order counts: the tables are filled and installed before the match is built, the field
    // size is set before the start, and the Jumper class is registered before the first spawn asks
    // for it.
    Picking() {
        for (const int id : {small, giant, flying}) {
            RefActor& row = tables.actor(id, "Jumper", Const::ActorType_Character, 0, 60, 15);
            // The giant's 2.5 lets a search with radius touch it although its centre lies well
            // outside of the circle.
            row.radius = IntFloat(id == giant ? 2.5 : 0.3);
            row.is_air_unit = id == flying;
        }
        tables.install();
        match.emplace();
        if (GetParam() % 2 != 0) match->info->setFieldSize(Vector2::fromInts(1000, 1350));  // flat cells
        match->start().room().getActorFactory().register_("Jumper", LogicActorFactory::make<Jumper>);
    }

    LogicField& field() { return match->room().getField(); }
    Vector2 at(int x, int y) { return match->room().getDominationData().MakeCellPos(x, y); }
    // Often the corner of a cell, so that many distances are equal; some lie outside of the field.
    Vector2 somewhere() {
        // The first factor is 0 about half of the time, which leaves the position exactly on the
        // one that MakeCellPos gives.
        const int x = random.Next(-6, 31), y = random.Next(-6, 51), off = random.Next(2) * random.Next(400000);
        return at(x, y) + Vector2(IntFloat::fromRaw(off), IntFloat::fromRaw(off / 3));
    }
    // So far away that squares wrap around.
    Vector2 astray() { return {IntFloat::fromRaw(std::int64_t{random.Next()} * 1000), IntFloat::one}; }

    void spawn() {
        const int member = random.Next(2), id = small + random.Next(3), x = random.Next(1, 24);
        match->spawn(id, member, at(x, random.Next(10, 35)));
    }

    // Makes one random change between searches. Spawning, dying and moving return before the step,
    // so the next searches must already see them; despawning and changing teams are followed by a
    // step.
    void changeSomething() {
        const LogicActorList& actors = field().getActors();
        auto* actor = dynamic_cast<Jumper*>(actors[random.Next(static_cast<int>(actors.size()))]);
        const int what = random.Next(7);
        // Also spawns when the drawn actor is no Jumper, for which the cast gives null, or is
        // already dead.
        if (what < 2 || !actor || actor->isDead()) return spawn();
        if (what == 2) return actor->startDead(*actor);
        if (what == 3) return actor->placeAt(random.Next(20) == 0 ? astray() : somewhere());
        if (what == 4) field().despawnActor(*actor);
        if (what == 5) field().changeActorTeamType(*actor, Const::TeamType{random.Next(3)});
        match->step();
    }

    Search someSearch() {
        // Initialisers in braces run from left to right, so a seed gives the same search again.
        // The radius may also be zero or negative, and rarely it is 10000 times as large.
        return {.center = random.Next(50) == 0 ? astray() : somewhere(),
                .radius = IntFloat::fromRaw(random.Next(-1, 30) * (random.Next(30) == 0 ? 50000000 : 5000)),
                .team = Const::TeamType{random.Next(3)},
                .with_radius = random.Next(2) == 0,
                .air = random.Next(4) != 0,
                .ground = random.Next(4) != 0};
    }

    // The plain answer to compare with: the opponents in the order of their list, then the neutral
    // actors. The field's search has to keep that order as well.
    LogicPickActorDataList walk(const Search& s) {
        LogicPickActorDataList picks;
        for (const auto team : {LogicField::getOpponentTeamType(s.team), LogicField::neutral_team}) {
            for (LogicActor* actor : field().getActorList(team)) {
                IntFloat distance;
                const bool is_hit = s.with_radius ? actor->OverlapCircle(s.center, s.radius, distance)
                                                  : actor->InCircle(s.center, s.radius, distance);
                if (is_hit && actor->canPick() && (actor->isAirUnit() ? s.air : s.ground)) picks.Add({actor, distance});
            }
        }
        return picks;
    }

    // Declared before the match, so that the tables are destroyed after it.
    support::TinyTables tables;
    std::optional<support::TinyMatch> match;
    // Seeded by the parameter, so a failing round can be repeated.
    PrivateRandom random{GetParam()};
};

TEST_P(Picking, FindsWhatAWalkOverAllActorsFinds) {
    for (int i = 0; i < 30 * GetParam(); ++i) spawn();
    std::size_t picked = 0;
    for (int round = 0; round < 600; ++round) {
        changeSomething();
        for (int i = 0; i < 10; ++i) {
            const Search s = someSearch();
            const LogicPickActorDataList expected = walk(s);
            LogicPickActorDataList found;
            field().pickEnemyActors(s.center, s.radius, s.team, s.with_radius, s.air, s.ground, found);
            ASSERT_EQ(picksOf(found), picksOf(expected)) << "round " << round;
            picked += found.actor_list.size();
            // The nearest search takes no with_radius and measures to centres only, so it is
            // comparable just with searches of that kind.
            if (s.with_radius) continue;
            const auto nearest = field().pickNearestEnemyActor(s.center, s.radius, s.team, s.air, s.ground);
            ASSERT_EQ(nearest.get(), expected.min_actor.actor.get()) << "round " << round;
        }
    }
    // Without this, searches that found nothing on both sides would pass as equal.
    EXPECT_GT(picked, 1000u);
}

// The crowds start with 0, 30, 120 and 210 spawns; the odd values 1 and 7 also get the flat cells.
INSTANTIATE_TEST_SUITE_P(Crowds, Picking, testing::Values(0, 1, 4, 7));

}  // namespace
}  // namespace tarnhold
