/*
 * Declares a hero whose active skill lasts as an aura field, and who carries state from one blow
 * to the next for her combo rune.
 */
#pragma once

#include "core/constants/ActorConst.h"
#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

// Speeds up the allies around her. Her runes make blow after blow on the same target stronger.
class LogicHero_Elaine : public LogicHero {
public:
    static constexpr auto aura_buff_id = GameConst::BuffID::makeID("hero.eleaine.active");
    // The numbers count from 1, in step with the param1, param2 and so on of a skill row.
    static constexpr int idx_skill_param_effecting_range = 1, idx_skill_param_keep_duration = 2,
                         idx_skill_param_move_speed = 3, idx_skill_param_attack_speed = 4;

    void UseActiveSkill(Vector2 position) override;
    void ApplyAuraEffect(LogicAuraField& aura_field, const std::vector<LogicActor*>& affectable_list) override;
    void OnAuraEnd(LogicAuraField& aura_field) override;
    IntFloat calcAttackPower(LogicActor& target) override;
    void hashState(StateHash& hash) const override;

protected:
    void PresetRuneOption(Ptr<const RuntimeRuneOption> option) override;
    int startAttack(LogicActor& target) override;
    void startMeleeAttack() override;
    void dropLinks() override;

private:
    int combo_rune_runtime_count = -1;  // -1: without the rune
    // Like the count, this starts at -1, which keeps a missing rune apart from a real count of 0.
    int combo_rune_max_bound = -1;
    Ptr<LogicActor> last_attack_target;
};

}  // namespace tarnhold
