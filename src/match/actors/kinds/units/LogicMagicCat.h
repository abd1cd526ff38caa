#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its shots jump from the target to the neighbours, weaker with each jump.
class LogicMagicCat : public LogicCharacter {
protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
