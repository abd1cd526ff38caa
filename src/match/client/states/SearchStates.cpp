// From the player's tap to the battle server's start message.

#include "core/constants/GameConst.h"
#include "core/constants/NetConst.h"
#include "engine/loop/Clocks.h"
#include "engine/network/Ping.h"
#include "match/client/lobby_link/MatchStarter.h"
#include "match/client/states/MatchClientStateBehaviourBase.h"
#include "match/client/states/States.h"
#include "net/api/HttpClient.h"
#include "net/tcp/RegionLatencyChecker.h"

namespace tarnhold {

// Reads the address of a battle server out of an answer; the room states use it as well. It does
// not test whether the answer failed, so callers do that first. The match id stays a 64-bit
// number, while the server id and the port are narrowed to int.
MatchParams connectParamOf(const MsgPackMessage& answer) {
    MatchParams param;
    param.put(Param::server_id, static_cast<int>(answer.getLong("server_id")));
    param.put(Param::server_addr, answer.get("server_addr").get<std::string>(""));
    param.put(Param::server_port, static_cast<int>(answer.getLong("server_port")));
    param.put(Param::match_id, answer.getLong("match_id"));
    return param;
}

namespace {

// Text keys in the order in which a search passes them. A player who comes with a known match id
// skips steps 2 and 3 and sees step 4 from the connection on.
constexpr std::string_view step_requesting = "BATTLE_LOADING_SEARCHING_STEP_1",
                           step_connecting = "BATTLE_LOADING_SEARCHING_STEP_2",
                           step_waiting = "BATTLE_LOADING_SEARCHING_STEP_3",
                           step_found = "BATTLE_LOADING_SEARCHING_STEP_4",
                           step_starting = "BATTLE_LOADING_SEARCHING_STEP_5";

class State_OpenSearchUI : public FlowState<StateType::open_search_ui> {
    void onEnter(State, Event) override {
        matchScreens().StartOpenAnimation_NewMatchClient(&getClient(), whileCurrent([this] {
            // A match id of 0 stands for no match, here and in State_ConnectToBattleServer.
            if (createParam().get(Param::match_id) == 0) return changeState(StateType::request_match);
            // The creation parameters serve as the event, so they must hold the server's address
            // and port next to the match id.
            changeState(StateType::connect_to_battle_server, createParam());  // back into a match that was left
        }));
    }
};

class State_RequestMatch : public FlowState<StateType::request_match> {
    static constexpr int max_try_count = 3;

    void onEnter(State, Event) override {
        // Counts the tries of one stay in this state, so it starts anew with each entry.
        try_count = 0;
        setMatchStepText(step_requesting);
        request();
    }

    // Sends one request and counts it before the answer can come. onAnswer calls it again for a
    // further try.
    void request() {
        ++try_count;
        // May be null for a match that needs no further parameters; an empty message is sent in
        // its place.
        const auto dynm_params = createParam().get(Param::request_match_dyn_param);
        const auto in_time = whileCurrent([this](const MsgPackMessage& answer) { onAnswer(answer); });
        HttpClient::RequestMatch(createParam().get(Param::match_type),
                                 dynm_params ? dynm_params : makeShared<MsgPackMessage>(),
                                 createParam().get(Param::client_code_version),
                                 [this, in_time, client = engine::Ref(&getClient())](const MsgPackMessage& answer) {
                                     // The tutorial has no lobby to go back to.
                                     if (client && !isActive() && isTutorial()) return fail(answer.error_code());
                                     // Other answers go through the guarded callback, which
                                     // belongs to the present stay in the state.
                                     in_time(answer);
                                 });
    }

    void onAnswer(const MsgPackMessage& answer) {
        // Only the tutorial tries again, and at once. The first request makes the count 1,
        // failures at 1 and 2 lead to another, and a failure at 3 falls through to the error:
        // three requests in all.
        if (answer.failed() && isTutorial() && try_count < max_try_count) return request();
        if (answer.failed()) return fail(answer.error_code());

        MatchParams param = connectParamOf(answer);
        param.put(Param::estimate_time, static_cast<int>(answer.getLong("estimate_time")));
        // Stored besides being sent on in the event: the later states that build the match read
        // the id from the creation parameters.
        createParam().put(Param::match_id, param.get(Param::match_id));
        setMatchWaitingEstimatedTime(param.get(Param::estimate_time));
        changeState(StateType::connect_to_battle_server, std::move(param));
    }

    bool isTutorial() const { return createParam().get(Param::match_type) == GameConst::MatchType::tutorial; }

    int try_count = 0;
};

// With the id of a match the player goes straight to its room; without one they log in for the search.
class State_ConnectToBattleServer : public FlowState<StateType::connect_to_battle_server> {
    // Needs MatchParams as its event. They come from the search answer, a room's answer, a
    // MatchedNotify that names another server, or the creation parameters of a match that was
    // left.
    void onEnter(State, Event event) override {
        // A player sent on from one server to another still has the first link; it is closed
        // before its client is replaced.
        if (getClient().getTcpClient()) link().disconnect();
        const MatchParams& param = LogicEvent::getValue<MatchParams>(event);
        const bool has_match = param.get(Param::match_id) != 0;
        setMatchStepText(has_match ? step_found : step_connecting);

        // Takes a copy of the parameters, because the connection is answered after onEnter has
        // returned and the event may be gone by then.
        const auto on_connected = whileCurrent([this, param, has_match](bool connected) {
            if (!connected) return fail(NetConst::ErrorCode::TCP_CONNECT_FAIL);
            changeState(has_match ? StateType::enter_room : StateType::login, param);
        });
        getClient().setTcpClient(MatchTcpClient::create(on_connected, nullptr));
        failOnDisconnect();
        // Whatever state the match is in by then.
        link().setHandler(TcpMessageID::MatchCancelled, [this](const Shared<TcpMessage>& notice) {
            ignoreDisconnect();  // the server closes right behind it
            // The reference cast throws std::bad_cast if the notice is no TcpMapPacket. The reason
            // it carries is turned into the error code that the player is shown.
            fail(MatchStarter::errorOfCancel(dynamic_cast<const TcpMapPacket&>(*notice).get<int>("end_reason")));
        });
        // Comes last, when the handlers for a lost link and for a cancelled match are in place, so
        // that neither can be missed.
        link().connectToServer(param.get(Param::server_addr), param.get(Param::server_port));
    }
};

class State_Login : public FlowState<StateType::login> {
    void onEnter(State, Event) override {
        failOnDisconnect();
        // Set before the request is sent, so that the answer finds its handler.
        awaitSuccess(TcpMessageID::LoginAck, [this](const Packet&) { changeState(StateType::wait_match); });

        const MatchParams& param = createParam();
        const Packet request =
            packet(TcpMessageID::LoginReq, {{"client_id", param.get(Param::client_id)},
                                            {"session_id", param.get(Param::session_id)},
                                            {"match_type", param.get(Param::match_type)},
                                            {"client_code_version", param.get(Param::client_code_version)},
                                            {"refdata_revision", param.get(Param::refdata_revision)}});
        // Adds the measured latencies to the packet before it leaves, with 1 for a carrier network
        // and 0 for whatever else is reported.
        RegionLatencyChecker::putLatencies(*request, engine::reachability() == engine::Reachability::carrier ? 1 : 0);
        link().sendMsg(request);
    }
};

class State_WaitMatch : public FlowState<StateType::wait_match> {
    void onEnter(State, Event) override {
        setMatchStepText(step_waiting);
        // The player may cancel while nothing is found; onMatchedNotify takes this back as soon as
        // there is a match.
        setMatchCancelable(true);
        failOnDisconnect();
        await(TcpMessageID::MatchedNotify, [this](const Packet& notice) { onMatchedNotify(*notice); });
        _wait_start_time = engine::realNow();
    }

    // The notice names the server that holds the match, which need not be the one the player
    // waited on.
    void onMatchedNotify(const TcpMapPacket& notice) {
        setMatchStepText(step_found);
        setMatchCancelable(false);

        MatchParams param;
        param.put(Param::match_id, notice.get<std::int64_t>("match_id"));
        param.put(Param::server_addr, notice.get<std::string>("server_addr"));
        param.put(Param::server_port, notice.get<int>("port"));
        createParam().put(Param::match_id, param.get(Param::match_id));
        // Host and port must both agree. With a link to port 7000, a notice for port 7001 on the
        // same host means another server and a new connection.
        const bool is_here =
            param.get(Param::server_addr) == link().getHost() && param.get(Param::server_port) == link().getPort();
        // Must come before the change of state: the next state closes this link itself, and that
        // must not count as a failure.
        if (!is_here) ignoreDisconnect();  // this server has said all that it had to
        changeState(is_here ? StateType::enter_room : StateType::connect_to_battle_server, std::move(param));
    }

    void onExit(State) override {
        // Taken on every way out, not only when a match is found. Seconds become whole
        // milliseconds: a wait of 12.5 gives 12500.
        createParam().put(Param::wait_match_time, toInt32((engine::realNow() - _wait_start_time) * 1000));
    }

    double _wait_start_time = 0;
};

class State_EnterRoom : public FlowState<StateType::enter_room> {
    void onEnter(State, Event event) override {
        setMatchStepText(step_found);
        failOnDisconnect();
        awaitSuccess(TcpMessageID::EnterRoomAck, [this](const Packet&) { changeState(StateType::wait_match_start); });

        const MatchParams& param = createParam();
        // The match id comes from the event, the rest from the creation parameters, which
        // whenJoined has filled with the server's map for a player who joins a room.
        send(TcpMessageID::EnterRoomReq, {{"match_id", LogicEvent::getValue<MatchParams>(event).get(Param::match_id)},
                                          {"client_id", param.get(Param::client_id)},
                                          {"map_id", param.get(Param::map_id)},
                                          {"hero_ref_id", param.get(Param::hero_ref_id)},
                                          {"bot_hero_ref_id", param.get(Param::bot_hero_ref_id)},
                                          {"bot_id", param.get(Param::bot_id)},
                                          {"bot_difficulty", param.get(Param::bot_difficulty)}});
    }
};

class State_WaitMatchStart : public FlowState<StateType::wait_match_start> {
    void onEnter(State, Event) override {
        setMatchStepText(step_found);
        failOnDisconnect();
        awaitSuccess(TcpMessageID::MatchStart, [this](const Packet& match_start) {
            ignoreDisconnect();  // the match begins all the same, and its intro leads back into it
            setMatchStepText(step_starting);
            // The start message goes on as the event, since the logic room is later built from it.
            changeState(StateType::prepare_ai_config, match_start);
        });
    }
};

// The servers learn of it by the end of the link.
class State_CancelMatch : public FlowState<StateType::cancel_match> {
    // The client lives on until the next frame, so the screen can still be changed from here.
    void onEnter(State, Event) override {
        getClient().deleteAtNextFrame();
        matchScreens().ReturnToCastle();
    }
};

}  // namespace

void createSearchStates(MatchClientFSM& fsm) {
    fsm.createStates<State_OpenSearchUI, State_RequestMatch, State_ConnectToBattleServer, State_Login, State_WaitMatch,
                     State_EnterRoom, State_WaitMatchStart, State_CancelMatch>();
}

}  // namespace tarnhold
