#pragma once

#include "match/actors/kinds/LogicHero.h"

namespace tarnhold {

class LogicMatchHeroSkill_AttackCount;

// Her attacks charge a shot that pierces everything behind her target.
class LogicHero_Scalet : public LogicHero {
public:
    static constexpr int idx_skill_param_skill_on_attack_count = 1, idx_skill_param_attack_power = 2,
                         idx_skill_param_attack_width = 3, idx_skill_param_range_hit_type = 4,
                         idx_skill_param_range_hit_max = 5, idx_skill_param_range_hit_mass = 6,
                         idx_skill_param_shoot_delay = 7, idx_skill_param_attack_duration = 8;

    void doStep() override;
    void OnHeroSpawn(const Shared<LogicMatchCard_Hero>& hero_card, IntFloat hp) override;
    // The skill is used up when the shot falls.
    bool isNeedMovingForUseActiveSkill() const override { return true; }
    bool isMovingForUseActiveSkill() const override { return _skill_shot; }
    void UseActiveSkill(Vector2 position) override;
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    void startRangeAttack() override;
    void processAttack() override;

private:
    void chargeSkill();
    void PierceAttack();

    bool _skill_shot = false;       // the next attack is the piercing shot
    int _attack_frame = 0;          // when it falls; 0: not aimed yet
    int _refresh_skill_frame = -1;  // left until an ordinary shot charges the skill; -1: none
    Vector2 _pierce_target_position;
    Vector2 _attack_dir;
    Shared<LogicMatchHeroSkill_AttackCount> _skill_active_aCount;
};

}  // namespace tarnhold
