/*
 * Measures the round trip to an address and tells whether the device has a network. A Ping starts
 * an Echo, which works on the I/O thread: it sends an ICMP echo and, where that fails, times a TCP
 * connection instead. Its result crosses over in two atomics, which State::takeOver() reads for
 * the getters. A script, when set, replaces the measurement, and a fixed reachability replaces the
 * look at the interfaces.
 */
#include "engine/network/Ping.h"

#include <ifaddrs.h>
#include <net/if.h>

#include <array>
#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <mutex>

#include "engine/loop/Arrivals.h"
#include "engine/network/IoThread.h"

namespace tarnhold::engine {
namespace {

using asio::generic::datagram_protocol;
using asio::ip::tcp;
using Clock = std::chrono::steady_clock;

constexpr auto time_limit = std::chrono::seconds(10);
constexpr std::uint16_t usual_port = 443;

// One measurement on the I/O thread. It ends once, with the first of: answer, failure, time-out.
class Echo : public std::enable_shared_from_this<Echo> {
public:
    // Sockets and timer are touched on the I/O thread alone, so they need no lock. Each pending
    // handler holds self, which keeps the Echo alive even when its Ping is gone.
    void start(const std::string& address) {
        asio::post(ioThread(), [self = shared_from_this(), address] { self->begin(address); });
    }

    std::atomic<bool> done = false;
    std::atomic<int> milliseconds = 0;

private:
    void begin(const std::string& address) {
        std::error_code error;
        const auto peer = asio::ip::make_address(address, error);
        // Names aren't looked up: anything but a numeric address ends here with 0 ms.
        if (error) return end(false);
        _timer.expires_after(time_limit);
        _timer.async_wait([self = shared_from_this()](std::error_code stopped) {
            // Cancelling the timer in end() also calls this handler, then with an error.
            if (!stopped) self->end(false);
        });
        _begin = Clock::now();
        if (!sendEcho(peer)) connect(peer);
    }

    // The system fills in the sum and the identity of the request.
    bool sendEcho(const asio::ip::address& peer) {
        const bool v4 = peer.is_v4();
        const asio::ip::udp::endpoint to(peer, 0);
        std::error_code error;
        _echo.open(datagram_protocol(v4 ? AF_INET : AF_INET6, v4 ? int(IPPROTO_ICMP) : int(IPPROTO_ICMPV6)), error);
        if (!error) _echo.connect(datagram_protocol::endpoint(to.data(), to.size()), error);
        // 8 and 128 are the echo request types of ICMP and ICMPv6; the final 1 is the sequence
        // number.
        const std::array<unsigned char, 16> request{static_cast<unsigned char>(v4 ? 8 : 128), 0, 0, 0, 0, 0, 0, 1};
        if (!error) _echo.send(asio::buffer(request), 0, error);
        if (error) return false;
        _echo.async_receive(asio::buffer(_answer),
                            [self = shared_from_this(), peer](std::error_code failed, std::size_t) {
                                // end() has closed the socket, so the measurement is already over.
                                if (failed == asio::error::operation_aborted) return;
                                failed ? self->connect(peer) : self->end(true);
                            });
        return true;
    }

    void connect(const asio::ip::address& peer) {
        // The clock starts anew, so the failed echo doesn't lengthen the measured time. The timer
        // isn't restarted: its 10 s cover both attempts.
        _begin = Clock::now();
        _connection.async_connect({peer, usual_port}, [self = shared_from_this()](std::error_code error) {
            // A refusal has made the round trip as well.
            self->end(!error || error == asio::error::connection_refused);
        });
    }

    void end(bool answered) {
        // Closing and cancelling below call the remaining handlers, and a late one may come back
        // here; the first outcome stands.
        if (done) return;
        const std::chrono::duration<double, std::milli> taken = Clock::now() - _begin;
        // Rounded to the nearest, but at least 1, since 0 stands for no answer: 12.6 ms gives 13
        // and 0.2 ms gives 1. It is stored before done, so whoever sees done reads the final
        // number.
        milliseconds = answered ? std::max(1, static_cast<int>(taken.count() + 0.5)) : 0;
        done = true;
        std::error_code none;
        _timer.cancel();
        _echo.close(none);
        _connection.close(none);
    }

    asio::steady_timer _timer{ioThread()};
    datagram_protocol::socket _echo{ioThread()};
    tcp::socket _connection{ioThread()};
    std::array<char, 64> _answer{};
    Clock::time_point _begin;
};

PingScript script;

}  // namespace

struct Ping::State : Arriving {
    bool takeOver() override {
        // Without an echo the script has already given the number, and the first call finishes the
        // ping.
        if (echo && !echo->done) return false;
        if (echo) milliseconds = echo->milliseconds;
        done = true;
        return true;
    }

    std::shared_ptr<Echo> echo;
    bool done = false;
    int milliseconds = 0;
};

Ping::Ping(const std::string& address) : _state(std::make_shared<State>()) {
    if (script) {
        _state->milliseconds = script(address);
    } else {
        _state->echo = std::make_shared<Echo>();
        _state->echo->start(address);
    }
    watchArrivals(_state);
}

bool Ping::done() const {
    return _state->done;
}
int Ping::milliseconds() const {
    return _state->done ? _state->milliseconds : 0;
}

void setPingScript(PingScript answers) {
    script = std::move(answers);
}

namespace {
std::optional<Reachability> fixed_reachability;
}

Reachability reachability() {
    if (fixed_reachability) return *fixed_reachability;
    ifaddrs* all = nullptr;
    if (::getifaddrs(&all) != 0) return Reachability::none;
    bool up = false;
    for (const ifaddrs* at = all; at; at = at->ifa_next) {
        constexpr unsigned needed = IFF_UP | IFF_RUNNING;
        const bool has_address =
            at->ifa_addr && (at->ifa_addr->sa_family == AF_INET || at->ifa_addr->sa_family == AF_INET6);
        // One interface is enough if it is up, running, has an IPv4 or IPv6 address and isn't the
        // loopback. Whether a server can be reached through it isn't tested.
        up = up || (has_address && (at->ifa_flags & needed) == needed && !(at->ifa_flags & IFF_LOOPBACK));
    }
    ::freeifaddrs(all);
    return up ? Reachability::local : Reachability::none;
}

void setReachability(std::optional<Reachability> fixed) {
    fixed_reachability = fixed;
}

}  // namespace tarnhold::engine
