/*
 * Runs TCP connections on asio. Each operation of a socket is dispatched to ioThread() and reports
 * through its callback there; when the caller is already on that thread, the work starts inside
 * the call. Each queued step holds a shared_ptr to the Socket, so the object outlives its last
 * completion even if the caller drops it. The two atomic flags are what other threads may touch:
 * close() sets them at once, and the socket itself follows on the I/O thread.
 */
#include "engine/network/Socket.h"

#include <netinet/tcp.h>

#include <asio.hpp>
#include <atomic>

#include "core/base/Error.h"
#include "engine/network/IoThread.h"

namespace tarnhold::engine {
namespace {

using asio::ip::tcp;

// What was sent stays unconfirmed when the network is gone without a word; the system would wait for many minutes.
constexpr int longest_silence = 15'000;  // milliseconds

std::vector<std::string> textsOf(const tcp::resolver::results_type& found) {
    std::vector<std::string> addresses;
    for (const auto& entry : found) addresses.push_back(entry.endpoint().address().to_string());
    return addresses;
}

}  // namespace

// Only the I/O thread touches the socket itself.
struct Socket::State {
    tcp::socket socket{ioThread()};
    std::atomic<bool> connected = false;
    std::atomic<bool> closed = false;
};

std::vector<std::string> resolve(const std::string& host) {
    std::error_code error;
    asio::io_context here;
    return textsOf(tcp::resolver(here).resolve(host, "", error));
}

void Socket::resolve(const std::string& host, Resolved done) {
    // The handler captures the resolver and so keeps it alive: its destructor would cancel the
    // lookup as soon as this function returned.
    auto resolver = std::make_shared<tcp::resolver>(ioThread());
    resolver->async_resolve(host, "",
                            [resolver, done](std::error_code error, const tcp::resolver::results_type& found) {
                                done(error, textsOf(found));
                            });
}

std::shared_ptr<Socket> Socket::make() {
    return std::shared_ptr<Socket>(new Socket);
}
Socket::Socket() : _state(std::make_unique<State>()) {}
Socket::~Socket() = default;

void Socket::connect(const std::string& address, int port, int buffer_size, Done done) {
    // Checked before the cast below, which would turn 65536 into port 0. This and make_address
    // throw to the caller, and then done is never called.
    if (port < 0 || port > UINT16_MAX) throw ArgumentError("no port " + std::to_string(port));
    const tcp::endpoint peer(asio::ip::make_address(address), static_cast<std::uint16_t>(port));
    asio::dispatch(ioThread(), [self = shared_from_this(), peer, buffer_size, done] {
        tcp::socket& socket = self->_state->socket;
        std::error_code error, none;
        if (self->_state->closed) return done(asio::error::operation_aborted);
        // Opened by hand, though async_connect would do it, so that the options are in place
        // before the handshake, where the receive buffer bounds the window scale.
        socket.open(peer.protocol(), error);
        if (error) return done(not_made);
        socket.set_option(tcp::no_delay(true), none);  // small messages don't wait for the answer to earlier ones
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &longest_silence, sizeof longest_silence);
        if (buffer_size >= 0) {
            socket.set_option(asio::socket_base::send_buffer_size(buffer_size), none);
            socket.set_option(asio::socket_base::receive_buffer_size(buffer_size), none);
        }
        socket.async_connect(peer, [self, done](std::error_code result) {
            // close() may come after the connection was made but before this handler runs; the
            // success then turns into operation_aborted and connected is set to false.
            if (!result && self->_state->closed) result = asio::error::operation_aborted;
            self->_state->connected = !result;
            done(result);
        });
    });
}

void Socket::send(std::span<const char> bytes, Done done) {
    asio::dispatch(ioThread(), [self = shared_from_this(), bytes, done] {
        // Repeats partial writes until all bytes are out; a second send meanwhile could mix its
        // bytes into this one.
        asio::async_write(self->_state->socket, asio::buffer(bytes.data(), bytes.size()),
                          [self, done](std::error_code error, std::size_t) { done(error); });
    });
}

void Socket::receive(std::span<char> into, Received done) {
    asio::dispatch(ioThread(), [self = shared_from_this(), into, done] {
        self->_state->socket.async_read_some(asio::buffer(into.data(), into.size()),
                                             [self, done](std::error_code error, std::size_t count) {
                                                 if (error == asio::error::eof) error.clear();
                                                 done(error, count);
                                             });
    });
}

bool Socket::connected() const {
    return _state->connected;
}

void Socket::close() {
    // The exchange lets only the first call through, whichever threads the calls come from.
    if (_state->closed.exchange(true)) return;
    _state->connected = false;
    asio::dispatch(ioThread(), [self = shared_from_this()] {
        std::error_code none;
        self->_state->socket.shutdown(tcp::socket::shutdown_both, none);
        self->_state->socket.close(none);
    });
}

}  // namespace tarnhold::engine
