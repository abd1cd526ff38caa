// Back into a match whose link was lost.

#include <algorithm>

#include "core/constants/NetConst.h"
#include "engine/loop/Clocks.h"
#include "match/client/input/MatchClient_PlayEventMaker.h"
#include "match/client/states/MatchClientStateBehaviourBase.h"
#include "match/client/states/States.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/LogicMatchRoomSyncWorker.h"
#include "match/sim/log/MatchLog_Summery.h"
#include "net/api/HttpClient.h"
#include "net/wire/SyncMessages.h"
#include "refdata/store/RefDataManager.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold {
namespace {

// A refused try is followed by the next one after a while only: a network that is gone refuses them all at once, and a
// server may take every link and close it without an answer.
class State_ReconnectToBattleServer : public FlowState<StateType::reconnectToBattleServer> {
    static constexpr int most_tries = 11;
    static constexpr double longest_try = 10, shortest_try = 3;  // real seconds: the match may stand still for its tips

    void onEnter(State previous, Event) override {
        link().setConnectedHandler([this](bool connected) { onConnected(connected); });
        link().setDisconnectedHandler([this] { endTry(); });
        retry_count = 0;
        is_refused = previous && previous->getType() == StateType::reconnectToMatch;
        if (!is_refused) tryToConnect();
    }

    void update() override {
        if (engine::realNow() - try_time >= (is_refused ? shortest_try : longest_try)) tryToConnect();
    }

    void tryToConnect() {
        if (retry_count >= most_tries) {
            matchScreens().Hide(MatchScreens::Screen::UIBattleNetError);
            return fail(NetConst::ErrorCode::MATCH_RECONNECT_MAX_TRY_COUNT);
        }
        is_refused = false;
        try_time = engine::realNow();
        link().connectToServer(std::string(link().getHost()), link().getPort());
        matchScreens().Show_Reconnecting(++retry_count);
    }

    void onConnected(bool connected) { connected ? changeState(StateType::reconnectToMatch) : endTry(); }

    void endTry() {
        is_refused = true;
        changeState(getType());  // a connection that closed as soon as it stood leads nowhere
    }

    int retry_count = 0;
    double try_time = 0;  // when the present one began
    bool is_refused = false;
};

class State_ReconnectToMatch : public FlowState<StateType::reconnectToMatch> {
    void onEnter(State, Event) override {
        // The program was started anew, and its first link is gone already.
        if (!link().isConnected()) return thenChangeTo(StateType::reconnectToBattleServer)();
        reconnectOnDisconnect();
        takeConfirmedFrames();  // the next ones may come right behind the answer
        await(TcpMessageID::ReconnectAck, [this](const Packet& ack) { onReconnectack(ack); });
        sendReconnectReq();
    }

    void sendReconnectReq() const {
        send(TcpMessageID::ReconnectReq, {{"client_id", createParam().get(Param::client_id)},
                                          {"session_id", HttpClient::instance()->session_id()},
                                          {"refdata_revision", RefDataManager::getCSRevision()},
                                          {"match_id", room().getMatchID()},
                                          {"member_id", getClient().getPlayerMemberID()},
                                          {"frame", room().getFrame()}});
    }

    // The worker takes the answer at once: newer frames may come right behind it.
    void onReconnectack(const Packet& ack) const {
        matchScreens().Hide(MatchScreens::Screen::UIBattleNetError);
        if (const int result = ack->getResult(); result != NetConst::Result_OK) {
            using namespace NetConst::ErrorCode;
            ignoreDisconnect();
            return fail(result == CLIENT_SESSION_INVALID ? CLIENT_SESSION_INVALID : MATCH_RECONNECT_FAIL);
        }
        syncWorker().onReconnectAck(*ack);
        for (int id = 0; id < std::ssize(room().getBrains()); ++id)
            if (const auto summary = room().GetMatchLog_Summery(id)) summary->renewDiffData();
        changeState(StateType::windup_reconnect);
    }
};

// Runs through the frames that were played meanwhile.
class State_WindupReconnect : public FlowState<StateType::windup_reconnect> {
    static constexpr float windup_scale = 4;
    static constexpr int most_seen = 100, unseen_a_step = 20, first_frame = 1;

    void onEnter(State, Event) override {
        reconnectOnDisconnect();
        takeConfirmedFrames();
        link().removeHandler(TcpMessageID::MatchStatus);
        if (room().getMatchStatus() == LogicMatchConst::RoomStatus::create) startAnew();
        if (syncWorker().getWindUpReconnectRemainFrame() > 0) matchScreens().Show(MatchScreens::Screen::UIWaitSync);
        _notice.setIn(windup_scale * room().getConfig_NoResponseThreshold().toFloat());
    }

    // The program was ended in the match. The search screen is up until the intro.
    void startAnew() const {
        setMatchStepText("BATTLE_WAIT_SYNC");
        getClient().start();
        getClient().getPlayEventMaker()->stop();
    }

    void updateFixed() override {
        for (int i = 0; i < unseen_a_step && framesBehind() > most_seen && !hasEnded(); ++i) room().doStep();
        stepBattle();
        // Nobody confirms frames behind the end.
        if (hasEnded()) syncWorker().resetWindUpReconnectRemainFrame();
        if (syncWorker().getWindUpReconnectRemainFrame() > 0) return setCatchUpScale(windup_scale);
        setCatchUpScale(1);
        thenChangeTo(createParam().get(Param::run_battle_state_type))();  // unless the link has just been lost again
    }

    void update() override {
        updateBattle();
        if (!_notice.isDue()) return;
        _notice.stop();
        if (room().getFrame() > first_frame) return;
        // Nobody has played yet: another player's device may sleep.
        matchScreens().Hide(MatchScreens::Screen::UIWaitSync);
        setMatchStepText("BATTLE_NET_ERROR_WAIT_READY_ACK");
        matchScreens().Show_WaitReady();
    }

    // A match that is played on the device has nothing reserved ahead.
    int framesBehind() const {
        return std::max(syncWorker().getReservedFrame() - syncWorker().getFrame(),
                        syncWorker().getWindUpReconnectRemainFrame());
    }

    void onExit(State) override {
        setCatchUpScale(1);
        matchScreens().Hide(MatchScreens::Screen::UIWaitSync);
        matchScreens().Hide(MatchScreens::Screen::UIBattleNetError);
        if (const auto& maker = getClient().getPlayEventMaker()) maker->restart();
    }

    ScreenTimer _notice;
};

}  // namespace

void createReconnectStates(MatchClientFSM& fsm) {
    fsm.createStates<State_ReconnectToBattleServer, State_ReconnectToMatch, State_WindupReconnect>();
}

}  // namespace tarnhold
