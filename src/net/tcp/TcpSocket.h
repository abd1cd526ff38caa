#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <system_error>
#include <vector>

#include "core/base/Ptr.h"
#include "net/wire/TcpBatch.h"
#include "net/wire/TcpBuffer.h"

namespace tarnhold {

namespace engine {
class Socket;
}

// One connection that carries messages. The network's own thread cuts and parses what arrives and packs what
// leaves; the main thread, which calls everything here, takes the received messages when it likes and hears
// the two notices. To connect again, make a new one.
class TcpSocket : public std::enable_shared_from_this<TcpSocket> {
public:
    using ConnectHandler = std::function<void(const Shared<TcpSocket>& socket, bool connected)>;
    using CloseHandler = std::function<void(const Shared<TcpSocket>& socket)>;

    static Shared<TcpSocket> create();

    // Of the system, in each direction; -1 leaves its own. Before connecting.
    void setupBufferSize(int size) { _buffer_size = size; }
    // A refused connection is told as a close, every other outcome to the connect handler.
    void ConnectToServer(std::string host, int port, ConnectHandler on_connect, CloseHandler on_close);

    // Without a connection nothing is sent. Messages stay untouched until they are packed.
    void WritePacket(Shared<TcpMessage> message);
    void WritePackets(const std::vector<Shared<TcpMessage>>& messages);

    bool HasReadList() const { return _has_read_list; }
    // Moves the received messages to the end of the list, the oldest first.
    void DumpReadList(std::vector<Shared<TcpMessage>>& list);

    // At once, from any thread, any number of times. The close handler hears of it when there was a connection
    // or the beginning of one.
    void Shutdown();

    int id() const { return _id; }
    const std::string& Host() const { return _host; }
    int Port() const { return _port; }
    bool connected() const { return _state == State::connected; }
    int getRecvBufferRemain() const { return _recv_buffer_main; }  // bytes of a frame that isn't whole yet

    // Called on the main thread, until they are cleared.
    ConnectHandler connect_handler;
    CloseHandler close_handler;

private:
    enum class State { resolving, connecting, connected, closed };

    TcpSocket();
    bool advance(State from, State to) { return _state.compare_exchange_strong(from, to); }

    void StartConnect(const std::vector<std::string>& addresses);
    void ConnectComplete(std::error_code error);
    void StartReceive();
    void ReceiveComplete(std::error_code error, std::size_t bytes);
    bool takeFrames();
    template <class Add>
    void write(Add&& add);
    void StartWrite();
    void WriteComplete();
    bool takeBatch();
    void packBatch();

    void tellConnected(bool connected);
    void tellClosed();

    const int _id;
    std::string _host;
    int _port = 0;
    int _buffer_size = 102400;
    const std::shared_ptr<engine::Socket> _socket;
    std::atomic<State> _state = State::resolving;

    TcpBuffer _recv_buffer;
    std::atomic<int> _recv_buffer_main = 0;
    std::mutex _read_lock;
    std::vector<Shared<TcpMessage>> _read_list;
    std::atomic<bool> _has_read_list = false;

    std::mutex _write_lock;
    std::vector<Shared<TcpMessage>> _write_list;
    bool _sending = false;  // a batch is under way; only who sets this packs the next one
    std::vector<Shared<TcpMessage>> _batch_list;
    TcpBatch _batch;
};

}  // namespace tarnhold
