#pragma once

#include <asio/ip/tcp.hpp>
#include <functional>
#include <memory>
#include <string>

#include "net/wire/TcpBatch.h"
#include "net/wire/TcpBuffer.h"
#include "net/wire/TcpMessage.h"

namespace tarnhold::server {

class BattleRoom;
class Complaints;

// A client's connection to the battle server. It ends at the first message that a right client never sends.
class BattleConnection : public std::enable_shared_from_this<BattleConnection> {
public:
    struct Owner {
        virtual ~Owner() = default;
        virtual void onMessage(BattleConnection& from, const Shared<TcpMessage>& message) = 0;
        virtual void onClosed(BattleConnection& connection) = 0;
    };

    BattleConnection(asio::ip::tcp::socket socket, Owner& owner, Complaints& complaints);

    void begin() { receive(); }
    void send(const TcpMessage& message);
    // Behind what was sent.
    void finish();
    void close();
    // A fault of the client: it is told to the tester, and the connection ends.
    void complain(const std::string& text);

    int client_id = 0;           // once the player has logged in or entered a room
    BattleRoom* room = nullptr;  // the match that the player is in

private:
    void receive();
    void received(std::size_t bytes);
    Shared<TcpMessage> parse(std::string_view frame);
    void write();

    asio::ip::tcp::socket _socket;
    Owner& _owner;
    Complaints& _complaints;
    bool _open = true;
    bool _finishing = false;
    TcpBuffer _buffer;
    TcpBatch _waiting;
    std::string _sending;
};

}  // namespace tarnhold::server
