/*
 * Carries one client's messages over a socket. Bytes gather in a buffer until they make whole
 * frames; each is parsed and handed to the owner, and the first fault ends the connection.
 * Messages to the client gather in a batch while a write is under way, and go out together after
 * it. Each handler holds a shared pointer, so one that comes after close() still finds the object,
 * sees that it isn't open and stops.
 */
#include "server/battle/BattleConnection.h"

#include <asio/buffer.hpp>
#include <asio/write.hpp>

#include "core/base/Log.h"
#include "core/codec/MsgPackReader.h"
#include "net/wire/NetUtil.h"
#include "net/wire/TcpMapPacket.h"
#include "net/wire/TcpMessageFactory.h"
#include "server/Complaints.h"
#include "server/battle/MessageRules.h"

namespace tarnhold::server {
namespace {
// 8 MiB.
constexpr std::size_t most_waiting = 8 << 20;  // bytes for a client that doesn't read
}

BattleConnection::BattleConnection(asio::ip::tcp::socket socket, Owner& owner, Complaints& complaints)
    : _socket(std::move(socket)), _owner(owner), _complaints(complaints) {
    std::error_code none;
    // Without this option small messages could be held back to be sent together. A failure to set
    // it is ignored.
    _socket.set_option(asio::ip::tcp::no_delay(true), none);
}

void BattleConnection::receive() {
    const auto space = _buffer.freeSpace();
    _socket.async_read_some(asio::buffer(space.data(), space.size()),
                            [self = shared_from_this()](std::error_code error, std::size_t bytes) {
                                error ? self->close() : self->received(bytes);
                            });
}

void BattleConnection::received(std::size_t bytes) {
    if (!_open) return;
    _buffer.arrived(bytes);
    // One read may bring several frames, or only a part of one, which then waits for the next
    // read.
    while (const auto frame = _buffer.nextFrame()) {
        const Shared<TcpMessage> message = parse(*frame);
        // What the owner throws ends this connection alone and not the loop that serves the
        // others.
        if (message && !guarded("battle message", [&] { _owner.onMessage(*this, message); })) close();
        // Handling a message may have closed the connection; the frames behind it are then
        // dropped.
        if (!_open) return;
    }
    _buffer.makeRoom();
    receive();
}

// Returns none, and logs a complaint, unless every byte of it is right.
Shared<TcpMessage> BattleConnection::parse(std::string_view frame) {
    int id = -1;
    const int id_size = NetUtil::ReadCompactU16(frame, id);
    const std::string name = "message " + std::to_string(id);
    const Shared<TcpMessage> message = TcpMessageFactory::Pop(id);
    MsgPackReader reader(frame.substr(id_size));
    std::string fault;
    try {
        if (message) message->Unpack(reader);
        if (!message) fault = name + " isn't known";
        if (reader.left() > 0) fault = name + " has bytes behind its end";
    } catch (const std::exception& error) {
        fault = name + " can't be read: " + error.what();
    }
    const auto* map = dynamic_cast<const TcpMapPacket*>(message.get());
    if (fault.empty() && map) fault = faultOf(*map);
    if (fault.empty()) return message;
    complain(fault);
    return {};
}

void BattleConnection::send(const TcpMessage& message) {
    if (!_open) return;
    _waiting.add(message);
    // Only what waits behind the write under way is counted, not that write itself.
    if (_waiting.bytes().size() > most_waiting) return close();
    if (_sending.empty()) write();
}

// asio keeps only a view of the bytes, so they move to _sending, which stays untouched until the
// write has ended, while new messages go to _waiting.
void BattleConnection::write() {
    _sending = _waiting.bytes();
    _waiting.clear();
    if (_sending.empty()) {
        if (_finishing) close();
        return;
    }
    asio::async_write(_socket, asio::buffer(_sending), [self = shared_from_this()](std::error_code, std::size_t) {
        self->_sending.clear();
        if (self->_open) self->write();
    });
}

void BattleConnection::finish() {
    _finishing = true;
    // With a write under way nothing is done here: the write() that follows it finds nothing more
    // to send and closes.
    if (_open && _sending.empty()) write();
}

void BattleConnection::close() {
    // Closing may be asked for several times, and the owner hears of it once.
    if (!std::exchange(_open, false)) return;
    const auto self = shared_from_this();  // the owner may let go of it
    std::error_code none;
    _socket.shutdown(asio::ip::tcp::socket::shutdown_both, none);
    _socket.close(none);
    _owner.onClosed(*this);
}

void BattleConnection::complain(const std::string& text) {
    _complaints.add("battle", text);
    close();
}

}  // namespace tarnhold::server
