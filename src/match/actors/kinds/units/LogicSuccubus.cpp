/*
 * Keeps a beam on one target: the first startAttack against it only builds the beam, and later
 * ones deal damage as soon as next_attackable_frame allows. _beam holds the growth, which is
 * dropped when she follows a target or takes another one. _attacking_target is only the link that
 * views read, so it is cleared wherever the beam ends. next_attackable_frame serves both the
 * attack rhythm and the rests set by rest().
 */
#include "match/actors/kinds/units/LogicSuccubus.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

// Parameters of her power row: 1 to 3 belong to the beam, 4 and 5 are the seconds of rest after a target was lost and
// after its shield broke.

namespace tarnhold {

// Power

IntFloat LogicSuccubus::calcAttackPower(LogicActor& target) {
    return getAttackPower() * _beam.hit(target, *_ref_base_power, timer());
}

// Attack: the first contact only builds the beam

int LogicSuccubus::startAttack(LogicActor& target) {
    stop();
    SetLookDir(_attack_pos);
    _attack_target = &target;
    _attacking_target.setup(&target);

    const bool is_contact = target.getID() != _last_attacked_target_id;
    // Read before next_attackable_frame is overwritten below; afterwards it would be compared with
    // the end of this very attack.
    const bool is_ready = currentFrame() >= next_attackable_frame;
    const int duration = timer().timeToFrameRound(is_contact ? getHitDelayTime(0) : getAttackDuration());
    setState(Const::ActorState_Attack, currentFrame() + duration, &LogicSuccubus::processAttack);
    next_attackable_frame = state_end_frame;
    // A contact deals no damage. If it starts at frame 100 with a hit delay of 8 frames, its state
    // ends at 108, and isAttackingTarget is true from then on. Later attacks hit at the start of
    // their state.
    if (is_contact) {
        _last_attacked_target_id = target.getID();
        _attacking_target_valid_frame = state_end_frame;
        raise(LogicEventConst::Actor::start_attack);
    } else if (is_ready) {
        target.AddDamage(*this, calcAttackPower(target), Const::DamageType_Range, false);
        target.addRevision();
    }
    return duration;
}

void LogicSuccubus::processAttack() {
    // The target may be gone by the time the state ends; then she rests for param4 seconds.
    if (_attack_target) return LogicCharacter::processAttack();
    rest(_ref_base_power->param4);
    cancelState();
}

void LogicSuccubus::cancelState() {
    LogicCharacter::cancelState();
    _attacking_target.reset();
}

void LogicSuccubus::rest(IntFloat seconds) {
    next_attackable_frame = timer().futureFrameRound(seconds);
}

// She turns to whatever comes next.
void LogicSuccubus::brokenTargetShield() {
    _beam.startAnew(*_ref_base_power, timer());
    _actor_state = Const::ActorState_Normal;
    cur_state_handle = nullptr;
    attack_target_stress = 0;
    _attacking_target.reset();
    LogicActorCommand command(Const::CommandType::AttackMove);
    command.setTargetPosition(AttackMove_SelectDestination());
    setCommand(std::move(command), &LogicSuccubus::UpdateCommand_AttackMove);
    rest(_ref_base_power->param5);
    // The local command has been moved from, so the position comes from _cur_command.
    setDestination(_cur_command.target_position);
}

// Attack-move

int LogicSuccubus::AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass) {
    // Compared before the base call, which may replace _attack_target; the growth would otherwise
    // pass to the new target.
    const bool is_another = _attack_target.get() != &actor;
    const int step = LogicCharacter::AttackMoveCommand_SetAttackTarget(actor, pass);
    if (is_another) _beam.reset();
    _attacking_target.reset();
    return step;
}

int LogicSuccubus::Follow_AttackTarget(int pass) {
    _beam.reset();
    _attacking_target.reset();
    return LogicCharacter::Follow_AttackTarget(pass);
}

int LogicSuccubus::UpdateCommand_AttackMove_Sub_TargetIsDead() {
    const int step = LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsDead();
    rest(_ref_base_power->param4);
    _attacking_target.reset();
    return step;
}

int LogicSuccubus::UpdateCommand_AttackMove_Sub_TargetIsNull() {
    const bool is_resting = currentFrame() < next_attackable_frame;
    // During a rest the base method isn't called at all.
    const int step = is_resting ? 5 : LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsNull();
    _attacking_target.reset();
    return step;
}

bool LogicSuccubus::isAttackingTarget() const {
    return _attacking_target && _field->getFrame() >= _attacking_target_valid_frame;
}

void LogicSuccubus::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    hash.add(_beam.power, _beam.level, _last_attacked_target_id, _beam.target_id, _beam.next_growth);
}

}  // namespace tarnhold
