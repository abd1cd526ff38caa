#pragma once

#include "match/actors/combat/GrowingBeam.h"
#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Drains one target without pause, and hurts it the more the longer she stays on it.
class LogicSuccubus : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;
    void cancelState() override;
    void brokenTargetShield() override;

    // For views: the beam, and how far its power has grown.
    bool isAttackingTarget() const;
    const LogicActorSoftLink& getAttackingTarget() const { return _attacking_target; }
    int getAmplifiedLevel() const { return _beam.level; }

    void hashState(StateHash& hash) const override;

protected:
    int startAttack(LogicActor& target) override;
    void processAttack() override;
    int AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass) override;
    int Follow_AttackTarget(int pass) override;
    int UpdateCommand_AttackMove_Sub_TargetIsNull() override;
    int UpdateCommand_AttackMove_Sub_TargetIsDead() override;

private:
    void rest(IntFloat seconds);

    GrowingBeam _beam;
    int _last_attacked_target_id = -1;
    LogicActorSoftLink _attacking_target;
    int _attacking_target_valid_frame = 0;
};

}  // namespace tarnhold
