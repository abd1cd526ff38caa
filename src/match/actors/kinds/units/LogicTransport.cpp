/*
 * Sends the actor to the field's zero point once it is deployed outside a castle with hit points
 * left, and lets it disappear when less than one unit remains.
 */
#include "match/actors/kinds/units/LogicTransport.h"

namespace tarnhold {

void LogicTransport::onDeployEnd() {
    if (!isInCastle() && _hp > IntFloat::zero) startCommand_Move();
}

void LogicTransport::startCommand_Move() {
    LogicActorCommand command(Const::CommandType::Move);
    command.setTargetPosition(Vector2::zero);
    setCommand(std::move(command), &LogicTransport::UpdateCommand_Move);
    setDestination(Vector2::zero);
}

void LogicTransport::UpdateCommand_Move() {
    if (isDead() || (_destination_pos - getCurrentPos()).magnitude() >= IntFloat::one) return;
    cancelCommand();
    startDisappear();
}

void LogicTransport::startDisappear() {
    // Set before the base method runs; a dead actor keeps its state.
    if (!isDead()) _actor_state = Const::ActorState_Disappear;
    LogicCharacter::startDisappear();
}

}  // namespace tarnhold
