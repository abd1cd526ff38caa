#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

namespace tarnhold::support {

// A small TCP server on this machine. Each connection is served on a thread of its own and closed when
// serve returns.
class LoopbackServer {
public:
    using Serve = std::function<void(int socket)>;

    explicit LoopbackServer(Serve serve);
    ~LoopbackServer();

    int port() const { return _port; }

    // The other side: a connection to a port on this machine.
    static int connect(int port);
    // What arrives next, empty once the peer has closed.
    static std::string read(int socket);
    static void write(int socket, std::string_view bytes);
    // An HTTP request with its body.
    static std::string readRequest(int socket);

private:
    void accept();

    Serve _serve;
    int _listener = -1;
    int _port = 0;
    std::mutex _lock;
    std::vector<int> _open;
    std::vector<std::thread> _serving;
    std::thread _accepting;
};

}  // namespace tarnhold::support
