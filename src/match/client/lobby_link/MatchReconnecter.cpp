/*
 * Rejoins a running match through a routine that opens a new socket for each try, hands it to
 * TcpClient and asks the server to take the member back. The socket callbacks and the
 * acknowledgement only set _connect_result and _is_reconnecting, and the routine waits on these.
 * The listener hears one outcome per start, either from OnReconnectAck or after the last try.
 */
#include "match/client/lobby_link/MatchReconnecter.h"

#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "engine/loop/Clocks.h"
#include "engine/network/Ping.h"
#include "engine/objects/Node.h"
#include "net/api/HttpClient.h"
#include "net/tcp/TcpClient.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageID.h"
#include "refdata/battle/RefMatchConfig.h"

namespace tarnhold {

void MatchReconnecter::InitSingleton(engine::Ref<engine::Node> node) {
    _instance = node->add<MatchReconnecter>();
    _instance->Init();
}

void MatchReconnecter::Init() {
    const auto hear = [self = engine::Ref(this)](const Shared<TcpMessage>& message) {
        if (self) self->OnReconnectAck(std::dynamic_pointer_cast<TcpMapPacket>(message));
    };
    TcpClient::instance()->AddHandler(TcpMessageID::ReconnectAck, {this, 0, hear});
}

void MatchReconnecter::startReconnect(int frame, std::string server_addr, int server_port, std::int64_t match_id,
                                      int member_id, Ptr<MatchReconnectListener> listener) {
    _frame = frame;
    _server_addr = std::move(server_addr);
    _server_port = server_port;
    _match_id = match_id;
    _member_id = member_id;
    _listener = listener;
    _is_reconnecting = true;
    _reconnect_result = false;
    // An earlier routine must end first, since both would share _socket, _try_count and the flags.
    _tries.stop();
    _tries = engine::start(this, reconnect());
}

engine::Routine MatchReconnecter::reconnect() {
    const int config_try_max = RefMatchConfig::GetValueInt(Const::MatchConfig_Net_Reconnect_MaxTry);
    _listener->ReconnectProgress(_try_count = 1);
    co_await engine::Seconds{1};
    // Time without a network costs no try, because the count rises only after a connection has
    // been attempted. The limit is checked at the end, so one try is made even with a limit of 0,
    // and a limit of 3 gives tries 1, 2 and 3.
    for (;; ++_try_count) {
        while (engine::reachability() == engine::Reachability::none) co_await engine::Seconds{0.5};
        _listener->ReconnectProgress(_try_count);
        co_await connect();
        if (_connect_result == true) co_await askToRejoin();
        if (!_is_reconnecting) co_return;  // the server has answered

        _socket->Shutdown();
        if (_try_count >= config_try_max) break;
    }
    _is_reconnecting = false;
    _listener->ReconnectCallback(NetConst::ErrorCode::MATCH_RECONNECT_MAX_TRY_COUNT, nullptr);
}

engine::Routine MatchReconnecter::connect() {
    const double config_reconnect_wait_time = RefMatchConfig::GetValue(Const::MatchConfig_Net_Reconnect_WaitTime);
    const double limit = engine::realNow() + config_reconnect_wait_time;
    // Serves both callbacks: when called with a socket alone, the default makes the result false.
    const auto on_result = [self = engine::Ref(this)](const Shared<TcpSocket>& socket, bool result = false) {
        if (self) self->OnConnected(socket, result);
    };
    _connect_result.reset();
    _socket = TcpSocket::create();
    _socket->ConnectToServer(_server_addr, _server_port, on_result, on_result);
    // After a timeout the result is still empty, which reconnect() treats like a failure.
    co_await engine::Until{[&] { return _connect_result || engine::realNow() > limit; }};
}

// A close is a failed connection; that of an earlier try says nothing.
void MatchReconnecter::OnConnected(const Shared<TcpSocket>& socket, bool result) {
    if (socket != _socket) return socket->Shutdown();
    _connect_result = result;
}

engine::Routine MatchReconnecter::askToRejoin() {
    constexpr double longest_wait = 10;
    const auto request = TcpMapPacket::create(TcpMessageID::ReconnectReq);
    request->put("client_id", HttpClient::instance()->client_id());
    request->put("session_id", HttpClient::instance()->session_id());
    request->put("refdata_revision", RefDataManager::getCSRevision());
    request->put("match_id", _match_id);
    request->put("member_id", _member_id);
    request->put("frame", _frame);
    // The request goes out through TcpClient, so the new socket has to be in place there first.
    TcpClient::instance()->ReassignSocket(_socket);
    TcpClient::instance()->ReconnectReq(request);

    const double limit = engine::realNow() + longest_wait;
    co_await engine::Until{[&] { return !_is_reconnecting || !_socket->connected() || engine::realNow() > limit; }};
    if (!_socket->connected()) co_await engine::NextFrame{};  // the answer may have come before the close
}

void MatchReconnecter::OnReconnectAck(const Shared<TcpMapPacket>& ack) {
    // Clearing the flag here ends the routine's wait and drops a second or late answer, so the
    // listener is not called twice.
    if (!std::exchange(_is_reconnecting, false)) return;
    _reconnect_result = ack->getResult() == NetConst::Result_OK;
    // After a refusal the link is of no more use; the routine has stopped trying, so it is closed
    // here.
    if (!_reconnect_result) TcpClient::instance()->Disconnect();
    _listener->ReconnectCallback(ack->getResult(), ack);
}

}  // namespace tarnhold
