/*
 * Runs a TCP server for tests with one thread that accepts and one for each connection, and offers
 * the blocking client calls that go with it. The accepting thread fills the lists of sockets and
 * threads; the destructor stops it first, then wakes, joins and closes what it has left behind.
 */
#include "support/LoopbackServer.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>

namespace tarnhold::support {

namespace {
sockaddr_in loopback(int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    return address;
}
}  // namespace

LoopbackServer::LoopbackServer(Serve serve) : _serve(std::move(serve)), _listener(::socket(AF_INET, SOCK_STREAM, 0)) {
    // Port 0 lets the system choose a free one, which getsockname() then reports.
    sockaddr_in address = loopback(0);
    auto* any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (::bind(_listener, any, size) != 0 || ::listen(_listener, 64) != 0 || ::getsockname(_listener, any, &size) != 0)
        throw std::runtime_error("no loopback server");
    _port = ntohs(address.sin_port);
    // Started last, when the members that accept() uses are ready.
    _accepting = std::thread([this] { accept(); });
}

LoopbackServer::~LoopbackServer() {
    ::shutdown(_listener, SHUT_RDWR);
    // Once this thread has ended, the lists no longer grow and can be walked to their end.
    _accepting.join();
    {
        std::lock_guard guard(_lock);
        // Wakes a serving thread that still waits in recv(), without which the join below could
        // block.
        for (const int socket : _open) ::shutdown(socket, SHUT_RDWR);
    }
    for (std::thread& thread : _serving) thread.join();
    for (const int socket : _open) ::close(socket);
    ::close(_listener);
}

// Sockets stay open until the server ends, only shut down, so that no number is used twice.
void LoopbackServer::accept() {
    for (int socket; (socket = ::accept(_listener, nullptr, nullptr)) >= 0;) {
        std::lock_guard guard(_lock);
        _open.push_back(socket);
        _serving.emplace_back([this, socket] {
            _serve(socket);
            ::shutdown(socket, SHUT_RDWR);
        });
    }
}

int LoopbackServer::connect(int port) {
    const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address = loopback(port);
    if (::connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
        throw std::runtime_error("nobody listens on port " + std::to_string(port));
    return socket;
}

std::string LoopbackServer::read(int socket) {
    char bytes[65536];
    const ssize_t count = ::recv(socket, bytes, sizeof bytes, 0);
    // An error counts as no bytes, just like a closed peer.
    return std::string(bytes, static_cast<std::size_t>(std::max<ssize_t>(count, 0)));
}

void LoopbackServer::write(int socket, std::string_view bytes) {
    while (!bytes.empty()) {
        // send() may take only a part, hence the loop. MSG_NOSIGNAL turns a closed peer into an
        // error here, not a SIGPIPE that would end the process.
        const ssize_t count = ::send(socket, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count <= 0) return;
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
}

std::string LoopbackServer::readRequest(int socket) {
    std::string request;
    for (std::size_t whole = request.npos; request.size() < whole;) {
        const std::string more = read(socket);
        if (more.empty()) break;
        request += more;
        const std::size_t head = request.find("\r\n\r\n");
        if (head == request.npos) continue;
        const std::size_t length = request.find("Content-Length: ");
        // With the blank line at 60 and a length of 5 the request is whole at 60 + 4 + 5 = 69
        // bytes. A length found behind the head belongs to the body and is ignored.
        whole = head + 4 + (length < head ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0);
    }
    return request;
}

}  // namespace tarnhold::support
