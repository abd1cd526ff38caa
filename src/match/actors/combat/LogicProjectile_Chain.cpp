/*
 * Carries one shot through a list of targets and deals each its share of the power on arrival.
 * spawn aims at the first target, completeFlight hits and moves _cur_target on, and the flight
 * ends when the list is used up.
 */
#include "match/actors/combat/LogicProjectile_Chain.h"

#include "match/StateHash.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"

namespace tarnhold {

void LogicProjectile_Chain::spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) {
    LogicProjectile::spawn(std::move(ctx), manager);
    _shooter = shooter();
    if (const Ptr<LogicActor> first = currentTarget())
        _ctx.end = first->getCurrentPos();
    else
        completeFlight();
}

Ptr<LogicActor> LogicProjectile_Chain::currentTarget() const {
    // An empty list throws here, so a chain needs at least one target.
    return _ctx.target_list.at(_cur_target)._target_actor_link.getActor(field());
}

void LogicProjectile_Chain::hitTarget() {
    if (const Ptr<LogicActor> victim = currentTarget()) {
        const IntFloat damage = _ctx.attack_power * _ctx.target_list[_cur_target]._target_ratio;
        // The same amount comes off the prediction first, or it would count twice: 100 at a ratio
        // of 0.5 takes back 50, then deals 50.
        victim->subtractPredictedDamage(damage, _shooter, Const::DamageType_Range);
        victim->AddDamage(*_shooter, damage, Const::DamageType_Range, false);
    }
    raiseHit();
}

// Targets that are gone are passed over, with a hit event each.
void LogicProjectile_Chain::completeFlight() {
    Ptr<LogicActor> next;
    while (!next) {
        hitTarget();
        if (++_cur_target == _ctx.target_list.size()) {
            _flight_info.ratio = IntFloat::one;
            end();
            return;
        }
        next = currentTarget();
    }
    // Starts at the old _ctx.end, so it must run before that is overwritten.
    startSegment(_ctx.end, next->getCurrentPos());
    _ctx.end = next->getCurrentPos();
    _ctx.target_link.setup(next);
}

void LogicProjectile_Chain::hashState(StateHash& hash) const {
    LogicProjectile::hashState(hash);
    hash.add(_cur_target);
}

}  // namespace tarnhold
