/*
 * Declares a casting hero whose skill scatters several meteors around the chosen point, and whose
 * ordinary attack can fire more than once.
 */
#pragma once

#include "match/actors/kinds/heroes/LogicCastingHero.h"

namespace tarnhold {

// Calls a shower of meteors. His runes give him a second charge, which his card adds.
class LogicHero_Qhored : public LogicCastingHero {
public:
    static constexpr int idx_skill_param_attack_power = 1, idx_skill_param_attack_count = 2,
                         idx_skill_param_attack_interval = 3, idx_skill_param_effecting_poll_down_duration = 4,
                         idx_skill_param_effecting_poll_down_half_range = 5, idx_skill_param_single_hit_range = 6,
                         idx_skill_param_hit_type = 7, idx_skill_param_hit_max = 8, idx_skill_param_casting_range = 9;

    // This is how far the meteors scatter around the target, not how far away he can cast;
    // castRange gives that.
    IntFloat getActiveSkillRange() const override { return skillParam(idx_skill_param_effecting_poll_down_half_range); }

protected:
    IntFloat castRange() const override { return skillParam(idx_skill_param_casting_range); }
    void castSkill(Vector2 target) override;
    void startRangeAttack() override;

private:
    // The delay is in frames, not in seconds.
    void Spawn_Meteo(Vector2 target, int delay);
};

}  // namespace tarnhold
