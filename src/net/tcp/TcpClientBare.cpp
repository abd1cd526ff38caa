/*
 * Keeps one connection to a battle server alive and hands its messages to handlers by message id.
 * The owner drives it through update(), which looks for silence, then dispatches what has arrived,
 * then sends a heartbeat if one is due. Notices from a socket carry that socket and are compared
 * with _socket, so a connection that was replaced can't disturb its successor. A loss ends in
 * onClosed(), whether the socket told it or silence showed it.
 */
#include "net/tcp/TcpClientBare.h"

#include <algorithm>

#include "core/base/Log.h"
#include "core/base/ObjectCache.h"
#include "core/constants/Const.h"
#include "engine/loop/Clocks.h"
#include "net/wire/LinkMessages.h"
#include "net/wire/TcpMessageFactory.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {
namespace {
constexpr double _heart_beat_interval = 5;
}

TcpClientBare::TcpClientBare() {
    // Does nothing, but makes dispatch() answer true for these. Their arrival alone ends the
    // silence, in hasFallenSilent().
    setHandler(TcpMessageID::HeartBeatAck, [](const Shared<TcpMessage>&) {});
    setHandler(TcpMessageID::PingReq,
               [this](const Shared<TcpMessage>& message) { sendMsg(PingAck::answerTo(*message)); });
}

TcpClientBare::~TcpClientBare() {
    disconnect();
}

void TcpClientBare::connectToServer(const std::string& host, int port) {
    disconnect();
    _host = host;
    _port = port;
    // With 0, update() stays idle until onConnected() sets a time.
    _next_heart_beat_time = 0;
    _silent_for = {};
    _socket = TcpSocket::create();
    _socket->ConnectToServer(
        host, port, [this](const Shared<TcpSocket>& socket, bool result) { onConnected(socket, result); },
        [this](const Shared<TcpSocket>& socket) { onDisconnected(socket); });
}

void TcpClientBare::disconnect() {
    if (!_socket) return;
    // Shutdown() queues its close notice for later. With the handlers cleared first, that notice
    // finds nobody to call.
    const Shared<TcpSocket> socket = std::exchange(_socket, {});
    socket->connect_handler = nullptr;
    socket->close_handler = nullptr;
    socket->Shutdown();
}

void TcpClientBare::onConnected(const Shared<TcpSocket>& socket, bool result) {
    if (socket != _socket) return;
    if (result) _next_heart_beat_time = engine::realNow() + _heart_beat_interval;
    if (const auto handler = _connected_handler) handler(result);
}

void TcpClientBare::onDisconnected(const Shared<TcpSocket>& socket) {
    if (socket != _socket) return;
    pumpMessage();  // what came before the close
    // A handler run by pumpMessage() may have disconnected or connected anew; then this loss is no
    // longer to be told.
    if (socket != _socket) return;
    // Emptied before onClosed(), so that a handler may call connectToServer() at once and keep its
    // new socket.
    _socket = {};
    onClosed();
}

void TcpClientBare::onClosed() {
    if (const auto handler = _disconnected_handler) handler();
}

void TcpClientBare::update() {
    // Nothing is heard before the connection itself.
    if (!isConnected() || _next_heart_beat_time == 0) return;
    // Must come before pumpMessage(), which empties the read list that counts as a sign of life
    // here.
    if (hasFallenSilent()) {
        disconnect();
        return onClosed();
    }
    pumpMessage();
    sendHeartBeat();
}

// At least the heartbeats are answered. Time in which the program slept doesn't count.
bool TcpClientBare::hasFallenSilent() {
    constexpr std::chrono::duration<double> longest_step(0.1);
    const auto now = std::chrono::steady_clock::now();
    // One call adds at most 0.1 s: a pause of 60 s counts as 0.1 s, and a limit of 30 s takes
    // about 300 calls without a message.
    const auto step = std::min<std::chrono::duration<double>>(now - std::exchange(_last_update, now), longest_step);
    _silent_for = _socket->HasReadList() ? step.zero() : _silent_for + step;
    const float limit = RefMatchConfig::GetValue(Const::MatchConfig_Net_Timeout);
    return limit > 0 && _silent_for.count() > limit;
}

void TcpClientBare::pumpMessage() {
    if (!_socket->HasReadList()) return;
    const auto list = ListCache<Shared<TcpMessage>>::Pop();
    // Holding the old socket keeps the comparison below valid after a handler has dropped it. The
    // rest of the list is then discarded.
    const Shared<TcpSocket> socket = _socket;
    socket->DumpReadList(*list);
    for (const Shared<TcpMessage>& message : *list) {
        if (socket != _socket) return;  // a handler has left this connection
        dispatch(message);
    }
}

bool TcpClientBare::dispatch(const Shared<TcpMessage>& message) {
    const auto found = _handler_map.find(message->getID());
    if (found == _handler_map.end()) return false;
    const MessageHandler handler = found->second;  // it may replace itself
    guarded("message handler", [&] { handler(message); });
    return true;
}

void TcpClientBare::sendHeartBeat() {
    if (engine::realNow() < _next_heart_beat_time) return;
    // Counted from now, not from the time that was due, so a long pause is followed by one
    // heartbeat and not by several.
    _next_heart_beat_time = engine::realNow() + _heart_beat_interval;
    sendMsg(TcpMessageFactory::Pop<HeartBeatReq>());
}

void TcpClientBare::sendMsg(const Shared<TcpMessage>& packet) {
    if (isConnected()) _socket->WritePacket(packet);
}
void TcpClientBare::sendMsg(const std::vector<Shared<TcpMessage>>& packet_list) {
    if (isConnected()) _socket->WritePackets(packet_list);
}

}  // namespace tarnhold
