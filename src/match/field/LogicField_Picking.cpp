// Who lies in a shape, and what a splash does to them.

#include "core/StableSort.h"
#include "core/constants/MatchConst.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/LogicField.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/RefActor.h"
#include "refdata/RefRangeHit.h"

namespace tarnhold {

namespace {

// From this mass on an actor takes the full splash and none of its budget.
constexpr int mass_beyond_budget = 20000;
// Types above this one weaken from actor to actor, the others with the distance.
constexpr int last_distance_type = 99;

// The enemies of a team, then neutral actors. hits(actor, distance) tests the shape; isNear(actor) costs little and
// spares most of them the rest.
template <class IsNear, class Hits>
void pick(const LogicField& field, int team_type, bool air, bool ground, LogicPickActorDataList& picks, IsNear isNear,
          Hits hits) {
    for (const int team : {LogicField::getOpponentTeamType(team_type), LogicField::neutral_team}) {
        for (LogicActor* actor : field.getActorList(team)) {
            if (!isNear(*actor) || !(actor->isAirUnit() ? air : ground) || !actor->canPick()) continue;
            IntFloat distance;
            if (hits(*actor, distance)) picks.Add({actor, distance});
        }
    }
}

IntFloat damageRatio(const RefRangeHit::Rings* rows, int range_hit_type, std::size_t rank, IntFloat distance_ratio) {
    if (!rows || rows->empty()) return IntFloat::one;
    if (range_hit_type > last_distance_type) return rows->at(std::min(rank, rows->size() - 1))->damage_ratio;
    for (const auto& row : *rows)
        if (row->range_ratio == IntFloat::minus_one || row->range_ratio > distance_ratio) return row->damage_ratio;
    return IntFloat::one;
}

// The part of the damage that the budget of mass still allows.
IntFloat spendMass(int& budget, int mass) {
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

void LogicField::pickEnemyActors(Vector2 center, IntFloat radius, int team_type, bool include_actor_radius,
                                 bool include_air_unit, bool include_ground_unit,
                                 LogicPickActorDataList& actor_list) const {
    // Above what roundings can make of a distance in cells. Squares of far longer ways overflow: the shape decides.
    const IntFloat reach = (radius + IntFloat::one_hundredth) * getMeasurement().grid_size.y;
    constexpr IntFloat far = IntFloat::fromInt(10000);
    const auto isNear = [&](const LogicActor& actor) {
        const Vector2 way = actor.getPosition() - center;
        const IntFloat x = RVOMath::fabs(way.x), y = RVOMath::fabs(way.y);
        return include_actor_radius || y <= reach || x > far || y > far;
    };
    pick(*this, team_type, include_air_unit, include_ground_unit, actor_list, isNear,
         [&](const LogicActor& actor, IntFloat& distance) {
             return include_actor_radius ? actor.OverlapCircle(center, radius, distance)
                                         : actor.InCircle(center, radius, distance);
         });
}

void LogicField::PickEnemyActors_Box(Vector2 start, Vector2 end, IntFloat thickness, int team_type,
                                     bool include_air_unit, bool include_ground_unit,
                                     LogicPickActorDataList& actor_list) const {
    const Vector2 way = end - start;
    const Vector2 direction = RVOMath::normalize(way);
    const Vector2 center = (start + end) * IntFloat::half;
    const IntFloat angle = -RVOMath::Atan2(direction.y, direction.x);
    const Vector2 extent = {way.magnitude() * IntFloat::half,
                            thickness * getMeasurement().grid_size.y * IntFloat::half};
    pick(
        *this, team_type, include_air_unit, include_ground_unit, actor_list, [](const LogicActor&) { return true; },
        [&](const LogicActor& actor, IntFloat& distance) { return actor.OverlapBox(center, angle, extent, distance); });
}

void LogicField::pickRangeHitActors(Vector2 position, IntFloat radius, int range_hit_type, int range_hit_mass,
                                    int team_type, bool can_attack_air_unit, bool can_attack_ground_unit,
                                    LogicRangeHitList& range_hit_data) {
    potential_actor_list.Reset();
    pickEnemyActors(position, radius, team_type, true, can_attack_air_unit, can_attack_ground_unit,
                    potential_actor_list);
    postProcess_RangeHitData(radius, range_hit_type, range_hit_mass, potential_actor_list, range_hit_data);
}

void LogicField::pickRangeHitActors_Box(Vector2 start, Vector2 end, IntFloat radius, IntFloat thickness,
                                        int range_hit_type, int range_hit_mass, int team_type, bool can_attack_air_unit,
                                        bool can_attack_ground_unit, LogicRangeHitList& range_hit_data) {
    potential_actor_list.Reset();
    PickEnemyActors_Box(start, end, thickness, team_type, can_attack_air_unit, can_attack_ground_unit,
                        potential_actor_list);
    postProcess_RangeHitData(radius, range_hit_type, range_hit_mass, potential_actor_list, range_hit_data);
}

void LogicField::postProcess_RangeHitData(IntFloat radius, int range_hit_type, int range_hit_mass,
                                          const LogicPickActorDataList& potential_actor_list,
                                          LogicRangeHitList& range_hit_data) {
    const bool is_challenge = _owner->getMatchType() == GameConst::MatchType::challenge;
    const RefRangeHit::Rings* rows = RefRangeHit::GetRangeHit(range_hit_type, is_challenge);
    _range_hits.clear();
    for (const LogicPickActorData& pick : potential_actor_list.actor_list) {
        const IntFloat distance_ratio = pick.distance / radius;
        _range_hits.emplace_back(*pick.actor, distance_ratio,
                                 damageRatio(rows, range_hit_type, _range_hits.size(), distance_ratio));
    }
    stableSort(_range_hits, [](const LogicRangeHitData& a, const LogicRangeHitData& b) {
        return a.distance_ratio < b.distance_ratio;
    });
    int budget = range_hit_mass;
    for (LogicRangeHitData& hit : _range_hits) {
        hit.damage_ratio *= spendMass(budget, hit.actor->getRefData().mass);
        if (hit.damage_ratio != IntFloat::zero) range_hit_data.push_back(hit);
    }
}

// Whether the start stands in the same walkable region as the target, or next to a building.
bool LogicField::canFindPath(const LogicActor& start, Ptr<const LogicActor> target) const {
    if (!target) return false;
    if (start.isAirUnit() || start.isBuilding()) return true;
    NavMesh2D& mesh = getNavMesh();
    Vector2 closest;
    Ptr<NavMesh2D_Triangle> from, to;
    if (!mesh.FindClosestSafePosition(start.getCurrentPos(), from, closest)) return false;
    if (const auto* building = target->isBuilding() ? dynamic_cast<const LogicBuilding*>(target.get()) : nullptr) {
        for (const Ptr<LogicDominationCell> cell : building->getStepableCellList())
            if (cell->weight == 0 && mesh.FindClosestSafePosition(cell->field_pos, to, closest)) break;
    } else if (!mesh.FindClosestSafePosition(target->getCurrentPos(), to, closest)) {
        return false;
    }
    return to && to->section_id == from->section_id;
}

}  // namespace tarnhold
