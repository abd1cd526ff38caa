/*
 * The battle connection is kept here: one socket at a time, whose messages are handed to handlers
 * by id once a frame. ConnectToServer ends the former connection and reports through its complete
 * handler; later losses, by a close or by long silence, go to the disconnect handlers. Handlers
 * may disconnect or connect anew while they run, so the code compares the socket it began with
 * against the current one before it goes on. Requests are packed as key and value pairs and
 * dropped when there is no connection.
 */
#include "net/tcp/TcpClient.h"

#include "core/base/ObjectCache.h"
#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/text/Format.h"
#include "engine/loop/Clocks.h"
#include "engine/network/Ping.h"
#include "engine/objects/Node.h"
#include "net/config/CustomEventReporter.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {
constexpr double _config_net_ping_interval = 2;  // seconds between heartbeats
}

void TcpClient::InitSingleton() {
    if (_instance) return;
    _instance = engine::Node::make("TcpClient")->add<TcpClient>();
    _instance->node()->survives_scenes = true;
}

void TcpClient::onCreated() {
    TcpMessageFactory::Init();
    // Pings from the server are answered from here, so the connection needs no other handler for
    // them.
    AddHandler(TcpMessageID::PingReq,
               {this, 0, [this](const Shared<TcpMessage>& message) { SendMsg(PingAck::answerTo(*message)); }});
}

void TcpClient::RemoveHandler(int msg_id, const TcpMessageHandler& handler) {
    const auto found = handler_map.find(msg_id);
    if (found != handler_map.end()) found->second.remove(handler.owner, handler.id);
}
void TcpClient::RemoveDisconnectHandler(const TcpDisconnectHandler& handler) {
    _disconnect_handler.remove(handler.owner, handler.id);
}

// ---- connection

void TcpClient::ConnectToServer(const std::string& host, int port, int client, int session, CompleteHandler complete) {
    // The former socket is let go first, so its late events can't reach the new connection.
    Disconnect();
    client_id = client;
    session_id = session;
    connect_to_server_complete_handle = std::move(complete);
    _config_net_timeout_short = RefMatchConfig::GetValue(Const::MatchConfig_Net_Timeout2);
    // The long limit holds for each new connection until setShortTimeout replaces it by the
    // configured one.
    _config_net_timeout = 30;
    const int ping_max = RefMatchConfig::GetValueInt(Const::MatchConfig_Net_PingMax);
    // A configured 0 counts as not set.
    _config_ping_max = ping_max == 0 ? 800 : ping_max;
    _last_active_time = 0;
    _is_connecting = true;
    // The network type is fixed when connecting and picks which of the two latency records a later
    // request carries.
    _latency_type = engine::reachability() == engine::Reachability::carrier ? 1 : 0;
    socket = TcpSocket::create();
    socket->ConnectToServer(
        host, port, [this](const Shared<TcpSocket>& from, bool result) { OnConnected(from, result); },
        [this](const Shared<TcpSocket>& from) { OnDisconnected(from); });
}

void TcpClient::Disconnect() {
    _is_connecting = false;
    if (!socket) return;
    // The member is emptied before the shutdown, so whatever runs during it already sees this
    // client without a connection.
    const Shared<TcpSocket> left = std::exchange(socket, {});
    left->connect_handler = nullptr;
    left->close_handler = nullptr;
    left->Shutdown();
}

void TcpClient::ReassignSocket(Shared<TcpSocket> connected) {
    // Handing over the socket already in use must not shut it down, so only a different one causes
    // a disconnect.
    if (connected != socket) Disconnect();
    socket = std::move(connected);
    socket->close_handler = [this](const Shared<TcpSocket>& from) { OnDisconnected(from); };
    remain_heart_beat_time = _config_net_ping_interval;
    // Silence is counted from now on, whereas after OnConnected it is counted only from the first
    // message.
    _last_active_time = engine::realNow();
}

void TcpClient::setShortTimeout() {
    _config_net_timeout = _config_net_timeout_short;
    // The count starts afresh; otherwise a silence within the long limit could exceed the short
    // one at once.
    _last_active_time = engine::realNow();
}

void TcpClient::OnConnected(const Shared<TcpSocket>& from, bool result) {
    if (from != socket) return;
    _is_connecting = false;
    if (result) {
        // 0 turns the silence check off until pumpMessage sees the first message.
        _last_active_time = 0;
        remain_heart_beat_time = _config_net_ping_interval;
    } else {
        socket = {};
    }
    // The handler is copied because it may call ConnectToServer, which replaces the member while
    // the handler still runs.
    if (const auto complete = connect_to_server_complete_handle)
        complete(result ? NetConst::Result_OK : NetConst::ErrorCode::TCP_CONNECT_FAIL);
}

void TcpClient::OnDisconnected(const Shared<TcpSocket>& from) {
    if (from != socket) return;
    dispatchMessages();  // what came before the close
    // One of those messages may have made a handler leave or reconnect, and the new state must
    // then stay untouched.
    if (from != socket) return;
    socket = {};
    // A close while still connecting ends the attempt, so the complete handler hears of it before
    // the disconnect handlers do.
    if (std::exchange(_is_connecting, false))
        if (const auto complete = connect_to_server_complete_handle) complete(NetConst::ErrorCode::TCP_DISCONNECTED);
    if (!socket) _disconnect_handler();  // unless the last call began anew
}

// ---- each frame

void TcpClient::onFrame() {
    // Messages come before the heartbeat, so a connection found silent in this frame is dropped
    // without another beat being sent on it.
    pumpMessage();
    sendHeartBeat();
}

void TcpClient::pumpMessage() {
    if (!socket || _is_connecting) return;
    const double mute_time = engine::realNow() - _last_active_time;
    if (is_connected() && _last_active_time != 0 && mute_time > _config_net_timeout) {
        // Disconnect takes off the close handler, so OnDisconnected won't run for this socket and
        // the handlers are called directly. They come after it so that they can connect again.
        Disconnect();
        _disconnect_handler();
        CustomEventReporter::sendReport_BattleTcpError(
            0, 0, formatText("server doesn't response : mute_time : {0}", static_cast<float>(mute_time)));
        return;
    }
    if (!socket->HasReadList()) return;
    // Any message counts as a sign of life, whether or not a handler exists for its id.
    _last_active_time = engine::realNow();
    dispatchMessages();
}

void TcpClient::dispatchMessages() {
    const auto list = ListCache<Shared<TcpMessage>>::Pop();
    // This share keeps the socket alive and comparable while handlers replace the member. After
    // such a change the rest of the list is dropped.
    const Shared<TcpSocket> from = socket;
    from->DumpReadList(*list);
    for (const Shared<TcpMessage>& message : *list) {
        if (from != socket) return;  // a handler has left this connection
        const auto found = handler_map.find(message->getID());
        if (found != handler_map.end()) found->second(message);
    }
}

void TcpClient::sendHeartBeat() {
    // The countdown rests at 0 or less until a connection sets it to the interval. After that it
    // is refilled each time it runs out, even without a connection, when SendMsg drops the beat.
    if (remain_heart_beat_time <= 0) return;
    remain_heart_beat_time -= engine::delta();
    if (remain_heart_beat_time > 0) return;
    // The full interval is set again and an overshoot isn't carried over: after a frame that ends
    // at -0.3 the next beat is still 2 seconds away.
    remain_heart_beat_time = _config_net_ping_interval;
    HeartBeatReq();
}

// ---- requests

void TcpClient::SendMsg(const Message& message) {
    if (is_connected()) socket->WritePacket(message);
}
void TcpClient::SendMsg(const std::vector<Message>& messages) {
    if (is_connected()) socket->WritePackets(messages);
}

// Latencies are added only on demand, and putLatencies leaves the key out when no regions are
// known.
void TcpClient::request(int msg_id, Values values, bool with_latencies) {
    if (!is_connected()) return;
    const auto packet = TcpMessageFactory::Pop<TcpMapPacket>(msg_id);
    for (const auto& [key, value] : values) packet->put(key, value);
    if (with_latencies) RegionLatencyChecker::putLatencies(*packet, _latency_type);
    SendMsg(packet);
}

void TcpClient::HeartBeatReq() {
    SendMsg(TcpMessageFactory::Pop(TcpMessageID::HeartBeatReq));
}

// The client and session ids are those given to ConnectToServer, so that call must come first.
void TcpClient::LoginReq(int match_type, int client_code_version, int refdata_revision) {
    request(TcpMessageID::LoginReq,
            {{"client_id", client_id},
             {"session_id", session_id},
             {"match_type", match_type},
             {"client_code_version", client_code_version},
             {"refdata_revision", refdata_revision}},
            true);
}

void TcpClient::EnterRoomReq(std::int64_t match_id, int hero, int map_id, int bot_hero, int bot_id,
                             int bot_difficulty) {
    // Unlike the other requests this one carries no session id.
    request(TcpMessageID::EnterRoomReq, {{"client_id", client_id},
                                         {"match_id", match_id},
                                         {"map_id", map_id},
                                         {"hero_ref_id", hero},
                                         {"bot_hero_ref_id", bot_hero},
                                         {"bot_id", bot_id},
                                         {"bot_difficulty", bot_difficulty}});
}

// Waiting rooms name the client id "user_id", not "client_id" as the login does. Like the login,
// this request carries the versions and latencies.
void TcpClient::WaitingRoomEnter(std::int64_t room_id, int client_code_version, int refdata_revision) {
    request(TcpMessageID::WaitingRoomEnterReq,
            {{"session_id", session_id},
             {"refdata_revision", refdata_revision},
             {"client_code_version", client_code_version},
             {"user_id", client_id},
             {"room_id", room_id}},
            true);
}

void TcpClient::WaitingRoomLeave(std::int64_t room_id) {
    request(TcpMessageID::WaitingRoomLeaveReq,
            {{"session_id", session_id}, {"user_id", client_id}, {"room_id", room_id}});
}
void TcpClient::WaitingRoomChangeHero(std::int64_t room_id, int hero_ref_id) {
    // The hero's key is "hero_id" here but "hero_ref_id" in EnterRoomReq; the two must not be
    // mixed up.
    request(TcpMessageID::WaitingRoomChangeHeroReq,
            {{"session_id", session_id}, {"user_id", client_id}, {"room_id", room_id}, {"hero_id", hero_ref_id}});
}
void TcpClient::WaitingRoomChangeStatus(std::int64_t room_id, int status) {
    request(TcpMessageID::WaitingRoomChangeStatusReq,
            {{"session_id", session_id}, {"user_id", client_id}, {"room_id", room_id}, {"status_id", status}});
}
void TcpClient::WaitingRoomStartMatch(std::int64_t room_id) {
    request(TcpMessageID::WaitingRoomStartMatchReq,
            {{"session_id", session_id}, {"user_id", client_id}, {"room_id", room_id}});
}

void TcpClient::WaitingRoomRematch(int match_type, std::string_view rematch_code, std::int64_t rematch_end_time_tick,
                                   int client_code_version, int refdata_revision) {
    // No room id is sent; the code and end time of the rematch go in its place, along with the
    // latencies as on entering a room.
    request(TcpMessageID::WaitingRoomRematchReq,
            {{"session_id", session_id},
             {"refdata_revision", refdata_revision},
             {"client_code_version", client_code_version},
             {"match_type", match_type},
             {"user_id", client_id},
             {"rematch_code", rematch_code},
             {"rematch_end_time_tick", rematch_end_time_tick}},
            true);
}

}  // namespace tarnhold
