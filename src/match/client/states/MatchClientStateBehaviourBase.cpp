/*
 * Supplies the states of the match flow with shared steps for talking to the battle server and for
 * running the room and its field. Answers reach a state through await or awaitSuccess, whose
 * handlers are wrapped in whileCurrent, while the handlers for a lost link and for confirmed
 * frames are set bare and carry on across state changes. Once the match has ended the room is no
 * longer stepped, but the field still is. An intro silences the loss of the link and checks the
 * connection itself when it is over.
 */
#include "match/client/states/MatchClientStateBehaviourBase.h"

#include "core/constants/NetConst.h"
#include "engine/loop/Clocks.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "match/visuals/field/MatchClientField.h"
#include "net/wire/SyncMessages.h"
#include "net/wire/TcpMessageFactory.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

LogicMatchRoomSyncWorker& MatchClientStateBehaviourBase::syncWorker() const {
    return room().getSyncWorker();
}

MatchScreens::Done MatchClientStateBehaviourBase::thenChangeTo(int type) const {
    return whileCurrent([this, type] { changeState(type); });
}

// ---- the battle server

Shared<TcpMapPacket> MatchClientStateBehaviourBase::packet(int msg_id, Values values) {
    const auto made = TcpMessageFactory::Pop<TcpMapPacket>(msg_id);
    for (const auto& [key, value] : values) made->put(key, value);
    return made;
}

void MatchClientStateBehaviourBase::await(int msg_id, std::function<void(const Packet&)> handler) const {
    // The message id must be one that arrives as a TcpMapPacket. For another type the pointer cast
    // gives null, and awaitSuccess dereferences the packet at once.
    link().setHandler(msg_id, whileCurrent([handler](const Shared<TcpMessage>& message) {
                          handler(std::dynamic_pointer_cast<TcpMapPacket>(message));
                      }));
}

void MatchClientStateBehaviourBase::awaitSuccess(int msg_id, std::function<void(const Packet&)> handler) const {
    await(msg_id, [this, handler](const Packet& answer) {
        // The server's result travels on as the error code of the error state, so the handler sees
        // successful answers only.
        if (answer->getResult() != NetConst::Result_OK) return fail(answer->getResult());
        handler(answer);
    });
}

// The handlers below outlast their state, until a later one replaces them.

void MatchClientStateBehaviourBase::failOnDisconnect() const {
    link().setDisconnectedHandler([this] { fail(NetConst::ErrorCode::TCP_DISCONNECTED); });
}

void MatchClientStateBehaviourBase::reconnectOnDisconnect() const {
    link().setDisconnectedHandler([this] { changeState(StateType::reconnectToBattleServer); });
}

void MatchClientStateBehaviourBase::ignoreDisconnect() const {
    // A client may have no link, as with a replay, and link() dereferences the pointer, so the
    // test comes first.
    if (getClient().getTcpClient()) link().setDisconnectedHandler(nullptr);
}

void MatchClientStateBehaviourBase::takeConfirmedFrames() const {
    // Without whileCurrent, frames confirmed during a change, as from ready_match to the battle,
    // still reach the worker.
    link().setHandler(TcpMessageID::SyncAck, [this](const Shared<TcpMessage>& message) {
        syncWorker().dispatchSyncAck(dynamic_cast<const SyncAck&>(*message));
    });
}

void MatchClientStateBehaviourBase::sendSummaries() const {
    const auto summaries = makeShared<SummeryData>();
    summaries->member_id = getClient().getPlayerMemberID();
    summaries->frame = room().getFrame();
    // The index serves as the member id. Members without a summary are left out, and the message
    // goes out even if nobody is in it.
    for (int id = 0; id < std::ssize(room().getBrains()); ++id)
        if (const auto summary = room().GetMatchLog_Summery(id)) summary->flushDiffData(id, summaries->members);
    link().sendMsg(summaries);
}

// ---- the battle

void MatchClientStateBehaviourBase::stepBattle() const {
    // The step that ends the match is still followed by its field step.
    if (!hasEnded()) room().doStep();
    stepField();
}

// Whatever the visuals do wrong, the flow sees the step through.
void MatchClientStateBehaviourBase::stepField() const {
    guarded("step of the field", [this] { getClient().getField()->updateFixed(); });
}

void MatchClientStateBehaviourBase::updateBattle() const {
    room().updateRealtime();
    guarded("frame of the field", [this] { getClient().getField()->update(); });
}

bool MatchClientStateBehaviourBase::hasEnded() const {
    return room().getMatchStatus() == LogicMatchConst::RoomStatus::end;
}

void MatchClientStateBehaviourBase::rescaleTime(int least_gap) const {
    // With a least gap of 2, a gap of 1 gives 1, 2 gives 2 / 2.5 + 1 = 1.8, 5 gives 3, and 8 would
    // give 4.2 but is capped at 4.
    const int gap = syncWorker().getReservedFrame() - syncWorker().getFrame();
    setCatchUpScale(gap < least_gap ? 1 : std::min(static_cast<float>(gap) / 2.5f + 1, 4.0f));
}

void MatchClientStateBehaviourBase::setCatchUpScale(float scale) {
    TimeScaleControl::setScale(0, scale);
}

void MatchClientStateBehaviourBase::playIntro(MatchScreens::Done done) const {
    UISingletonFactory::forEachBattle([this](UISingletonBase& screen) { screen.PrepareBattle(&getClient()); });
    matchScreens().Show_NewMatchClient(&getClient(), std::move(done));
}

MatchScreens::Done IntroState::thenBegin(int type) const {
    ignoreDisconnect();
    return whileCurrent([this, type] {
        // A loss during the intro went unreported, so isConnected() has to be asked here. The
        // handler is set first, so that a later loss is noticed too.
        reconnectOnDisconnect();  // it may still be lost before the next state begins
        changeState(link().isConnected() ? type : StateType::reconnectToBattleServer);
    });
}

void IntroState::updateFixed() {
    getClient().getField()->updateFixed();
}

void IntroState::update() {
    getClient().getField()->update();
}

}  // namespace tarnhold
