/*
 * Strengthens her own shots for a time. The skill puts buffs on her, and the attack speed buff
 * also serves as the mark by which makeDelayedProjectileData knows that a shot is to be stronger,
 * so no separate flag has to be reset.
 */
#include "match/actors/kinds/heroes/LogicHero_Rayha.h"

#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/RuntimeRuneOption.h"

namespace tarnhold {

void LogicHero_Rayha::UseActiveSkill(Vector2 position) {
    LogicHero::UseActiveSkill(position);
    IntFloat duration = skillParam(idx_skill_param_keep_duration);
    if (_rune_option) duration += _rune_option->AppliableValue1();
    const int frames = timer().timeToFrameRound(duration);
    AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_AttackSpeed, frames,
                  skillParam(idx_skill_param_attack_speed), {});
    // The buff carries the whole new range, not just the bonus: a range of 6 with a rune value of
    // 1 passes 7.
    if (_rune_option)
        AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_AttackRange, frames,
                      getMaxAttackRange() + _rune_option->AppliableValue2(), {});
    // The attack that she is in ends now.
    next_attackable_frame = state_end_frame = currentFrame();
}

// param1 tells views of the stronger shot.
LogicDelayedProjectileData LogicHero_Rayha::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData data = LogicHero::makeDelayedProjectileData(shoot_delay);
    // Decided when the shot's data is made, so a shot made earlier keeps its power.
    const bool is_stronger = getBuffManager().hasBuff(buff_id, Const::BuffType_AttackSpeed);
    if (is_stronger) data.ctx.attack_power *= skillParam(idx_skill_param_attack_power);
    data.ctx.param1 = is_stronger ? IntFloat::one : IntFloat::zero;
    return data;
}

}  // namespace tarnhold
