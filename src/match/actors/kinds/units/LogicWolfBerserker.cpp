/*
 * Halves the attack power and reserves two projectiles for each ranged attack, each with its own
 * hit delay.
 */
#include "match/actors/kinds/units/LogicWolfBerserker.h"

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"

namespace tarnhold {

IntFloat LogicWolfBerserker::calcAttackPower(LogicActor&) {
    // Passing through toInt keeps the result whole: a power of 100 gives 50 per projectile.
    return IntFloat::fromInt((battle_param->attack_power * IntFloat::half).toInt());
}

void LogicWolfBerserker::startRangeAttack() {
    for (const int hit : {0, 1})
        _field->getProjectileManager().reserve(
            makeDelayedProjectileData(timer().timeToFrameRound(getHitDelayTime(hit))));
    raise(LogicEventConst::Actor::start_attack);
}

}  // namespace tarnhold
