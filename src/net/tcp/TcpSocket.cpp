/*
 * Carries messages over one asynchronous connection, from name lookup to close. _state moves
 * forward only, and the callbacks check it before they act. Receiving is a loop that parses frames
 * into _read_list, which DumpReadList() empties; sending queues messages in _write_list and packs
 * one batch at a time, each completed send starting the next. Each list has its own lock, and
 * outcomes are passed to the main thread. The callbacks hold a shared reference, so the object
 * outlives its pending operations.
 */
#include "net/tcp/TcpSocket.h"

#include <iterator>

#include "core/base/Log.h"
#include "core/base/ObjectCache.h"
#include "core/services/AsyncJobManager.h"
#include "engine/network/Socket.h"
#include "net/wire/TcpMessageFactory.h"

namespace tarnhold {
namespace {
std::atomic<int> _last_id = 0;
}

Shared<TcpSocket> TcpSocket::create() {
    // ConnectToServer() calls shared_from_this(), so the object must belong to a shared_ptr from
    // the start.
    return Shared<TcpSocket>(std::shared_ptr<TcpSocket>(new TcpSocket));
}

TcpSocket::TcpSocket() : _id(++_last_id), _socket(engine::Socket::make()) {}

// ---- connecting

void TcpSocket::ConnectToServer(std::string host, int port, ConnectHandler on_connect, CloseHandler on_close) {
    _host = std::move(host);
    _port = port;
    connect_handler = std::move(on_connect);
    close_handler = std::move(on_close);
    engine::Socket::resolve(_host,
                            [self = shared_from_this()](std::error_code, const std::vector<std::string>& addresses) {
                                // The error code isn't needed: StartConnect() takes an empty list
                                // of addresses as the failure.
                                self->StartConnect(addresses);
                            });
}

void TcpSocket::StartConnect(const std::vector<std::string>& addresses) {
    // After a Shutdown() during the lookup the state is closed and the step to connecting fails.
    // Shutdown() told nothing in that case, so the connect handler hears of it here.
    if (addresses.empty() || !advance(State::resolving, State::connecting)) return tellConnected(false);
    const bool started = guarded("connecting", [&] {
        _socket->connect(addresses.front(), _port, _buffer_size,
                         [self = shared_from_this()](std::error_code error) { self->ConnectComplete(error); });
    });
    // If a Shutdown() came first, it has queued the close notice already; the failed step keeps a
    // second outcome from being told.
    if (!started && advance(State::connecting, State::closed)) tellConnected(false);
}

void TcpSocket::ConnectComplete(std::error_code error) {
    // Set directly, without Shutdown(), so that this outcome goes to the connect handler as false.
    // Other errors while connecting reach the close handler.
    if (error == engine::Socket::not_made) _state = State::closed;
    if (_state == State::closed) return tellConnected(false);
    if (error) return Shutdown();
    // A Shutdown() on another thread may fall between the check above and this step, so the
    // exchange decides.
    if (!advance(State::connecting, State::connected)) return tellConnected(false);
    StartReceive();
    tellConnected(true);
}

// ---- receiving

void TcpSocket::StartReceive() {
    _socket->receive(_recv_buffer.freeSpace(), [self = shared_from_this()](std::error_code error, std::size_t bytes) {
        self->ReceiveComplete(error, bytes);
    });
}

void TcpSocket::ReceiveComplete(std::error_code error, std::size_t bytes) {
    if (!connected()) return;
    if (error == std::errc::operation_would_block || error == std::errc::operation_in_progress) return StartReceive();
    // Zero bytes without an error mean that the other side has closed the connection.
    if (error || bytes == 0) return Shutdown();
    _recv_buffer.arrived(bytes);
    // Messages cut before the wrong frame are in _read_list by now and can still be fetched after
    // the close.
    if (!takeFrames()) return Shutdown();
    _recv_buffer.makeRoom();
    // An atomic copy, so that the main thread can ask for the count without touching the buffer.
    _recv_buffer_main = static_cast<int>(_recv_buffer.getRemainBytes());
    StartReceive();
}

// False at the first frame that is wrong. The messages before it count.
bool TcpSocket::takeFrames() {
    const auto messages = ListCache<Shared<TcpMessage>>::Pop();
    bool right = true;
    // Ends when no whole frame is left or one can't be parsed. If the second of three frames is
    // wrong, the first message is delivered and the third isn't looked at.
    while (const auto frame = right ? _recv_buffer.nextFrame() : std::nullopt) {
        Shared<TcpMessage> message = TcpMessageFactory::ParseMessage(*frame);
        right = message != nullptr;
        if (right) messages->push_back(std::move(message));
    }
    if (messages->empty()) return right;
    std::lock_guard guard(_read_lock);
    std::move(messages->begin(), messages->end(), std::back_inserter(_read_list));
    // Set under the lock together with the messages; otherwise DumpReadList() could clear the flag
    // for messages just added.
    _has_read_list = true;
    return right;
}

void TcpSocket::DumpReadList(std::vector<Shared<TcpMessage>>& list) {
    if (!HasReadList()) return;
    std::lock_guard guard(_read_lock);
    std::move(_read_list.begin(), _read_list.end(), std::back_inserter(list));
    _read_list.clear();
    _has_read_list = false;
}

// ---- sending

void TcpSocket::WritePacket(Shared<TcpMessage> message) {
    write([&](auto& list) { list.push_back(std::move(message)); });
}

void TcpSocket::WritePackets(const std::vector<Shared<TcpMessage>>& messages) {
    write([&](auto& list) { list.insert(list.end(), messages.begin(), messages.end()); });
}

template <class Add>
void TcpSocket::write(Add&& add) {
    if (!connected()) return;
    {
        std::lock_guard guard(_write_lock);
        add(_write_list);
        // While a batch is under way the message just waits: WriteComplete() leads to the next
        // batch, which takes all that has gathered.
        if (std::exchange(_sending, true)) return;
    }
    // Called after the lock is released, because takeBatch() locks the same mutex.
    StartWrite();
}

void TcpSocket::StartWrite() {
    while (takeBatch()) {
        if (!guarded("sending", [&] { packBatch(); })) return Shutdown();
        if (_batch.bytes().empty()) continue;  // nothing in it could be sent
        // A failure shows on the receiving side.
        return _socket->send(_batch.bytes(), [self = shared_from_this()](std::error_code) { self->WriteComplete(); });
    }
}

void TcpSocket::WriteComplete() {
    if (connected()) StartWrite();
}

// All waiting messages. Without any the next writer begins anew, maybe at once.
bool TcpSocket::takeBatch() {
    std::lock_guard guard(_write_lock);
    // Decided under the writers' lock. Otherwise a writer could add a message, still see _sending
    // set and leave it with nobody to send it.
    _sending = !_write_list.empty();
    if (_sending) _batch_list.swap(_write_list);
    return _sending;
}

void TcpSocket::packBatch() {
    _batch.clear();
    // Packs without the lock, so writers can go on queueing meanwhile.
    for (const Shared<TcpMessage>& message : _batch_list) _batch.add(*message);
    _batch_list.clear();
}

// ---- closing

void TcpSocket::Shutdown() {
    // While the name is being resolved there is nothing to close: the connection then never opens.
    const State before = _state.exchange(State::closed);
    // The exchange lets a single caller see the open state, so repeated calls close the socket and
    // tell of it once.
    if (before != State::connecting && before != State::connected) return;
    _socket->close();
    tellClosed();
}

// The handlers are copied: they may replace themselves.
void TcpSocket::tellConnected(bool connected) {
    AsyncJobManager::callOnMainThread([self = Shared<TcpSocket>(shared_from_this()), connected] {
        // Read when the notice runs, not when it is queued, so clearing the handler in between
        // silences it.
        if (const ConnectHandler handler = self->connect_handler) handler(self, connected);
    });
}
void TcpSocket::tellClosed() {
    AsyncJobManager::callOnMainThread([self = Shared<TcpSocket>(shared_from_this())] {
        if (const CloseHandler handler = self->close_handler) handler(self);
    });
}

}  // namespace tarnhold
