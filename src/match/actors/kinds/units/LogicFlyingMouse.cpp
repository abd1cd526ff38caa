/*
 * Puts a row of shields before the hit points, and foresees whether damage on its way will kill.
 * decreaseHp wears down one shield after the other and touches _hp only when none is left. isDead
 * replays the predicted hits by the same rules on copies, so _predicted_damages has to keep them
 * in order.
 */
#include "match/actors/kinds/units/LogicFlyingMouse.h"

#include <algorithm>

#include "match/StateHash.h"
#include "match/sim/LogicEventBridge.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicFlyingMouse::init() {
    LogicCharacter::init();
    _shield = _shield_max;
}

void LogicFlyingMouse::RecalcStats() {
    LogicCharacter::RecalcStats();
    if (_shield_count > 0) _shield_max = shieldPower(_shield_count);
}

IntFloat LogicFlyingMouse::shieldPower(int shields_left) const {
    // The first shield has its own strength; those after it share another.
    return shields_left == shield_max_count ? _ref_base_power->param1 : _ref_base_power->param2;
}

void LogicFlyingMouse::decreaseHp(IntFloat damage, LogicActor& attacker) {
    ++_revision;
    if (_shield <= IntFloat::zero) {
        _hp -= damage;
        return;
    }
    // What exceeds the shield is lost: a hit of 50 on a shield of 20 breaks it and costs no hit
    // points.
    _shield = std::max(IntFloat::zero, _shield - damage);
    if (_shield > IntFloat::zero) return;
    // Called before the count drops, so the event's number still includes the broken shield.
    onBrokenShield();
    if (--_shield_count == 0) return;
    _shield = shieldPower(_shield_count);
    RecalcStats();
}

void LogicFlyingMouse::onBrokenShield() {
    LogicCharacter::onBrokenShield();
    _event_bridge->invokeValue(LogicEventConst::Actor::broken_shield, _shield_count);
}

// Whether the damage on its way is enough, when each hit is lost on the shield that it breaks.
bool LogicFlyingMouse::isDead() const {
    // With one shield of 20, 30 hit points and hits of 25 and 40, the first is spent on the shield
    // and the 40 left over kill.
    IntFloat rest = getTeamPredictedDamage();
    IntFloat shield = _shield;
    int shields_left = _shield_count;
    for (std::size_t at = 0; shields_left > 0; ++at) {
        // The hits run out while a shield still stands, so it survives.
        if (at == _predicted_damages.size()) return false;
        rest -= _predicted_damages[at];
        shield -= _predicted_damages[at];
        if (shield > IntFloat::zero) continue;
        if (--shields_left > 0) shield = shieldPower(shields_left);
    }
    return _hp - rest <= IntFloat::zero;
}

void LogicFlyingMouse::addPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker, Const::DamageType damage_type) {
    LogicCharacter::addPredictedDamage(damage, attacker, damage_type);
    _predicted_damages.push_back(predictedDamageOf(damage, attacker, damage_type));
}

void LogicFlyingMouse::subtractPredictedDamage(IntFloat damage, Ptr<LogicActor> attacker,
                                               Const::DamageType damage_type) {
    LogicCharacter::subtractPredictedDamage(damage, attacker, damage_type);
    // Takes out one entry of that amount, so other hits of equal size stay queued.
    const auto found = std::ranges::find(_predicted_damages, predictedDamageOf(damage, attacker, damage_type));
    if (found != _predicted_damages.end()) _predicted_damages.erase(found);
    if (getPredictedDamage() == IntFloat::zero) _predicted_damages.clear();
}

void LogicFlyingMouse::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    hash.add(_shield_count);
    // Added one by one, since their order decides which hits the shields swallow.
    for (const IntFloat damage : _predicted_damages) hash.add(damage);
}

}  // namespace tarnhold
