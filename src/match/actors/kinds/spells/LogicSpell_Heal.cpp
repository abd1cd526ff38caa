/*
 * Heals in ticks: the first comes after the hit time, later ones at intervals of param1, and each
 * goes through rangeHitTargets to hitTarget, which also records the healing and reports the hit.
 */
#include "match/actors/kinds/spells/LogicSpell_Heal.h"

#include "match/StateHash.h"
#include "match/field/LogicPickActorDataList.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_Heal::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    _next_heal_frame = timer().futureFrameRound(_ref_data->hit_time);
    // With a duration of 10, an interval of 0.5 and a param2 of 200 there are 20 ticks of 10 each.
    // The duration is taken without getBuff_SpellDuration, so a prolonged spell adds ticks of the
    // same strength.
    const IntFloat ticks = _ref_data->attack_duration / getRefBasePowerParam(1);
    _single_heal_power = getRefBasePowerParam(2) / ticks;
}

void LogicSpell_Heal::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(_ref_data->attack_duration * getBuff_SpellDuration());
}

void LogicSpell_Heal::UpdateCommand_Spell() {
    // Checked before the base class counts down, so a tick due on the last update still heals.
    if (currentFrame() >= _next_heal_frame) {
        _next_heal_frame = timer().futureFrameRound(getRefBasePowerParam(1).toFloat());
        rangeHitTargets();
    }
    LogicSpell::UpdateCommand_Spell();
}

void LogicSpell_Heal::hitTarget(const LogicRangeHitData& hit_data) {
    if (hit_data.damage_ratio <= IntFloat::zero) return;
    const IntFloat amount = _single_heal_power * hit_data.damage_ratio;
    hit_data.actor->Heal(amount, false);
    _owner_brain->AddStatistics_HealAmount(amount, *this, *hit_data.actor);
    _event_bridge->invokeValue(LogicEventConst::Actor::spell_hit_target, hit_data);
}

void LogicSpell_Heal::hashState(StateHash& hash) const {
    LogicSpell::hashState(hash);
    hash.add(_next_heal_frame, _single_heal_power);
}

}  // namespace tarnhold
