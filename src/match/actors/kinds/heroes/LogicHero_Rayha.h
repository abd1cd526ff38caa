/*
 * Declares a hero whose skill works through timed buffs on herself and through the data of the
 * shots she fires meanwhile.
 */
#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

// Shoots faster and harder for a while.
class LogicHero_Rayha : public LogicHero {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("hero.rayha.active");
    static constexpr int idx_skill_param_keep_duration = 1, idx_skill_param_attack_speed = 2,
                         idx_skill_param_attack_power = 3;

    void UseActiveSkill(Vector2 position) override;

protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
