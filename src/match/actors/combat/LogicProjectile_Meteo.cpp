/*
 * Replaces flight with a countdown: spawn fixes the frame of impact and doStep waits for it.
 */
#include "match/actors/combat/LogicProjectile_Meteo.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"

namespace tarnhold {

void LogicProjectile_Meteo::spawn(LogicProjectileContext ctx, LogicProjectileManager& manager) {
    LogicProjectile::spawn(std::move(ctx), manager);
    // Spawned at frame 100 with a param1 of 45, it lands at frame 145.
    _hit_frame = field().getFrame() + _ctx.param1.toInt();
}

void LogicProjectile_Meteo::doStep() {
    if (field().getFrame() >= _hit_frame) completeFlight();
}

void LogicProjectile_Meteo::hashState(StateHash& hash) const {
    LogicProjectile::hashState(hash);
    hash.add(_hit_frame);
}

}  // namespace tarnhold
