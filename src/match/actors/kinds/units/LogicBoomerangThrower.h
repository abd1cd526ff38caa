#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Its boomerang hits up to three enemies, each with a third of the power.
class LogicBoomerangThrower : public LogicCharacter {
protected:
    LogicDelayedProjectileData makeDelayedProjectileData(int shoot_delay) override;
};

}  // namespace tarnhold
