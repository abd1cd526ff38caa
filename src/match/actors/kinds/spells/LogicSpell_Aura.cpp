/*
 * Spells that act through an aura field. Spawning creates the field with the spell's own remaining
 * frames, and ApplyAuraEffect passes the actors it is given to the subclass's affect once
 * _hit_remain_frame has run out. Berserk and dark fog differ in whose side the aura is for and
 * which buffs they add; dark fog also makes one range hit of its own.
 */
#include "match/actors/kinds/spells/LogicSpell_Aura.h"

#include <algorithm>

#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/actors/kinds/LogicCharacter.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_Aura::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    _hit_remain_frame = timer().timeToFrame(_ref_data->hit_time.toFloat());
    // The field's lifetime is read from _spell_remain_frame, so this has to follow
    // LogicSpell::spawn, where _calcFrameValue fills it in.
    field.getAuraFieldManager().CreateAuraField(*this, auraType(), _spell_remain_frame, _ref_data->hit_effect_range,
                                                auraTeamType());
}

Const::TeamType LogicSpell_Aura::auraTeamType() const {
    return _owner_brain->getOpponentTeamType();
}

void LogicSpell_Aura::UpdateCommand_Spell() {
    LogicSpell::UpdateCommand_Spell();
    if (_hit_remain_frame > 0) --_hit_remain_frame;
}

void LogicSpell_Aura::ApplyAuraEffect(LogicAuraField& aura_field, const std::vector<LogicActor*>& affectable_list) {
    if (_hit_remain_frame > 0) return;
    for (LogicActor* actor : affectable_list) affect(aura_field, *actor);
}

// Callers must expect null: buildings, actors that cannot be picked, flyers out of the spell's
// reach and actors of another class end up there.
Ptr<LogicCharacter> LogicSpell_Aura::reachableCharacter(LogicActor& actor) const {
    if (actor.isBuilding() || !actor.canPick() || (actor.isAirUnit() && !_ref_data->can_attack_air_unit))
        return nullptr;
    return dynamic_cast<LogicCharacter*>(&actor);
}

// Berserk

void LogicSpell_Berserk::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(getRefBasePowerParam(4) * getBuff_SpellDuration());
}

// Who comes late has what is left of it, but at least a second.
void LogicSpell_Berserk::affect(const LogicAuraField&, LogicActor& actor) {
    const int left = std::max(_spell_remain_frame, timer().timeToFrame(1.0f));
    // If a second has 20 frames and param1 is 3 seconds, 40 frames left give min(60, 40) = 40,
    // while 5 frames left are first raised to 20.
    const int frames = std::min(timer().timeToFrameRound(getRefBasePowerParam(1)), left);
    actor.AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_AttackSpeed, frames, getRefBasePowerParam(2), {});
    actor.AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_MoveSpeed, frames, getRefBasePowerParam(3), {});
}

// Dark fog

void LogicSpell_DarkFog::_calcFrameValue() {
    _spell_remain_frame = timer().timeToFrameRound(getRefBasePowerParam(3) * getBuff_SpellDuration());
}

void LogicSpell_DarkFog::UpdateCommand_Spell() {
    // Noted before the base class counts down, so that the hit falls on the one update that takes
    // the count from 1 to 0 and is not repeated while it stays at 0.
    const bool is_waiting = _hit_remain_frame > 0;
    LogicSpell_Aura::UpdateCommand_Spell();
    if (is_waiting && _hit_remain_frame == 0) rangeHitTargets();
}

void LogicSpell_DarkFog::affect(const LogicAuraField&, LogicActor& actor) {
    if (actor.isAirUnit() && !_ref_data->can_attack_air_unit) return;
    // Without an attack range there is nothing to shorten.
    if (actor.getMaxAttackRange() == IntFloat::zero) return;
    actor.AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_AttackRange,
                        timer().timeToFrameRound(getRefBasePowerParam(1)), getRefBasePowerParam(2), {});
}

}  // namespace tarnhold
