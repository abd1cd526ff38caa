/*
 * Carries a shield sized by param1 and, when it breaks, enters a custom state that processDisarm
 * ends.
 */
#include "match/actors/kinds/units/LogicShieldPenguin.h"

#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicShieldPenguin::init() {
    LogicCharacter::init();
    // Needs _shield_max, which RecalcStats sets; recalculating later changes the maximum but not
    // the shield left.
    _shield = _shield_max;
}

void LogicShieldPenguin::RecalcStats() {
    LogicCharacter::RecalcStats();
    _shield_max = _ref_base_power->param1;
}

void LogicShieldPenguin::onBrokenShield() {
    LogicCharacter::onBrokenShield();
    // A unit being forced off the field skips the disarmed state and its events.
    if (isStateForceDespawn()) return;
    // One frame number ends both the attack ban and the state, so they can't drift apart.
    next_attackable_frame = timer().futureFrame(_ref_base_power->param2);
    setState(Const::ActorState_Custom1, next_attackable_frame, &LogicShieldPenguin::processDisarm);
    raise(LogicEventConst::Actor::broken_shield);
    raise(LogicEventConst::Actor::start_special_event);
}

void LogicShieldPenguin::processDisarm() {
    if (currentFrame() < state_end_frame) return;
    _actor_state = Const::ActorState_Normal;
    cur_state_handle = nullptr;
}

}  // namespace tarnhold
