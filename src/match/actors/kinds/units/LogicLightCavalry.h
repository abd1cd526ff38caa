#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Strikes harder at whoever is on the way back to a castle.
class LogicLightCavalry : public LogicCharacter {
public:
    IntFloat calcAttackPower(LogicActor& target) override;
};

}  // namespace tarnhold
