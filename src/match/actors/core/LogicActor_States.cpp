// Commands and states of an actor: what it was told to do and what happens to it, each a handler that
// runs once a frame.

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicEventBridge.h"
#include "match/sim/LogicTimer.h"
#include "match/sim/SyncDebugger.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCard.h"

namespace tarnhold {

// Commands

void LogicActorCommand::setTargetPosition(Vector2 position) {
    target_type = Const::TargetType_Position;
    target_position = position;
}

void LogicActorCommand::setTargetActor(LogicActor& actor) {
    target_type = Const::TargetType_Actor;
    target_actor = &actor;
    target_position = actor.getCurrentPos();
}

void LogicActorCommand::setTarget(Ptr<LogicActor> actor, Vector2 position) {
    if (actor)
        setTargetActor(*actor);
    else
        setTargetPosition(position);
}

bool LogicActor::isReturning() const {
    return _has_command && _cur_command.type == Const::CommandType::Return;
}

void LogicActor::ProcessCommand() {
    if (ProcessDeploy()) return;
    ProcessReservedCommand();
    UpdateCommand();
}

void LogicActor::UpdateCommand() {
    if (_last_attacked_actor_link) {
        const Ptr<LogicActor> attacker = _last_attacked_actor_link.getActor(*_field);
        if (!attacker || !attacker->canPick()) _last_attacked_actor_link.reset();
    }
    if (cur_command_handle && _has_command) (this->*cur_command_handle)();
}

void LogicActor::cancelCommand() {
    _has_command = false;
    cur_command_handle = nullptr;
}

void LogicActor::stopCommandNState() {
    cancelState();
    cancelCommand();
}

void LogicActor::RushToTargetTutorial(Vector2 target_pos) {
    _cur_command = LogicActorCommand(Const::CommandType::DropShip_Transport);
    _has_command = true;
    cur_command_handle = nullptr;
    setDestination(target_pos);
}

void LogicActor::traceReleasedTarget(const char* where) const {
    if (!SyncDebugger::Debugger::IsEnabled()) return;
    SyncDebugger::Debugger::writeLine(_owner_brain->getFrame(), _owner_brain->getMemberID(), _id, getRefId(),
                                      std::string("release target (") + where + ")");
}

// States

void LogicActor::ProcessState() {
    if (cur_state_handle) (this->*cur_state_handle)();
}

// An actor that has died or gone home stays so until it has left the field: it must not die once more.
void LogicActor::cancelState() {
    if (_actor_state != Const::ActorState_Dead && !isStateDisappear()) _actor_state = Const::ActorState_Normal;
    cur_state_handle = nullptr;
    if (_attack_target) traceReleasedTarget("CancelState");
    _attack_target = nullptr;
}

// The target stays for the next attack.
void LogicActor::processAttack() {
    if (currentFrame() < state_end_frame) return;
    _actor_state = Const::ActorState_Normal;
    cur_state_handle = nullptr;
}

// Death: the dead lie for a while, or turn to stone, then they disappear and leave the field.

// The end of a buff may give a command, so the buffs go first.
void LogicActor::stopForDeath() {
    _buff_manager.reset(*this);
    stop();
    cancelState();
    cancelCommand();
    _nav_simulator->unregisterAgent(*this);
}

void LogicActor::startDead(LogicActor& attacker) {
    stopForDeath();
    setState(Const::ActorState_Dead, currentFrame() + _match_card->getDeadAnimationFrame(), &LogicActor::processDead);
    ++_revision;
    if (!selectDeadEvent(attacker)) raise(LogicEventConst::Actor::start_dead);
}

bool LogicActor::selectDeadEvent(const LogicActor& attacker) {
    if (attacker.getRefId() != Const::ActorID_Coop_Medusa) return false;
    _event_bridge->invoke(LogicEventConst::Actor::start_petrificacation, LogicEventDead::create(attacker));
    setState(Const::ActorState_Dead, currentFrame() + 10, &LogicActor::processPetrificacation);
    return true;
}

void LogicActor::processPetrificacation() {
    if (currentFrame() >= state_end_frame) startDisappear_Petrificacation(2.0f);
}

void LogicActor::startDisappear_Petrificacation(float time) {
    setStateHandle(timer().futureFrame(time), &LogicActor::processDisappear);
    ++_revision;
    raise(LogicEventConst::Actor::start_disappear_petrificacation);
}

void LogicActor::processDead() {
    if (currentFrame() >= state_end_frame) startDisappear();
    ++_revision;
}

void LogicActor::startDisappear() {
    setStateHandle(timer().futureFrame(1.2f), &LogicActor::processDisappear);
    ++_revision;
    raise(LogicEventConst::Actor::start_disappear);
}

void LogicActor::processDisappear() {
    if (currentFrame() < state_end_frame) return;
    cancelState();
    _field->despawnActor(*this);
}

}  // namespace tarnhold
