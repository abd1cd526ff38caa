/*
 * Moves a projectile along a straight line and deals its damage on arrival. spawn takes over the
 * context and registers with the manager; doStep then advances it until it reaches the end point,
 * where completeFlight hits and ends it. Shooter and target are looked up by link each time, as
 * either may leave the field during the flight. Subclasses can replace the hit or the completion
 * and start further segments.
 */
#include "match/actors/combat/LogicProjectile.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"

namespace tarnhold {

void LogicProjectile::spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) {
    _ctx = std::move(ctx);
    _current_pos = _ctx.start;
    _manager = &manager;
    _spawn_frame = field().getFrame();
    _flight_info = {0, _ctx.start, _ctx.end, {}};
    // Needs a projectile that a Shared already holds, and comes last so that the manager receives
    // it fully set up.
    manager.register_(shared_from_this());
}

LogicField& LogicProjectile::field() const {
    return _manager->getField();
}

Ptr<LogicActor> LogicProjectile::shooter() const {
    return _ctx.shooter_link.getActor(field());
}

Ptr<LogicActor> LogicProjectile::target() const {
    return _ctx.target_link.getActor(field());
}

// Flying

void LogicProjectile::doStep() {
    const IntFloat interval = field().getMeasurement().timer_interval_ifloat;
    _current_pos = Vector2::MoveTowards(_current_pos, _ctx.end, _ctx.speed * interval);
    _flight_info.ratio = (_current_pos - _ctx.start).magnitude() / (_ctx.start - _ctx.end).magnitude();
    // The exact comparison relies on MoveTowards stopping at the end point instead of passing it.
    if (_current_pos == _ctx.end) completeFlight();
}

void LogicProjectile::completeFlight() {
    hitTarget();
    end();
}

void LogicProjectile::end() {
    _manager->unregister(shared_from_this());
    _event_bridge.invoke(LogicEventConst::Projectile::complete_flight);
}

void LogicProjectile::startSegment(Vector2 begin, Vector2 end) {
    // Clears the ratio and counts up: spawn begins with segment 0, so the first bounce is segment
    // 1.
    _flight_info = {_flight_info.segment_index + 1, begin, end, {}};
}

void LogicProjectile::raiseHit() const {
    _event_bridge.invokeValue(LogicEventConst::Projectile::hit_target, _current_pos);
}

// Hitting

void LogicProjectile::hitTarget() {
    const Ptr<LogicActor> attacker = shooter();
    const Ptr<LogicActor> victim = _ctx.isSingleTarget() ? target() : nullptr;
    // A shot whose shooter is gone or inside a castle arrives without event or damage.
    const bool hits = attacker && !attacker->isInCastle();
    if (hits) raiseHit();
    // Stands before the early return so that the victim doesn't go on counting on damage that
    // won't come.
    if (victim) victim->subtractPredictedDamage(_ctx.attack_power, attacker, Const::DamageType_Range);
    if (!hits) return;
    if (victim) {
        victim->AddDamage(*attacker, _ctx.attack_power, Const::DamageType_Range, false);
        if (_ctx.hit_callback) _ctx.hit_callback(*victim);
    }
    if (_ctx.isSingleTarget()) return;
    hitArea(*attacker, _ctx.team_type, IntFloat::one);
    // The enemies of the other side are the shooter's own.
    if (_ctx.can_team_kill)
        hitArea(*attacker, LogicField::getOpponentTeamType(_ctx.team_type), _ctx.team_kill_damage_ratio);
}

void LogicProjectile::hitArea(LogicActor& attacker, Const::TeamType team_type, IntFloat ratio) {
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    field().pickRangeHitActors(_current_pos, _ctx.damage_effect_range, _ctx.range_hit_type, _ctx.range_hit_mass,
                               team_type, _ctx.can_attack_air_unit, _ctx.can_attack_ground_unit, *hits);
    // The limit counts entries looked at, including those skipped for a zero ratio, and holds for
    // each call: the second call for team kills has its own. A limit of 0 hits nobody.
    for (std::size_t at = 0; at < hits->size() && static_cast<int>(at) < _ctx.range_hit_max; ++at) {
        const LogicRangeHitData& hit = (*hits)[at];
        if (hit.damage_ratio <= IntFloat::zero) continue;
        // Both ratios multiply: power 100 at half damage for the distance and a team kill ratio of
        // 0.5 deals 25.
        hit.actor->AddDamage(attacker, _ctx.attack_power * hit.damage_ratio * ratio, Const::DamageType_Range, false);
        if (_ctx.hit_callback) _ctx.hit_callback(*hit.actor);
    }
}

void LogicProjectile::hashState(StateHash& hash) const {
    // Actors go in by id, since their addresses differ from client to client.
    hash.add(_current_pos, _ctx.end, _ctx.speed, _ctx.attack_power, _ctx.shooter_link.id, _ctx.target_link.id,
             _flight_info.segment_index);
}

}  // namespace tarnhold
