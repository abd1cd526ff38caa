// Which actors lie in a shape, and what a splash does to them.

#include "core/base/StableSort.h"
#include "core/constants/MatchConst.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefRangeHit.h"

namespace tarnhold {

namespace {

// From this mass on an actor takes the full splash and none of its budget.
constexpr int mass_beyond_budget = 20000;
// Types above this one weaken from actor to actor, the others with the distance.
constexpr int last_distance_type = 99;

// In the order in which they are picked.
std::array<Const::TeamType, 2> enemyTeamsOf(Const::TeamType team_type) {
    // Team 0 gets team 1 and then the neutral actors, team 1 gets team 0 and then the neutral
    // ones. The opponent's lower number matters to pickNearestEnemyActor, which compares teams by
    // number to settle ties.
    return {LogicField::getOpponentTeamType(team_type), LogicField::neutral_team};
}

bool isPickable(const LogicActor& actor, bool air, bool ground) {
    // The two flags choose between flying and other actors; canPick can refuse either kind.
    return (actor.isAirUnit() ? air : ground) && actor.canPick();
}

IntFloat damageRatio(const RefRangeHit::Rings* rows, int range_hit_type, std::size_t rank, IntFloat distance_ratio) {
    if (!rows || rows->empty()) return IntFloat::one;
    // A rank past the last row keeps using that row: with three rows, the fifth actor gets the
    // third row's ratio.
    if (range_hit_type > last_distance_type) return rows->at(std::min(rank, rows->size() - 1))->damage_ratio;
    // The first row that reaches beyond the distance counts, so rows have to be in ascending
    // order, and one with minus_one takes whatever gets that far. With rows 0.5 and minus_one, a
    // distance ratio of exactly 0.5 falls to the second. If no row fits, the damage stays full.
    for (const auto& row : *rows)
        if (row->range_ratio == IntFloat::minus_one || row->range_ratio > distance_ratio) return row->damage_ratio;
    return IntFloat::one;
}

// The part of the damage that the budget of mass still allows.
IntFloat spendMass(int& budget, int mass) {
    // Checked before the heavy actors below, so once the budget is used up even they get nothing.
    // With a budget of 10 and three actors of mass 4, the first two take full damage and leave 2,
    // the third takes 2 / 4 = 0.5, and any later one takes none.
    if (budget == 0) return {};
    if (mass >= mass_beyond_budget) return IntFloat::one;
    if (budget >= mass) {
        budget -= mass;
        return IntFloat::one;
    }
    const IntFloat part(static_cast<float>(budget) / static_cast<float>(mass));
    budget = 0;
    return part;
}

}  // namespace

const LogicField::TeamGrid& LogicField::gridOf(int team_type) const {
    // Built on the first pick after outdateGrids and then shared by later picks. A point's number
    // is its actor's index in the team's list, so a grid kept after that list changed would name
    // the wrong actors.
    TeamGrid& grid = _team_grids[team_type];
    if (grid.is_current) return grid;
    IntFloat largest_radius;
    grid.points.build(_team_actors[team_type], [&](const LogicActor* actor) {
        largest_radius = std::max(largest_radius, actor->getRadius());
        return getMeasurement().squared(actor->getPosition());
    });
    grid.largest_radius = largest_radius / getMeasurement().grid_size.y;
    grid.is_current = true;
    return grid;
}

// In field units, and above what roundings can make of a distance in cells: the grid only spares the shapes those that
// they would refuse.
IntFloat LogicField::reachOf(IntFloat radius) const {
    // The extra hundredth of a cell is the margin for rounding: with a cell height of 60, a radius
    // of 2 reaches about 120.6 instead of 120. The exact shape test afterwards drops what lies too
    // far out.
    return (std::min(radius, IntFloat::maxValue) + IntFloat::one_hundredth) * getMeasurement().grid_size.y;
}

void LogicField::pickEnemyActors(Vector2 center, IntFloat radius, Const::TeamType team_type, bool include_actor_radius,
                                 bool include_air_unit, bool include_ground_unit,
                                 LogicPickActorDataList& actor_list) const {
    for (const auto team : enemyTeamsOf(team_type)) {
        if (_team_actors[team].empty()) continue;
        const TeamGrid& grid = gridOf(team);
        // The grid knows only centres, so when actor radii count, the reach grows by the largest
        // one in the team. For a radius of 3 and a largest actor radius of 1.5, centres up to 4.5
        // cells away are gathered, and OverlapCircle then decides for each actor.
        const IntFloat reach = reachOf(include_actor_radius ? radius + grid.largest_radius : radius);
        const std::span<PointGrid::Near> nearby = grid.points.gather(getMeasurement().squared(center), reach);
        // Puts the actors back into the order of the team's list, so that the picks do not depend
        // on how the grid happens to gather its points.
        std::ranges::sort(nearby, {}, &PointGrid::Near::number);
        for (const PointGrid::Near& near : nearby) {
            LogicActor& actor = *_team_actors[team][near.number];
            if (!isPickable(actor, include_air_unit, include_ground_unit)) continue;
            IntFloat distance;
            if (include_actor_radius ? actor.OverlapCircle(center, radius, distance)
                                     : actor.InCircle(center, radius, distance))
                actor_list.Add({&actor, distance});
        }
    }
}

Ptr<LogicActor> LogicField::pickNearestEnemyActor(Vector2 center, IntFloat radius, Const::TeamType team_type,
                                                  bool include_air_unit, bool include_ground_unit) const {
    Ptr<LogicActor> nearest;
    std::pair<Const::TeamType, int> nearest_turn;  // of equally near ones, the first to be picked counts
    for (const auto team : enemyTeamsOf(team_type)) {
        if (_team_actors[team].empty()) continue;
        gridOf(team).points.visitNear(getMeasurement().squared(center), reachOf(radius), [&](int number) {
            LogicActor& actor = *_team_actors[team][number];
            const std::pair turn(team, number);
            IntFloat distance;
            // The radius shrinks to the distance of the best actor so far, so InCircle refuses
            // anything farther, for the neutral team too. At equal distance the lower turn wins,
            // whatever order the grid visits: number 3 replaces number 7 of the same team, but a
            // neutral actor does not replace an opponent.
            if (isPickable(actor, include_air_unit, include_ground_unit) && actor.InCircle(center, radius, distance) &&
                (!nearest || distance < radius || turn < nearest_turn)) {
                nearest = &actor;
                nearest_turn = turn;
                radius = distance;
            }
            // Hands the shrunken reach back to the grid, which narrows the rest of the search.
            return reachOf(radius);
        });
    }
    return nearest;
}

// Only a hero's skill asks for a box: a walk over all enemies will do.
void LogicField::PickEnemyActors_Box(Vector2 start, Vector2 end, IntFloat thickness, Const::TeamType team_type,
                                     bool include_air_unit, bool include_ground_unit,
                                     LogicPickActorDataList& actor_list) const {
    const Vector2 way = end - start;
    const Vector2 direction = RVOMath::normalize(way);
    const Vector2 center = (start + end) * IntFloat::half;
    const IntFloat angle = -RVOMath::Atan2(direction.y, direction.x);
    // Half extents along and across the way, in field units, although thickness comes in cells.
    // From (0, 0) to (300, 0) with thickness 2 and a cell height of 60, the centre is (150, 0) and
    // the extent (150, 60).
    const Vector2 extent = {way.magnitude() * IntFloat::half,
                            thickness * getMeasurement().grid_size.y * IntFloat::half};
    for (const auto team : enemyTeamsOf(team_type)) {
        for (LogicActor* actor : _team_actors[team]) {
            IntFloat distance;
            if (isPickable(*actor, include_air_unit, include_ground_unit) &&
                actor->OverlapBox(center, angle, extent, distance))
                actor_list.Add({actor, distance});
        }
    }
}

void LogicField::pickRangeHitActors(Vector2 position, IntFloat radius, int range_hit_type, int range_hit_mass,
                                    Const::TeamType team_type, bool can_attack_air_unit, bool can_attack_ground_unit,
                                    LogicRangeHitList& range_hit_data) {
    // This scratch list is shared with the box variant, so each call empties it before picking and
    // is done with it on return.
    potential_actor_list.Reset();
    pickEnemyActors(position, radius, team_type, true, can_attack_air_unit, can_attack_ground_unit,
                    potential_actor_list);
    postProcess_RangeHitData(radius, range_hit_type, range_hit_mass, potential_actor_list, range_hit_data);
}

void LogicField::pickRangeHitActors_Box(Vector2 start, Vector2 end, IntFloat radius, IntFloat thickness,
                                        int range_hit_type, int range_hit_mass, Const::TeamType team_type,
                                        bool can_attack_air_unit, bool can_attack_ground_unit,
                                        LogicRangeHitList& range_hit_data) {
    potential_actor_list.Reset();
    PickEnemyActors_Box(start, end, thickness, team_type, can_attack_air_unit, can_attack_ground_unit,
                        potential_actor_list);
    // The radius has no part in choosing who lies in the box; it only scales the distances for the
    // damage ratio and the order of hits.
    postProcess_RangeHitData(radius, range_hit_type, range_hit_mass, potential_actor_list, range_hit_data);
}

void LogicField::postProcess_RangeHitData(IntFloat radius, int range_hit_type, int range_hit_mass,
                                          const LogicPickActorDataList& potential_actor_list,
                                          LogicRangeHitList& range_hit_data) {
    const bool is_challenge = _owner->getMatchType() == GameConst::MatchType::challenge;
    const RefRangeHit::Rings* rows = RefRangeHit::GetRangeHit(range_hit_type, is_challenge);
    _range_hits.clear();
    for (const LogicPickActorData& pick : potential_actor_list.actor_list) {
        // The radius must not be zero. Both values are in cells, so 1.5 cells from the centre of a
        // radius of 3 gives 0.5.
        const IntFloat distance_ratio = pick.distance / radius;
        _range_hits.emplace_back(*pick.actor, distance_ratio,
                                 damageRatio(rows, range_hit_type, _range_hits.size(), distance_ratio));
    }
    // Sorted before the budget is spent, so that nearer actors draw on it first. Being stable, the
    // sort keeps equally distant actors in the order they were picked, which makes it repeatable
    // who gets the last of the mass.
    stableSort(_range_hits, [](const LogicRangeHitData& a, const LogicRangeHitData& b) {
        return a.distance_ratio < b.distance_ratio;
    });
    int budget = range_hit_mass;
    for (LogicRangeHitData& hit : _range_hits) {
        // Both reductions multiply: a ratio of 0.5 from the table and half of the mass covered
        // leave 0.25.
        hit.damage_ratio *= spendMass(budget, hit.actor->getRefData().mass);
        // Actors left with no damage are dropped. The rest are appended, so whatever the caller's
        // list already held stays.
        if (hit.damage_ratio != IntFloat::zero) range_hit_data.push_back(hit);
    }
}

// Whether the start stands in the same walkable region as the target, or next to a building.
bool LogicField::canFindPath(const LogicActor& start, Ptr<const LogicActor> target) const {
    if (!target) return false;
    // Neither of these walks, so the mesh is not asked.
    if (start.isAirUnit() || start.isBuilding()) return true;
    NavMesh2D& mesh = getNavMesh();
    Vector2 closest;
    Ptr<NavMesh2D_Triangle> from, to;
    if (!mesh.FindClosestSafePosition(start.getCurrentPos(), from, closest)) return false;
    if (const auto* building = target->isBuilding() ? dynamic_cast<const LogicBuilding*>(target.get()) : nullptr) {
        // The first cell of weight 0 with a safe position decides, and later ones are not tried.
        // If there is none, the check of to in the return answers false.
        for (const Ptr<LogicDominationCell> cell : building->getStepableCellList())
            if (cell->weight == 0 && mesh.FindClosestSafePosition(cell->field_pos, to, closest)) break;
    } else if (!mesh.FindClosestSafePosition(target->getCurrentPos(), to, closest)) {
        return false;
    }
    return to && to->section_id == from->section_id;
}

}  // namespace tarnhold
