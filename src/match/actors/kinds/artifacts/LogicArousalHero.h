#pragma once

#include "match/actors/kinds/artifacts/LogicUpgradeTypeActor.h"

namespace tarnhold {

// Awakens its player's hero, which gains hit points and is healed by the damage that it deals.
class LogicArousalHero : public LogicUpgradeTypeActor {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
};

}  // namespace tarnhold
