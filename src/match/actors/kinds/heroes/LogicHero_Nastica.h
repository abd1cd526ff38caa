#pragma once

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "match/actors/combat/LogicAuraField.h"
#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

// Roots herself and heals the allies around her in ticks, until she is stunned, called back or told to stop.
// With her runes the healing then goes on, weaker, while she walks.
class LogicHero_Nastica : public LogicHero {
public:
    static constexpr auto buff_id = GameConst::BuffID::makeID("hero.siege.active");
    static constexpr int idx_skill_param_effecting_range = 1, idx_skill_param_keep_duration = 2,
                         idx_skill_param_heal_interval = 3, idx_skill_param_heal_amount_ratio = 4;

    class SiegeAuraField : public LogicAuraField {
    public:
        static constexpr auto buff_id = GameConst::BuffID::makeID("hero.siege.active.heal");

        void SetPowerPerfomence(IntFloat rate) { _power_performance_rate = rate; }
        void SetCancelable(bool cancelable) { IsCancelable = cancelable; }
        void hashState(StateHash& hash) const override;

        bool IsCancelable = false;

    protected:
        void start() override;
        void doStepInternal() override;
        virtual void RangeHealTargets();

    private:
        IntFloat _applyHealPower() const { return _single_heal_power * _power_performance_rate; }

        Row<RefHeroSkill> _ref_skill;
        int _next_heal_frame = 0;
        IntFloat _single_heal_power;
        IntFloat _power_performance_rate = IntFloat::one;
    };

    void UseActiveSkill(Vector2 position) override;
    bool canCancelActiveSkill() const override { return _aura_field && _aura_field->IsCancelable; }
    void CancelActiveSkill() override;
    void OnAuraEnd(LogicAuraField& aura_field) override;
    void StartCommand_Return(int remain_frame) override;
    // false only while nothing but her own skill holds her
    bool isNotOnlySelfStunned() const;
    int getAuraEndFrame() const { return aura_end_frame; }

protected:
    void init() override;
    void beforeAddBuffEffect(Const::TeamType attacker_team_type, int attacker_id, Const::BuffType type) override;

private:
    Shared<SiegeAuraField> _aura_field;
    int aura_end_frame = 0;
};

}  // namespace tarnhold
