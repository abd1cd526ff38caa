/*
 * Deals the spell's attack power in ticks, timed by _next_hit_frame while the base class counts
 * the lifetime down. The challenge variant holds back doStep until a delay from its room is over
 * and then starts these timings afresh.
 */
#include "match/actors/kinds/spells/LogicSpell_Plague.h"

#include "match/StateHash.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/modes/IChallengePlagueRoom.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicSpell_Plague::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell::spawn(position, cell_position, field);
    // An attack power of 300 over a duration of 6 with an interval of 0.5 makes 12 ticks of 25.
    const IntFloat ticks = _ref_data->attack_duration / getRefBasePowerParam(1);
    _single_attack_power = battle_param->attack_power / ticks;
}

void LogicSpell_Plague::_calcFrameValue() {
    _spell_remain_frame =
        timer().timeToFrameRound((_ref_data->attack_duration + _ref_data->hit_time) * getBuff_SpellDuration());
    _next_hit_frame = timer().futureFrameRound(_ref_data->hit_time);
}

void LogicSpell_Plague::UpdateCommand_Spell() {
    if (currentFrame() >= _next_hit_frame) {
        _next_hit_frame = timer().futureFrameRound(getRefBasePowerParam(1).toFloat());
        rangeHitTargets();
    }
    LogicSpell::UpdateCommand_Spell();
}

void LogicSpell_Plague::startDisappear() {
    LogicSpell::startDisappear();
    state_end_frame = timer().futureFrame(2.0f);
}

void LogicSpell_Plague::hashState(StateHash& hash) const {
    LogicSpell::hashState(hash);
    hash.add(_next_hit_frame, _single_attack_power);
}

// Challenge

void LogicSpell_Challenge_Plague::spawn(Vector2 position, IntVector2 cell_position, LogicField& field) {
    LogicSpell_Plague::spawn(position, cell_position, field);
    const auto* room = dynamic_cast<const IChallengePlagueRoom*>(_match_room.get());
    // Without such a room the count is 1, which wakes the spell on its first step.
    _remain_active_frame = room ? room->getChallengePlagueDelayedFrame() : 1;
}

void LogicSpell_Challenge_Plague::doStep() {
    if (_remain_active_frame > 0) {
        // A delay of 3 skips two steps and wakes on the third, which then runs as a normal step.
        if (--_remain_active_frame > 0) return;
        // _next_hit_frame is a frame of the match and has aged during the sleep; without a new one
        // the first tick would come too early.
        _calcFrameValue();
        raise(LogicEventConst::Actor::spell_active_challenge_plague);
    }
    LogicSpell_Plague::doStep();
}

void LogicSpell_Challenge_Plague::hashState(StateHash& hash) const {
    LogicSpell_Plague::hashState(hash);
    hash.add(_remain_active_frame);
}

}  // namespace tarnhold
