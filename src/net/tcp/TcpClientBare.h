#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "net/tcp/TcpSocket.h"
#include "net/wire/MatchLink.h"

namespace tarnhold {

// The link of one match to its battle server. It has one handler for each kind of message, and reports the
// outcome of a connection and its loss; its owner decides about trying again. A server that falls silent counts as gone:
// after a change of networks, a link may stay open for many minutes over which nothing comes any more.
//
//     client.setHandler(TcpMessageID::SyncAck, [&](const Shared<TcpMessage>& message) { ... });
//     client.connectToServer(host, port);
//     each frame: client.update();
class TcpClientBare : public MatchLink {
public:
    using MessageHandler = std::function<void(const Shared<TcpMessage>& message)>;
    using ConnectedHandler = std::function<void(bool connected)>;
    using DisconnectedHandler = std::function<void()>;

    TcpClientBare();
    ~TcpClientBare() override;
    TcpClientBare(const TcpClientBare&) = delete;

    // In place of an earlier connection, which ends unheard.
    void connectToServer(const std::string& host, int port);
    void disconnect();
    // A refused connection is told as a disconnect.
    void setConnectedHandler(ConnectedHandler handler) { _connected_handler = std::move(handler); }
    void setDisconnectedHandler(DisconnectedHandler handler) { _disconnected_handler = std::move(handler); }

    void setHandler(int msg_id, MessageHandler handler) { _handler_map[msg_id] = std::move(handler); }
    void removeHandler(int msg_id) { _handler_map.erase(msg_id); }

    // Once a frame: hands out what has arrived and keeps the connection alive.
    virtual void update();
    // Dropped while there is no connection.
    void sendMsg(const Shared<TcpMessage>& packet) override;
    void sendMsg(const std::vector<Shared<TcpMessage>>& packet_list);

    bool isConnected() const override { return _socket && _socket->connected(); }
    const Shared<TcpSocket>& getTcpSocket() const { return _socket; }
    const std::string& getHost() const { return _host; }
    int getPort() const { return _port; }

protected:
    // Messages without a handler are dropped.
    virtual void pumpMessage();
    // The connection is gone, and what came before was handed out.
    virtual void onClosed();
    // Whether there was a handler for it.
    bool dispatch(const Shared<TcpMessage>& message);

private:
    void onConnected(const Shared<TcpSocket>& socket, bool result);
    void onDisconnected(const Shared<TcpSocket>& socket);
    bool hasFallenSilent();
    void sendHeartBeat();

    std::string _host;
    int _port = 0;
    Shared<TcpSocket> _socket;
    std::unordered_map<int, MessageHandler> _handler_map;
    double _next_heart_beat_time = 0;  // on the real clock; 0: not yet connected
    std::chrono::duration<double> _silent_for{};
    std::chrono::steady_clock::time_point _last_update;
    ConnectedHandler _connected_handler;
    DisconnectedHandler _disconnected_handler;
};

}  // namespace tarnhold
