#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Spends itself in one attack, the stronger the healthier it is.
class LogicElephant : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;
    void StartCommand_Return(int remain_frame) override;
    // Another command ends the attack, too: the elephant can be called back again.
    void cancelState() override;
    void hashState(StateHash& hash) const override;

protected:
    int CheckAttackableDistance(const LogicActor& target) override;
    void startMeleeAttack() override;
    void processAttack() override;

private:
    bool _in_attack = false;
};

}  // namespace tarnhold
