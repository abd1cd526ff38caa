#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

// Holds his ground for a while and changes the damage that the allies around him take.
class LogicHero_Leonhart : public LogicHero {
public:
    static constexpr auto aura_buff_id = GameConst::BuffID::makeID("hero.leonhart.active");
    static constexpr int idx_skill_param_effecting_range = 1, idx_skill_param_keep_duration = 2,
                         idx_skill_param_damage_ratio = 3, idx_skill_param_hold_duration = 7;

    void UseActiveSkill(Vector2 position) override;
    void ApplyAuraEffect(LogicAuraField& aura_field, const std::vector<LogicActor*>& affectable_list) override;
    void OnAuraEnd(LogicAuraField& aura_field) override;

private:
    void StartCommand_Skill(Vector2 position);
    void UpdateCommand_Skill();
};

}  // namespace tarnhold
