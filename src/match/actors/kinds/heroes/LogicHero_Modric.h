/*
 * Declares a casting hero whose blast falls some frames after the cast, at a place that need not
 * hold a target.
 */
#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/heroes/LogicCastingHero.h"

namespace tarnhold {

// Throws a blast that hurts and stuns. His runes shorten the wait for the next one as he fights.
class LogicHero_Modric : public LogicCastingHero {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("hero.stun.active");
    // Number 8 has no name here, so the list jumps from 7 to 9.
    static constexpr int idx_skill_param_skill_range = 1, idx_skill_param_ranged_hit_type = 2,
                         idx_skill_param_ranged_hit_max = 3, idx_skill_param_ranged_hit_mass = 4,
                         idx_skill_param_effectable_half_range = 5, idx_skill_param_sturn_duration = 6,
                         idx_skill_param_attack_duration = 7, idx_skill_param_attack_power = 9,
                         idx_skill_param_shoot_delay = 10;

    // This is the radius of the blast; how far he can throw it is castRange, and the two come from
    // different parameters.
    IntFloat getActiveSkillRange() const override { return skillParam(idx_skill_param_effectable_half_range); }
    void hashState(StateHash& hash) const override;

protected:
    IntFloat castRange() const override { return skillParam(idx_skill_param_skill_range); }
    void castSkill(Vector2 target) override;
    bool stepCast(Vector2 target) override;
    void startMeleeAttack() override;

private:
    void spawnSpellEffect(Vector2 position);
    void rangeHitTargets(Vector2 position);

    // Calls of stepCast left until the hit; 0 means that no blast is on its way.
    int stun_shoot_remain_frame = 0;
};

}  // namespace tarnhold
