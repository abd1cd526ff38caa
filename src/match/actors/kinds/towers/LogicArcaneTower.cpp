/*
 * A defence tower whose damage is its attack power times a factor from _beam, which is kept while
 * the target stays the same and reset when it changes. Each attack deals its damage at the start
 * and then occupies the tower for the attack duration. Losing a target or breaking a shield puts
 * off next_attackable_frame, so the tower rests before it goes on.
 */
#include "match/actors/kinds/towers/LogicArcaneTower.h"

#include "match/StateHash.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void LogicArcaneTower::init() {
    LogicDefenseTower::init();
    _beam.reset();
    // Matches no target yet, so the first one counts as a change.
    _beam.target_id = -1;
    _attacking_target.reset();
}

bool LogicArcaneTower::isAttackingTarget() const {
    // The stored target alone is not enough, since it outlasts the attack; the frame limits it to
    // the attack's duration.
    return _attacking_target && _attacking_target_valid_frame >= getFrame();
}

// What the tower's beam hits

void LogicArcaneTower::GuardCommand_SetAttackTarget(LogicActor& actor) {
    LogicDefenseTower::GuardCommand_SetAttackTarget(actor);
    if (actor.getID() != _beam.target_id) _beam.reset();
}

void LogicArcaneTower::GuardCommand_TargetIsDead() {
    LogicDefenseTower::GuardCommand_TargetIsDead();
    restAfterTarget();
    _attacking_target.reset();
}

void LogicArcaneTower::GuardCommand_AttackTargetIsNull() {
    // While the tower rests, a missing target is left unhandled.
    if (currentFrame() >= next_attackable_frame) LogicDefenseTower::GuardCommand_AttackTargetIsNull();
}

void LogicArcaneTower::restAfterTarget() {
    next_attackable_frame = timer().futureFrameRound(_ref_base_power->param4);
}

// How hard it hits

IntFloat LogicArcaneTower::calcAttackPower(LogicActor& target) {
    return battle_param->attack_power * _beam.hit(target, *_ref_base_power, timer());
}

void LogicArcaneTower::brokenTargetShield() {
    // The beam begins again even though the target stays the same, and the rest is param5 here,
    // not the param4 used after a lost target.
    _beam.startAnew(*_ref_base_power, timer());
    next_attackable_frame = timer().futureFrameRound(_ref_base_power->param5);
}

// One hit

int LogicArcaneTower::startAttack(LogicActor&) {
    LogicActor& target = *_attack_target;
    const IntFloat damage = calcAttackPower(target);
    const int duration = timer().timeToFrameRound(_attack_duration);
    setState(Const::ActorState_Attack, currentFrame() + duration, &LogicArcaneTower::processAttack);
    // Set before the damage is dealt, so that a longer rest from brokenTargetShield during
    // AddDamage would not be overwritten.
    next_attackable_frame = _attacking_target_valid_frame = state_end_frame;
    target.AddDamage(*this, damage, Const::DamageType_Range, false);
    _attacking_target.setup(&target);
    return duration;
}

void LogicArcaneTower::processAttack() {
    // The target can vanish during the attack; the tower then rests as after a kill and leaves the
    // attack state early.
    if (!_attack_target) {
        restAfterTarget();
        cancelState();
    } else {
        LogicDefenseTower::processAttack();
    }
}

void LogicArcaneTower::hashState(StateHash& hash) const {
    LogicDefenseTower::hashState(hash);
    hash.add(_beam.power, _beam.level, _beam.target_id, _beam.next_growth);
}

}  // namespace tarnhold
