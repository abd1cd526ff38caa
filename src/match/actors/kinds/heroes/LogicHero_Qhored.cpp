/*
 * Turns one cast into a row of delayed meteors, and one ordinary attack into a row of delayed
 * shots. Both fill a projectile context, wrap it with a delay in frames and reserve it with the
 * projectile manager, so nothing is hit inside these methods. The charge is spent at the cast,
 * before the first meteor is reserved.
 */
#include "match/actors/kinds/heroes/LogicHero_Qhored.h"

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/cards/LogicMatchHeroSkill.h"

namespace tarnhold {

void LogicHero_Qhored::castSkill(Vector2 target) {
    stop();
    SetLookDir(target);
    _skill_active->UseSkill();
    _event_bridge->invokeValue(LogicEventConst::Actor::hero_use_active_skill, target);

    const int count = skillParam(idx_skill_param_attack_count).toInt();
    // With 8 meteors at 0.25 seconds he can't attack for 2 seconds, and the place stays revealed
    // for 4.5.
    const float shower_time = skillParam(idx_skill_param_attack_interval).toFloat() * static_cast<float>(count);
    next_attackable_frame = timer().futureFrame(shower_time);
    revealTarget(target, skillParam(idx_skill_param_single_hit_range), shower_time + 2.5f);
    // The interval is rounded to frames before it is multiplied, which keeps the gaps equal: 7
    // frames give delays of 0, 7, 14 and so on.
    for (int i = 0; i < count; ++i)
        Spawn_Meteo(target, i * timer().timeToFrameRound(skillParam(idx_skill_param_attack_interval)));
}

// A shot that starts where it ends: it lands as soon as it is in flight.
void LogicHero_Qhored::Spawn_Meteo(Vector2 target, int delay) {
    // The parameter is in cells, and the grid width turns it into a field distance. Each meteor
    // draws its own point within it.
    const IntFloat spread = skillParam(idx_skill_param_effecting_poll_down_half_range) * _measurement->grid_size.x;
    LogicProjectileContext meteor;
    // No target is given, so the meteor is bound to a place and not to an actor.
    meteor.Setup(*this, nullptr, 0);
    meteor.start = meteor.end = target + _random.Circle(spread);
    meteor.attack_power = battle_param->attack_power * skillParam(idx_skill_param_attack_power);
    meteor.damage_effect_range = skillParam(idx_skill_param_single_hit_range);
    meteor.range_hit_type = skillParam(idx_skill_param_hit_type).toInt();
    meteor.range_hit_max = skillParam(idx_skill_param_hit_max).toInt();
    meteor.param1 = skillParam(idx_skill_param_effecting_poll_down_duration);
    meteor.param2 = IntFloat::one;
    _field->getProjectileManager().reserve(
        LogicDelayedProjectileData::createDelayedProjectileData(delay, std::move(meteor), *_field));
}

// One shot for each hit of an attack.
void LogicHero_Qhored::startRangeAttack() {
    for (int muzzle = 0; muzzle < static_cast<int>(_hit_delay_times.size()); ++muzzle) {
        LogicProjectileContext shot;
        shot.Setup(*this, _attack_target, muzzle);
        // The delays are not added up: each counts from the start of the attack.
        const int delay = timer().timeToFrameRound(_hit_delay_times[muzzle]);
        _field->getProjectileManager().reserve(
            LogicDelayedProjectileData::createDelayedProjectileData(delay, std::move(shot), *_field));
    }
    raise(LogicEventConst::Actor::start_attack);
}

}  // namespace tarnhold
