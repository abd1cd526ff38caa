/*
 * Declares the state that keeps the start packet it is entered with and, by its declared steps,
 * fills the create info of a simulated room. Where the finished room goes is left to a virtual
 * hook.
 */
#pragma once

#include "match/client/states/MatchClientStateBehaviourBase.h"

namespace tarnhold {

class JsonObject;

// Builds the simulated room from a start message and the create parameters.
class State_CreateLogicMatchRoom : public FlowState<StateType::create_logic_match_room> {
public:
    // update() gets no event, so the packet has to be kept here on entry.
    void onEnter(State, Event event) override { _match_start_ack = LogicEvent::getValue<Packet>(event); }
    void update() override;

protected:
    // A derived state overrides this to send the new room elsewhere, as the watch flow does to
    // wind it up first.
    virtual void changeToNextState(Shared<LogicMatchRoom> logic_match_room);

private:
    Shared<LogicMatchRoomCreateInfo> buildCreateInfo();
    JsonObject recordedModeSetup() const;
    void setupMode(LogicMatchRoomCreateInfo& info, const JsonObject& recorded) const;
    void setupPlayEventMaker(LogicMatchRoomCreateInfo& info) const;
    void setupRecording(LogicMatchRoomCreateInfo& info) const;
    void setupFieldInfo(LogicMatchRoomCreateInfo& info) const;
    int getValidSyncWorkerType(int match_type) const;
    bool isSinglePlay() const;
    bool setupBothSight(int match_type);

    Packet _match_start_ack;
};

}  // namespace tarnhold
