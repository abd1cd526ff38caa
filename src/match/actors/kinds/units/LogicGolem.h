#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// Falls apart into smaller golems.
class LogicGolem : public LogicCharacter {
public:
    void startDead(LogicActor& attacker) override;

private:
    void spawnMiniGolems();
};

}  // namespace tarnhold
