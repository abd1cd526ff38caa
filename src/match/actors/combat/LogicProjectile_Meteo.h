#pragma once

#include "match/actors/combat/LogicProjectile.h"

namespace tarnhold {

// Stays where it is and lands after param1 frames.
class LogicProjectile_Meteo : public LogicProjectile {
public:
    void spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) override;
    void doStep() override;
    void hashState(StateHash& hash) const override;

private:
    int _hit_frame = 0;
};

}  // namespace tarnhold
