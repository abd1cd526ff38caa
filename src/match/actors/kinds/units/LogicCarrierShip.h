#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its owner may deploy units around it.
class LogicCarrierShip : public LogicCharacter {
public:
    bool canSpawnUnit(Vector2 position) const;
};

}  // namespace tarnhold
