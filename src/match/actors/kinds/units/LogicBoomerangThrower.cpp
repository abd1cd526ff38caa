/*
 * Turns the base class's shot into a boomerang with a third of the attack power, and books that
 * smaller damage on the target.
 */
#include "match/actors/kinds/units/LogicBoomerangThrower.h"

#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/combat/LogicProjectTitle_Boomerang.h"

namespace tarnhold {

LogicDelayedProjectileData LogicBoomerangThrower::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData shot = LogicCharacter::makeDelayedProjectileData(shoot_delay);
    if (shot.ctx.reserved_damage) shot.subPredictedDamage(*_field);  // the target counts on a third only
    shot.ctx.create_projectile = &LogicProjectileContext::CreateProjectile<LogicProjectTitle_Boomerang>;
    // Divided only after the withdrawal above, which needs the full amount: 90 is taken back, then
    // 30 is booked.
    shot.ctx.attack_power /= IntFloat::three;
    shot.ctx.reserved_damage = true;
    _attack_target->addPredictedDamage(shot.ctx.attack_power, this, Const::DamageType_Range);
    return shot;
}

}  // namespace tarnhold
