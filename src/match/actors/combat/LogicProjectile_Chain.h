/*
 * Declares the shot that overrides arrival, so that one projectile serves a whole list of targets.
 */
#pragma once

#include "match/actors/combat/LogicProjectile.h"

namespace tarnhold {

// Flies through a list of targets.
class LogicProjectile_Chain : public LogicProjectile {
public:
    void spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) override;
    void hashState(StateHash& hash) const override;

protected:
    void completeFlight() override;
    void hitTarget() override;

private:
    Ptr<LogicActor> currentTarget() const;

    std::size_t _cur_target = 0;
    // Kept from the spawn on, so that later hits still have their attacker.
    Ptr<LogicActor> _shooter;
};

}  // namespace tarnhold
