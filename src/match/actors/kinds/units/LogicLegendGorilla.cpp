/*
 * Adds a callback to the base shot that acts only on buildings that aren't activating. It slows
 * their attacks and, where there is room to shrink, puts a GorillaBuffEffect on their spawn range.
 * That effect notifies the building when it starts and when it ends.
 */
#include "match/actors/kinds/units/LogicLegendGorilla.h"

#include "match/actors/combat/LogicDelayedProjectileData.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

LogicDelayedProjectileData LogicLegendGorilla::makeDelayedProjectileData(int shoot_delay) {
    LogicDelayedProjectileData shot = LogicCharacter::makeDelayedProjectileData(shoot_delay);
    const int duration = timer().timeToFrameRound(getRefBasePowerParam(1));
    shot.ctx.hit_callback = [team = _team_type, id = _id, power = _ref_base_power, duration](LogicActor& hit) {
        const auto* building = dynamic_cast<const LogicBuilding*>(&hit);
        if (!building || building->isActivating()) return;
        hit.AddBuffEffect(team, id, buff_id_attack_speed, Const::BuffType_AttackSpeed, duration, power->param4, {});

        const IntFloat range = hit.getRefData().unit_spawn_range, smallest = power->param3;
        // A building already at or below the smallest range gets the attack speed buff alone.
        if (range <= smallest) return;
        // The loss is taken whole or not at all. With a smallest range of 3 and a loss of 2, a
        // range of 6 loses 2, but a range of 4 would drop to 2, so its loss is zero.
        const IntFloat loss = range - power->param2 < smallest ? IntFloat::zero : power->param2;
        hit.AddBuffEffect<GorillaBuffEffect>(team, id, buff_id_spawn_range, Const::BuffType_SpawnRange, duration, loss,
                                             {});
    };
    return shot;
}

// The building is looked up once and kept for the end of the effect; on any other actor the cast
// gives null and nobody is told.
void LogicLegendGorilla::GorillaBuffEffect::StartBuffEffect() {
    _owner_building = dynamic_cast<LogicBuilding*>(_owner_actor.get());
    LogicBuffEffect::StartBuffEffect();
    if (_owner_building) _owner_building->OnRefreshSpawnRangeDebuffTime();
}

void LogicLegendGorilla::GorillaBuffEffect::EndBuffEffect() {
    LogicBuffEffect::EndBuffEffect();
    if (_owner_building) _owner_building->OnRefreshSpawnRangeDebuffTime();
}

}  // namespace tarnhold
