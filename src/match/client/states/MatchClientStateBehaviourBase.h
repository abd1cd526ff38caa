#pragma once

#include "match/client/MatchClient.h"
#include "match/client/MatchScreens.h"
#include "match/client/flow/MatchClientFSM.h"
#include "match/client/flow/MatchTcpClient.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"

namespace tarnhold {

namespace Param = MatchClientConst::Param;

// One state of the match flow, and what many of them do alike.
class MatchClientStateBehaviourBase : public HWModule::FSM::StateBehaviour<LogicEvent> {
public:
    using State = Ptr<StateBehaviour>;
    using Event = Shared<LogicEvent>;
    using Packet = Shared<TcpMapPacket>;

    void init(MatchClient& match_client) { _match_client = &match_client; }
    MatchClient& getClient() const { return *_match_client; }
    // Called on every state, current or not.
    virtual void onClientDeleted() {}

protected:
    using Values = std::initializer_list<std::pair<std::string_view, Value>>;

    MatchParams& createParam() const { return getClient().getCreateParam(); }
    LogicMatchRoom& room() const { return *getClient().getLogicMatchRoom(); }
    LogicMatchRoomSyncWorker& syncWorker() const;
    MatchTcpClient& link() const { return *getClient().getTcpClient(); }

    // ---- leading on
    void changeState(int type) const { getClient().getFSM().changeState(type); }
    template <class T>
    void changeState(int type, T value) const {
        getClient().getFSM().changeStateWith(type, std::move(value));
    }
    void fail(int error_code) const { changeState(StateType::error, error_code); }
    template <class F>
    auto whileCurrent(F callback) const {
        return getClient().getFSM().whileCurrent(std::move(callback));
    }
    // A completion that changes to a state.
    MatchScreens::Done thenChangeTo(int type) const;

    // ---- the battle server
    void send(int msg_id, Values values) const { link().sendMsg(packet(msg_id, values)); }
    static Packet packet(int msg_id, Values values);
    void await(int msg_id, std::function<void(const Packet&)> handler) const;
    // The same for a message with a result: any but 1 is an error of the flow.
    void awaitSuccess(int msg_id, std::function<void(const Packet&)> handler) const;
    void failOnDisconnect() const;
    void reconnectOnDisconnect() const;
    void ignoreDisconnect() const;
    void takeConfirmedFrames() const;
    void sendSummaries() const;  // what is new in the statistics, for the match's log

    // ---- the battle
    void stepBattle() const;
    void stepField() const;
    void updateBattle() const;
    bool hasEnded() const;
    // Time runs faster, up to four times, while the room is so many frames or more behind what is confirmed.
    void rescaleTime(int least_gap) const;
    static void setCatchUpScale(float scale);
    // Prepares the battle screens and plays the intro, where no search screen does it.
    void playIntro(MatchScreens::Done done) const;

    // ---- the search screen
    static void setMatchWaitingEstimatedTime(int seconds) { matchScreens().setMatchWaitingEstimatedTime(seconds); }
    static void setMatchStepText(std::string_view key) { matchScreens().setMatchStepText(key); }
    static void setMatchCancelable(bool flag) { matchScreens().setMatchCancelable(flag); }

private:
    Ptr<MatchClient> _match_client;
};

// The state of that StateType.
template <int type, class Base = MatchClientStateBehaviourBase>
class FlowState : public Base {
public:
    int getType() const override { return type; }
};

// While an intro plays the field is alive, and the room stands still.
class IntroState : public MatchClientStateBehaviourBase {
public:
    void updateFixed() override;
    void update() override;

protected:
    // For the intro of a match over a link: one that is lost meanwhile is mended behind it.
    MatchScreens::Done thenBegin(int type) const;
};

}  // namespace tarnhold
