/*
 * Spreads one attack over the actors in a cone, each with a delay and a share of power set by its
 * distance section. init writes the section tables into the room's class state, and sectionOf and
 * startMeleeAttack read them from there. An attack picks all actors in range, drops those outside
 * the cone, reserves damage on the rest and sends one event for them all.
 */
#include "match/actors/kinds/units/LogicSalamander.h"

#include <algorithm>

#include "core/base/ObjectCache.h"
#include "core/math/DeterministicMath.h"
#include "match/field/LogicField.h"
#include "match/field/nav/RVOMath.h"
#include "match/sim/LogicMatchRoom.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// The last salamander to appear sets the sections of them all.
void LogicSalamander::init() {
    LogicCharacter::init();
    const RefActorBasePower& power = *_ref_base_power;
    auto& [distance_ratios, damage_ratios] = _match_room->getClassState().salamanders;
    // A param2 below 1 leaves the list empty, so the division below never runs with zero.
    distance_ratios.resize(std::max(0, power.param2.toInt()));
    int section = 0;
    // Each entry is where a section begins: a param2 of 4 gives 0, 0.25, 0.5 and 0.75.
    for (IntFloat& ratio : distance_ratios) ratio = IntFloat::one / power.param2 * IntFloat::fromInt(section++);
    damage_ratios = {IntFloat::one, power.param3, power.param4};
}

int LogicSalamander::sectionOf(IntFloat ratio) const {
    const auto& begins = _match_room->getClassState().salamanders.attack_distance_ratios;
    // Searches from the far end for the last section begun. With begins of 0, 0.25, 0.5 and 0.75,
    // a ratio of 0.6 lies in section 2. A negative ratio gives 0, and so does an empty list, whose
    // start of -1 is raised at the end.
    int section = static_cast<int>(begins.size()) - 1;
    while (section > 0 && begins[section] > ratio) --section;
    return std::max(0, section);
}

void LogicSalamander::startMeleeAttack() {
    const RefActor& row = *_ref_data;
    const auto& damage_ratios = _match_room->getClassState().salamanders.attack_damage_ratios;
    const int first_delay = timer().timeToFrameRound(getHitDelayTime(0));
    // The second hit delay serves as the step between sections: a first delay of 10 and a step of
    // 4 make section 2 wait 18 frames.
    const int section_delay = timer().timeToFrameRound(getHitDelayTime(1));
    const IntFloat part(1.0f / static_cast<float>(_hit_delay_times.size()));
    // Power is worked out once, against the attack target, and then shared by all who are hit.
    const IntFloat power = calcAttackPower(*_attack_target) * part;
    const Vector2 aim = _attack_target->getCurrentPos() - getCurrentPos();
    const auto event = makeShared<LogicEventSalamanderAttack>(1);

    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors(getCurrentPos(), row.hit_effect_range, row.range_hit_type, row.range_hit_mass,
                               _team_type, row.can_attack_air_unit, row.can_attack_ground_unit, *hits);
    for (const LogicRangeHitData& hit : *hits) {
        if (hit.damage_ratio <= IntFloat::zero || !inCone(aim, *hit.actor)) continue;
        // The salamander's own radius is taken off first, as a part of the range. With radius 1
        // and range 4, a ratio of 0.7 becomes 0.45.
        const int section = sectionOf(hit.distance_ratio - row.radius / row.hit_effect_range);
        const IntFloat ratio = damage_ratios[section < static_cast<int>(damage_ratios.size()) ? section : 0];
        const int delay = first_delay + section * section_delay;
        hit.actor->ReserveDamage(*this, power * ratio, delay, Const::DamageType_Range);
        // Targets and delays are matched by position, so both lists must grow together.
        event->target_list[0].emplace_back(hit.actor);
        event->hit_delay_list.push_back(delay);
    }
    _event_bridge->invoke(LogicEventConst::Actor::start_attack, event);
}

// By direction, or because the actor's circle touches one of the cone's two edges.
bool LogicSalamander::inCone(Vector2 aim, const LogicActor& hit) const {
    const Vector2 way = hit.getCurrentPos() - getCurrentPos();
    const Vector2 direction = RVOMath::normalize(way);
    const IntFloat half_angle = _ref_base_power->param1 * IntFloat::half;
    // The angle opens to both sides of the aim: a param1 of 90 allows 45 on each.
    if (Vector2::Angle(aim, direction) <= half_angle) return true;

    const double distance = way.magnitude().toDouble();
    IntFloat aim_angle = Vector2::Angle(Vector2::up, aim);
    // Angle has no sign, so the side comes from x: right of up is positive, left is negative. This
    // suits the sine for x and cosine for y below.
    if (aim.x < IntFloat::zero) aim_angle = -aim_angle;
    for (const IntFloat edge_angle : {aim_angle + half_angle, aim_angle - half_angle}) {
        const double radians = edge_angle.toDouble() * (3.14159265358979323846 / 180.0);
        const Vector2 edge{IntFloat(deterministic::sin(radians) * distance),
                           IntFloat(deterministic::cos(radians) * distance)};
        // The edge is as long as the way to the actor, so scaling it by the cosine between them
        // gives the nearest point on it. At distance 5 and cosine 0.8 that point is 4 along and 3
        // away, so a radius of 3 touches. The absolute value keeps the point on the forward edge
        // for actors behind.
        const Vector2 nearest = edge * RVOMath::fabs(direction * RVOMath::normalize(edge));
        if ((way - nearest).magnitude() <= hit.getRadius()) return true;
    }
    return false;
}

}  // namespace tarnhold
