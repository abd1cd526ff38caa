#pragma once

#include "core/base/OrderedMap.h"
#include "match/actors/combat/LogicProjectile.h"

namespace tarnhold {

// Bounces to up to two further targets, each with a third of the shooter's power.
class LogicProjectTitle_Boomerang : public LogicProjectile {
public:
    void spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) override;
    int getCurrentSpawnCount() const { return currentSpawnCount; }
    void hashState(StateHash& hash) const override;

protected:
    void completeFlight() override;
    void hitTarget() override;

private:
    Ptr<LogicActor> nextTarget(LogicActor& shooter, const LogicActor& target) const;
    void bounce(LogicActor& shooter, LogicActor& next);

    OrderedSet<int> targetIDs;  // already hit
    int hitCount = 0;
    int currentSpawnCount = 0;  // its running number in the match
};

}  // namespace tarnhold
