/*
 * Spells that wait out their hit time, strike once and start to disappear in the same update. The
 * update does not call the base version, so the strike ends the spell and not _spell_remain_frame.
 * Frost replaces the damage with a stun, and thunderbolt adds a stun to it.
 */
#include "match/actors/kinds/spells/LogicSpell_RangeHit.h"

#include "match/field/LogicPickActorDataList.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_RangeHit::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    _hit_remain_frame = timer().timeToFrame(_ref_data->hit_time.toFloat());
}

void LogicSpell_RangeHit::UpdateCommand_Spell() {
    if (_hit_remain_frame < 1 || --_hit_remain_frame > 0) return;
    rangeHitTargets();
    startDisappear();
}

void LogicSpell_RangeHit::startDisappear() {
    LogicSpell::startDisappear();
    // Written after the base call, as the subclasses' overrides do, so that the last value set
    // counts.
    state_end_frame = currentFrame() + _delete_delay_frame;
}

// Frost

void LogicSpell_Frost::init() {
    LogicSpell_RangeHit::init();
    _delete_delay_frame = 2;
}

void LogicSpell_Frost::hitTarget(const LogicRangeHitData& hit_data) {
    if (hit_data.damage_ratio <= IntFloat::zero) return;
    const int full = timer().timeToFrameRound(getRefBasePowerParam(1) * getBuff_SpellDuration());
    // A full stun of 40 frames at a ratio of 0.5 lasts 20; fractions are cut off.
    const int frames = (IntFloat::fromInt(full) * hit_data.damage_ratio).toInt();
    hit_data.actor->AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Stun, frames, IntFloat::one, {});
}

// Thunderbolt

int LogicSpell_Thunderbolt::stunFrames() const {
    return timer().timeToFrame(getRefBasePowerParam(1));
}

void LogicSpell_Thunderbolt::hitTarget(const LogicRangeHitData& hit_data) {
    LogicSpell_RangeHit::hitTarget(hit_data);
    if (hit_data.damage_ratio <= IntFloat::zero) return;
    hit_data.actor->AddBuffEffect(_team_type, _id, buff_id, Const::BuffType_Stun, stunFrames(), IntFloat::one, {});
}

void LogicSpell_Thunderbolt::startDisappear() {
    LogicSpell_RangeHit::startDisappear();
    // Replaces the delay set just before, so the spell remains for the length of the stun.
    state_end_frame = currentFrame() + stunFrames();
}

}  // namespace tarnhold
