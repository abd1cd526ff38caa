/*
 * Adds a guard command to a building: its start and its reactions to a chosen, dead or missing
 * target can be overridden, while the update itself is not virtual.
 */
#pragma once

#include "match/actors/kinds/LogicBuilding.h"

namespace tarnhold {

// A building that shoots what comes into sight.
class LogicDefenseTower : public LogicBuilding {
public:
    IntFloat GetBuildingTime() const override;

protected:
    void OnBuildingActivated() override;

    virtual void startCommandGuard();
    void updateCommandGuard();
    virtual void GuardCommand_SetAttackTarget(LogicActor& actor);
    virtual void GuardCommand_TargetIsDead();
    virtual void GuardCommand_AttackTargetIsNull();
    virtual bool HaveToChangeTargetToLasterAttacker();
};

}  // namespace tarnhold
