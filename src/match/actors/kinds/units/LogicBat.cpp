/*
 * Runs the bat's attack-move as a cycle between two layers. In the air it fights flyers and dashes
 * onto ground targets in dash range: StartCommand_Dash replaces the running command with
 * UpdateCommand_Dash, which hurts the target, lands the bat and hands control back to the
 * attack-move. On the ground it fights walkers until flyWhenRested finds its rest long enough and
 * starts the take-off. The overrides share the flags _is_landing and _is_flying and two frame
 * numbers, which also enter the state hash.
 */
#include "match/actors/kinds/units/LogicBat.h"

#include "match/StateHash.h"
#include "match/field/LogicField.h"
#include "match/field/nav/NavMesh2D_Simulator.h"
#include "match/field/nav/rvo/Agent.h"
#include "match/sim/LogicTimer.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

namespace {

// What a step of the attack-move did, for the command's trace.
enum Step { attacked = 1, stopped = 2, dashed = 3, moved = 4 };

// Parameters of the bat's power row.
constexpr int dash_range = 1, seconds_on_ground = 2, dash_seconds = 3, take_off_seconds = 4, dash_damage = 5;

}  // namespace

// Nothing reaches a diving bat.
bool LogicBat::AddDamage(LogicActor& attacker, IntFloat damage, Const::DamageType damage_type, bool is_dispersion) {
    return !_is_landing && LogicCharacter::AddDamage(attacker, damage, damage_type, false);
}

// Attack-move

int LogicBat::AttackMoveCommand_SetAttackTarget(LogicActor& actor, int pass) {
    _attack_target = &actor;
    updateAttackPosition();
    attack_target_stress = 0;
    // The trace keeps the pass in the tens and the step in the units: pass 1 with a dash gives 13.
    return pass * 10 +
           (_is_air_unit ? AttackMoveCommand_SetTargetInAir(actor) : AttackMoveCommand_SetTargetOnGround(actor));
}

int LogicBat::AttackMoveCommand_SetTargetInAir(LogicActor& target) {
    if (_is_stunned) return halt();
    const bool in_range = CheckAttackableDistance(target) == 0;
    // During the take-off the bat waits in range or closes in; neither an attack nor a dash starts
    // here.
    if (_is_flying) return in_range ? halt() : approach();
    if (target.isAirUnit()) return in_range ? attackWhenReady(target) : approach();
    if (!inDashRange(_attack_pos)) return approach();
    StartCommand_Dash(target);
    return dashed;
}

int LogicBat::AttackMoveCommand_SetTargetOnGround(LogicActor& target) {
    if (_is_stunned) return halt();
    const bool in_range = CheckAttackableDistance(target) == 0;
    if (!target.isAirUnit()) return in_range ? attackWhenReady(target) : approach();
    // From the ground it doesn't attack a flyer. It tries to take off, which does nothing before
    // its rest is over, and closes in meanwhile.
    flyWhenRested();
    return in_range ? halt() : approach();
}

int LogicBat::UpdateCommand_AttackMove_Sub_TargetIsNull() {
    const int step = LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsNull();
    if (!_attack_target && !_is_air_unit) flyWhenRested();
    return step;
}

int LogicBat::UpdateCommand_AttackMove_Sub_TargetIsAlive() {
    const LogicActor& target = *_attack_target;
    int distance = CheckAttackableDistance(target);
    // Anything but 0 counts as out of reach, so a failed collision check turns 0 into 2 and keeps
    // the bat moving instead of halting.
    if (distance == 0 && !CheckBigSizeMeleeAttackCollision(target)) distance = 2;
    if (_is_flying) return distance == 0 ? halt() : approach();
    if (target.isAirUnit() == _is_air_unit) return LogicCharacter::UpdateCommand_AttackMove_Sub_TargetIsAlive();
    return UpdateCommand_AttackMove_Sub_TargetIsAlive(distance);
}

int LogicBat::UpdateCommand_AttackMove_Sub_TargetIsAlive(int check_attackable_distance) {
    // Another enemy within dash range takes over as target before the bat pursues the old one.
    const Ptr<LogicActor> near = FindAttackableActor(getRefBasePowerParam(dash_range), true, true);
    if (near && near != _attack_target) return AttackMoveCommand_SetAttackTarget(*near, 1);
    if (check_attackable_distance != 0) return pursueTarget(check_attackable_distance);
    // Its target stands right below, or hovers right above.
    halt();
    if (_is_air_unit)
        StartCommand_Dash(*_attack_target);
    else
        flyWhenRested();
    return stopped;
}

int LogicBat::Follow_AttackTarget(int pass) {
    // The base follows first, then the bat sees whether it should change layers. A dash replaces
    // the step in the trace, while a take-off leaves it as it was.
    const int step = LogicCharacter::Follow_AttackTarget(pass);
    LogicActor& target = *_attack_target;
    if (_is_air_unit && !target.isAirUnit() && inDashRange(_attack_pos)) {
        StartCommand_Dash(target);
        return pass * 10 + dashed;
    }
    if (!_is_air_unit && target.isAirUnit()) flyWhenRested();
    return step;
}

int LogicBat::halt() {
    stop();
    return stopped;
}

int LogicBat::approach() {
    setDestination(_attack_pos);
    return moved;
}

int LogicBat::attackWhenReady(LogicActor& target) {
    if (_actor_state == Const::ActorState_Attack || currentFrame() < next_attackable_frame) return halt();
    if (!CheckBigSizeMeleeAttackCollision(target)) return approach();
    startAttack(target);
    return attacked;
}

int LogicBat::startAttack(LogicActor& target) {
    // Usually lies ahead of the current frame, so the rest is counted from the hit and not from
    // the start of the attack.
    _last_attack_frame = timer().futureFrameRound(getHitDelayTime(0));
    return LogicCharacter::startAttack(target);
}

// Dash: the bat vanishes, lands beside its target and hurts it

bool LogicBat::inDashRange(Vector2 position) const {
    // The bat's own radius is taken off, so the range starts at its edge: with a radius of 0.5 and
    // a range of 3, a point 3.5 cells away is still inside.
    return _measurement->lengthInCells(position - getCurrentPos()) - _ref_data->radius <=
           getRefBasePowerParam(dash_range);
}

void LogicBat::StartCommand_Dash(LogicActor& target) {
    if (isReturning()) return;
    // Has to come before the flags are set below, because it ends a running dash and would clear
    // them again.
    cancelState();
    stop();
    _attack_target = &target;
    // Fixed now, at the point of the target's outline for the bat's present position. The bat
    // lands there even if the target walks on.
    _dash_position = target.GetClosestOutline(getCurrentPos(), false);
    attack_target_stress = 0;
    _is_invisible = true;
    _is_landing = true;
    const IntFloat seconds = getRefBasePowerParam(dash_seconds);
    _next_dash_frame = timer().futureFrameRound(seconds);
    // Leaves five frames between landing and the next attack: landing in frame 100 allows it from
    // frame 105.
    next_attackable_frame = _next_dash_frame + 5;
    cur_command_handle = static_cast<CommandHandle>(&LogicBat::UpdateCommand_Dash);

    const auto event = makeShared<LogicBatDashEvent>();
    event->durationTime = seconds.toFloat();
    event->targetPostion = _dash_position;
    _event_bridge->invoke(LogicEventConst::Actor::hero_use_active_skill, event);
    ++_revision;
}

void LogicBat::UpdateCommand_Dash() {
    if (currentFrame() < _next_dash_frame) return;
    // If the target is gone by now nobody is hurt, but the bat lands all the same.
    if (_attack_target)
        _attack_target->AddDamage(*this, battle_param->attack_power * getRefBasePowerParam(dash_damage),
                                  Const::DamageType_Melee, false);
    land();
    // Chosen after land(), when position and layer are already those on the ground.
    _cur_command.setTargetPosition(AttackMove_SelectDestination());
    raise(LogicEventConst::Actor::hero_end_active_skill);
    cur_command_handle = static_cast<CommandHandle>(&LogicBat::UpdateCommand_AttackMove);
}

void LogicBat::land() {
    // The bat is moved before changeLayer registers it again, so it joins the ground layer at its
    // landing spot.
    placeAt(_dash_position);
    stop();
    _path_expired_frame = 0;
    changeLayer(false);
    // Puts the team in the last digit and the id above it: team 1 with id 12 gives 121.
    _rvo_agent->agent_id = _team_type + _id * 10;
    endDash();
}

void LogicBat::endDash() {
    _is_landing = false;
    _is_invisible = false;
}

void LogicBat::cancelState() {
    LogicCharacter::cancelState();
    // Checked first, so that cancelling anything but a dash doesn't touch _is_invisible.
    if (_is_landing) endDash();
}

// Take-off

void LogicBat::flyWhenRested() {
    const int rest = timer().timeToFrame(getRefBasePowerParam(seconds_on_ground));
    // With a last hit in frame 200 and a rest of 40 frames, the bat takes off from frame 240 on.
    if (currentFrame() >= _last_attack_frame + rest) StartCommand_Fly();
}

// Swords that can't follow it let it go.
void LogicBat::StartCommand_Fly() {
    // Comes before the loop, so that CanAttack already judges the bat as a flyer.
    changeLayer(true);
    for (LogicActor* enemy : _field->getOpponentActorList(_team_type))
        if (enemy->getAttackTarget() == this && !enemy->CanAttack(*this)) enemy->releaseAttackTarget();
    _is_flying = true;
    const IntFloat seconds = getRefBasePowerParam(take_off_seconds);
    // The buff is also the timer of the take-off: its end calls endFly, which clears _is_flying.
    // Without it the bat would stay in its take-off.
    AddBuffEffect<BatBuffEffect>(_team_type, _id, bat_buff_id, Const::BuffType_MoveSpeed, timer().timeToFrame(seconds),
                                 -IntFloat::half, {});
    _event_bridge->invokeValue(LogicEventConst::Actor::bat_fly_event, seconds.toFloat());
}

void LogicBat::BatBuffEffect::EndBuffEffect() {
    LogicBuffEffect::EndBuffEffect();
    if (auto* bat = dynamic_cast<LogicBat*>(_owner_actor.get())) bat->endFly();
}

// Ground and air are two worlds of avoidance.
void LogicBat::changeLayer(bool is_air_unit) {
    // The flag flips between the two calls, so the bat leaves its old layer while still marked for
    // it and is registered under the new one.
    _nav_simulator->unregisterAgent(*this);
    _is_air_unit = is_air_unit;
    _nav_simulator->registerAgent(*this);
}

void LogicBat::hashState(StateHash& hash) const {
    LogicCharacter::hashState(hash);
    hash.add(_next_dash_frame, _last_attack_frame, _is_landing, _is_flying, _dash_position, _is_air_unit);
}

}  // namespace tarnhold
