#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <system_error>
#include <vector>

namespace tarnhold::engine {

// The addresses of a host as text, IPv4 or IPv6; none when it has none. Blocks.
std::vector<std::string> resolve(const std::string& host);

// A TCP connection. Any thread may call; operations complete on an I/O thread, each exactly once,
// close() or not, and from there possibly inside the call. One receive and one send may be under way
// at a time. The socket lives until its last completion.
class Socket : public std::enable_shared_from_this<Socket> {
public:
    static std::shared_ptr<Socket> make();
    ~Socket();

    using Resolved = std::function<void(std::error_code, std::vector<std::string> addresses)>;
    static void resolve(const std::string& host, Resolved done);

    using Done = std::function<void(std::error_code)>;
    // To one of the resolved addresses (another text throws std::system_error). buffer_size in bytes for
    // each direction; -1 leaves the system's own.
    // Completes with not_made when the system gives no socket. Throws for what is no address or no port.
    static inline const std::error_code not_made = std::make_error_code(std::errc::not_a_socket);
    void connect(const std::string& address, int port, int buffer_size, Done done);
    // All bytes are sent when it completes; they must live until then.
    void send(std::span<const char> bytes, Done done);

    using Received = std::function<void(std::error_code, std::size_t bytes)>;
    // 0 bytes without an error: the peer has closed.
    void receive(std::span<char> into, Received done);

    bool connected() const;
    void close();

private:
    struct State;
    Socket();

    std::unique_ptr<State> _state;
};

}  // namespace tarnhold::engine
