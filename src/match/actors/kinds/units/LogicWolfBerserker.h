#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Throws twice in each attack, with half the power.
class LogicWolfBerserker : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;

protected:
    void startRangeAttack() override;
};

}  // namespace tarnhold
