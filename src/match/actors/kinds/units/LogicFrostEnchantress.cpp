/*
 * Lets the base class build the shot, then gives it a callback that puts two timed buffs, on move
 * speed and attack speed, on the actor it hits.
 */
#include "match/actors/kinds/units/LogicFrostEnchantress.h"

#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

LogicDelayedProjectileData LogicFrostEnchantress::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData shot = LogicCharacter::makeDelayedProjectileData(shoot_delay);
    const int duration = timer().timeToFrameRound(_ref_base_power->param1);
    // The callback keeps copies of team, id, power row and duration, not this, so a landing shot
    // needn't reach back to its shooter.
    shot.ctx.hit_callback = [team = _team_type, id = _id, power = _ref_base_power, duration](LogicActor& hit) {
        hit.AddBuffEffect(team, id, move_buff_id, Const::BuffType_MoveSpeed, duration, power->param2, {});
        hit.AddBuffEffect(team, id, attack_buff_id, Const::BuffType_AttackSpeed, duration, power->param3, {});
    };
    return shot;
}

}  // namespace tarnhold
