/*
 * Death only sets a timer here, and the burst comes from processDead once that frame is reached.
 * The burst stuns the enemies in range and damages them by their hit ratio. The pending frame is
 * part of the state hash, since it decides what happens later.
 */
#include "match/actors/kinds/units/LogicIceGolem.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicIceGolem::startDead(LogicActor& attacker) {
    LogicCharacter::startDead(attacker);
    _explosion_frame = timer().futureFrameRound(getRefBasePowerParam(4));
}

void LogicIceGolem::processDead() {
    LogicCharacter::processDead();
    // The zero test must stay: without it, a golem with nothing pending would burst at once, as
    // any current frame is past 0.
    if (_explosion_frame == 0 || currentFrame() < _explosion_frame) return;
    explode();
    // Back to 0, so that later calls don't burst again.
    _explosion_frame = 0;
    raise(LogicEventConst::Actor::hero_use_active_skill);
}

// Buildings suffer only when they can shoot.
void LogicIceGolem::explode() {
    const RefActor& row = *_ref_data;
    const IntFloat power = getAttackPower() * _ref_base_power->param2;
    const int stun = timer().timeToFrameRound(getRefBasePowerParam(3));
    const auto hits = ListCache<LogicRangeHitData>::Pop();
    _field->pickRangeHitActors(getCurrentPos(), _ref_base_power->param1, row.range_hit_type, row.range_hit_mass,
                               _team_type, true, true, *hits);
    for (const LogicRangeHitData& hit : *hits) {
        LogicActor& actor = *hit.actor;
        if (actor.isBuilding() && actor.getRefData().attack_range <= IntFloat::zero) continue;
        if (actor.getTeamType() == _team_type) continue;
        actor.AddBuffEffect(_team_type, _id, _buff_id, Const::BuffType_Stun, stun, IntFloat::one, {});
        // The mass lasts exactly as long as the stun. Neither is scaled by damage_ratio, unlike
        // the damage below: a ratio of 0.5 halves the damage but not the stun.
        actor.AddBuffEffect(_team_type, _id, _buff_id, Const::BuffType_Mass, stun, IntFloat::fromInt(999), {});
        actor.AddDamage(*this, power * hit.damage_ratio, Const::DamageType_Range, false);
    }
}

void LogicIceGolem::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    hash.add(_explosion_frame);
}

}  // namespace tarnhold
