#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Strikes harder at units on their way back to a castle.
class LogicLightCavalry : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;
};

}  // namespace tarnhold
