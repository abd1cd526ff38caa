#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its owner may deploy units around it.
class LogicCarrierShip : public LogicCharacter {
public:
    bool canSpawnUnit(Vector2 position) const;
    // Whether units may land there, or could within that many frames, so many cells beside its way.
    bool couldSpawnUnit(Vector2 position, int frames, int cells_beside) const;
};

}  // namespace tarnhold
