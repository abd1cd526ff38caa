#pragma once

#include "match/actors/kinds/heroes/LogicCastingHero.h"

namespace tarnhold {

// Builds small towers, as many as he has charges for.
class LogicHero_Roro : public LogicCastingHero {
public:
    static constexpr int idx_skill_param_build_range = 1, idx_skill_param_max_charge_num = 2,
                         idx_skill_param_build_ref = 3;

    bool canUseActiveSkillAt(Vector2 position) const override;
    IntFloat getActiveSkillRange() const override { return IntFloat::fromRaw(55000); }

protected:
    IntFloat castRange() const override { return skillParam(idx_skill_param_build_range); }
    // measured from his centre
    bool isWithinCastRange() const override { return ReachToDestination(active_skill_range - _radius); }
    void castSkill(Vector2 target) override;

private:
    void Spawn_Tower(IntVector2 cell);
};

}  // namespace tarnhold
