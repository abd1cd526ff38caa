#pragma once

#include <optional>
#include <string>

#include "engine/loop/Routine.h"
#include "engine/objects/Component.h"

namespace tarnhold {

class TcpMapPacket;
class TcpSocket;

// It must live until it has heard the outcome.
class MatchReconnectListener {
public:
    virtual ~MatchReconnectListener() = default;
    virtual void ReconnectProgress(int try_count) {}
    // The server's result and its answer; none when the tries ran out.
    virtual void ReconnectCallback(int result, const Shared<TcpMapPacket>& ack) = 0;
};

// Brings the lobby's link back into a match, with as many tries as the match configuration allows.
class MatchReconnecter : public engine::Component {
public:
    // Once the lobby's link is there.
    static void InitSingleton(engine::Ref<engine::Node> node);
    static engine::Ref<MatchReconnecter> instance() { return _instance; }

    void startReconnect(int frame, std::string server_addr, int server_port, std::int64_t match_id, int member_id,
                        Ptr<MatchReconnectListener> listener);

    int try_count() const { return _try_count; }
    bool is_reconnecting() const { return _is_reconnecting; }
    bool reconnect_result() const { return _reconnect_result; }

private:
    void Init();
    engine::Routine reconnect();
    engine::Routine connect();
    engine::Routine askToRejoin();
    void OnConnected(const Shared<TcpSocket>& socket, bool result);
    void OnReconnectAck(const Shared<TcpMapPacket>& ack);

    static inline engine::Ref<MatchReconnecter> _instance;

    int _frame = 0;
    std::string _server_addr;
    int _server_port = 0;
    std::int64_t _match_id = 0;
    int _member_id = 0;
    Ptr<MatchReconnectListener> _listener;

    engine::RoutineHandle _tries;
    Shared<TcpSocket> _socket;
    std::optional<bool> _connect_result;  // none while it is awaited
    int _try_count = 0;
    bool _is_reconnecting = false;
    bool _reconnect_result = false;
};

}  // namespace tarnhold
