#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its owner may deploy units around it.
class LogicCarrierShip : public LogicCharacter {
public:
    bool canSpawnUnit(Vector2 position) const;
    // Whether units may land there, or could when it was so many cells away or had not fallen yet.
    bool isNear(Vector2 position, int cells_beside) const;
};

}  // namespace tarnhold
