/*
 * A defense tower that keeps a beam beside the base class's attack state: its growth in _beam, and
 * a soft link to the beam's target together with a frame number. Views read these through const
 * getters. The overridden hooks for guard commands, attacks and broken shields let the tower react
 * when its target changes, dies or goes missing.
 */
#pragma once

#include "match/actors/combat/GrowingBeam.h"
#include "match/actors/kinds/LogicDefenseTower.h"

namespace tarnhold {

// Hits its target directly, and harder and harder while it stays the same.
class LogicArcaneTower : public LogicDefenseTower {
public:
    // Its beam, for views
    const LogicActorSoftLink& getAttackingTarget() const { return _attacking_target; }
    int getAttackingTargetValidFrame() const { return _attacking_target_valid_frame; }
    bool isAttackingTarget() const;
    int getAmplifiedLevel() const { return _beam.level; }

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
    void restAfterTarget();

    GrowingBeam _beam;
    LogicActorSoftLink _attacking_target;
    int _attacking_target_valid_frame = 0;
};

}  // namespace tarnhold
