#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/codec/Value.h"
#include "engine/objects/Component.h"
#include "engine/objects/HandlerList.h"
#include "net/tcp/TcpSocket.h"

namespace tarnhold {

// The lobby's link to matchmaking and room servers. Any number of listeners hear of each kind of message; a
// server that falls silent counts as gone.
class TcpClient : public engine::Component {
public:
    using TcpMessageHandler = Handler<const Shared<TcpMessage>&>;
    using TcpDisconnectHandler = Handler<>;
    using CompleteHandler = std::function<void(int result)>;

    // Makes the instance, once.
    static void InitSingleton();
    static engine::Ref<TcpClient> instance() { return _instance; }

    void AddHandler(int msg_id, TcpMessageHandler handler) { handler_map[msg_id].add(std::move(handler)); }
    void RemoveHandler(int msg_id, const TcpMessageHandler& handler);
    void AddDisconnectHandler(TcpDisconnectHandler handler) { _disconnect_handler.add(std::move(handler)); }
    void RemoveDisconnectHandler(const TcpDisconnectHandler& handler);

    // Tells its result once: 1, or an error code. A refused connection is also told as a disconnect.
    void ConnectToServer(const std::string& host, int port, int client_id, int session_id, CompleteHandler complete);
    // Nobody hears of it.
    void Disconnect();
    // Takes over a connection that stands already.
    void ReassignSocket(Shared<TcpSocket> connected);
    // From now on, a shorter silence is enough.
    void setShortTimeout();

    bool is_connected() const { return socket && socket->connected(); }
    int config_ping_max() const { return _config_ping_max; }  // milliseconds
    double config_net_timeout() const { return _config_net_timeout; }

    // What is sent without a connection is lost.
    void LoginReq(int match_type, int client_code_version, int refdata_revision);
    void EnterRoomReq(std::int64_t match_id, int hero, int map_id, int bot_hero, int bot_id, int bot_difficulty);
    void WaitingRoomEnter(std::int64_t room_id, int client_code_version, int refdata_revision);
    void WaitingRoomLeave(std::int64_t room_id);
    void WaitingRoomChangeHero(std::int64_t room_id, int hero_ref_id);
    void WaitingRoomChangeStatus(std::int64_t room_id, int status);
    void WaitingRoomStartMatch(std::int64_t room_id);
    void WaitingRoomRematch(int match_type, std::string_view rematch_code, std::int64_t rematch_end_time_tick,
                            int client_code_version, int refdata_revision);
    void HeartBeatReq();

    using Message = Shared<TcpMessage>;
    void SendMsg(const Message& message);
    void SendMsg(const std::vector<Message>& messages);
    void SyncReq(const Message& req) { SendMsg(req); }
    void SyncReq(const std::vector<Message>& requests) { SendMsg(requests); }
    void SyncReqSinglePlay(const Message& req) { SendMsg(req); }
    void SummeryDataReq(const Message& req) { SendMsg(req); }
    void MatchEndReq(const Message& req) { SendMsg(req); }
    void ReconnectReq(const Message& req) { SendMsg(req); }
    void MatchReady(const Message& req) { SendMsg(req); }

    void onCreated() override;
    void onFixedStep() override { pumpMessage(); }
    void onFrame() override;
    void onDestroyed() override { Disconnect(); }

private:
    using Values = std::initializer_list<std::pair<std::string_view, Value>>;
    void request(int msg_id, Values values, bool with_latencies = false);

    void OnConnected(const Shared<TcpSocket>& from, bool result);
    void OnDisconnected(const Shared<TcpSocket>& from);
    void pumpMessage();
    void dispatchMessages();
    void sendHeartBeat();

    static inline engine::Ref<TcpClient> _instance;

    Shared<TcpSocket> socket;
    int client_id = 0;
    int session_id = 0;
    std::unordered_map<int, engine::HandlerList<const Shared<TcpMessage>&>> handler_map;
    engine::HandlerList<> _disconnect_handler;
    CompleteHandler connect_to_server_complete_handle;
    bool _is_connecting = false;
    double remain_heart_beat_time = 0;  // game seconds; 0: no heartbeats
    double _last_active_time = 0;       // real time of the last message; 0: silence is no matter yet
    double _config_net_timeout = 30;
    double _config_net_timeout_short = 15;
    int _config_ping_max = 1000;
    int _latency_type = 0;  // 1 on a carrier's network
};

}  // namespace tarnhold
