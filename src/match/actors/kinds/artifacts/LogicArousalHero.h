#pragma once

#include "match/actors/kinds/artifacts/LogicUpgradeTypeActor.h"

namespace tarnhold {

// Awakens its player's hero: he gains hit points, and lives off the damage that he deals.
class LogicArousalHero : public LogicUpgradeTypeActor {
public:
    void spawn(Vector2 position, IntVector2 cell_position, LogicField& field) override;
};

}  // namespace tarnhold
