#pragma once

#include "match/actors/combat/LogicProjectileContext.h"

namespace tarnhold {

class LogicProjectileManager;

// A shot that waits for its moment.
class LogicDelayedProjectileData {
public:
    // The target of a single-target shot counts on the damage from now on.
    static LogicDelayedProjectileData createDelayedProjectileData(int remain_frame, LogicProjectileContext ctx,
                                                                  const LogicField& field);

    // Launches the shot; the projectile takes over the context.
    Shared<LogicProjectile> spawnProjectile(LogicProjectileManager& manager);
    // The shot will not be fired.
    void subPredictedDamage(const LogicField& field) const;

    int remain_frame = 0;
    LogicProjectileContext ctx;
};

}  // namespace tarnhold
