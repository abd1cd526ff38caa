#pragma once

#include "match/actors/kinds/LogicDefenseTower.h"

namespace tarnhold {

// Hits its target directly, and harder and harder while it stays the same.
class LogicArcaneTower : public LogicDefenseTower {
public:
    // Its beam, for views
    const LogicActorSoftLink& getAttackingTarget() const { return _attacking_target; }
    int getAttackingTargetValidFrame() const { return _attacking_target_valid_frame; }
    bool isAttackingTarget() const;
    int getAmplifiedLevel() const { return _amplified_level; }

    IntFloat calcAttackPower(LogicActor& target) override;
    void brokenTargetShield() override;
    void hashState(StateHash& hash) const override;

protected:
    void init() override;
    int startAttack(LogicActor& target) override;
    void processAttack() override;
    void GuardCommand_SetAttackTarget(LogicActor& actor) override;
    void GuardCommand_TargetIsDead() override;
    void GuardCommand_AttackTargetIsNull() override;

private:
    void resetAmplification();
    void restAfterTarget();

    IntFloat _amplified_attack_power = IntFloat::one;
    int _amplified_level = 0;
    LogicActorSoftLink _attacking_target;
    int _attacking_target_valid_frame = 0;
    int _last_attacked_target_id = -1;
    int _next_amplify_frame = 0;
};

}  // namespace tarnhold
