/*
 * Passes bytes between clients and a local server with random delays and cuts. The constructor's
 * function serves one connection, with one carry() for each direction, the way back on a thread of
 * its own. Tests reach a connection by its number, which leads through _clients to the client's
 * socket. The lock guards all that the threads share and is never held while they sleep, read or
 * write.
 */
#include "support/SlowRoad.h"

#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace tarnhold::support {

SlowRoad::SlowRoad(int server_port, double longest_delay)
    : _server_port(server_port), _longest_delay(longest_delay), _entry([this](int client) {
          const int server = LoopbackServer::connect(_server_port);
          std::unique_lock guard(_lock);
          // Taken under the same lock as the push, so the number is the client's place in the
          // list.
          const std::size_t number = _clients.size();
          _clients.push_back(client);
          // carry() takes the lock itself, so holding it here would block both directions.
          guard.unlock();
          std::thread back([&] { carry(server, client); });
          carry(client, server);
          back.join();
          ::close(server);
          guard.lock();
          // From here on the number leads to no socket, as the system may give the old one to
          // another connection. Ask hasCarried() before that.
          _clients[number] = -1;
      }) {}

// Shutting down the client's socket ends the read in one carry(), whose own shutdowns then end the
// other. A number that hasn't connected yet throws std::out_of_range.
void SlowRoad::cut(int number) {
    std::lock_guard guard(_lock);
    ::shutdown(_clients.at(number), SHUT_RDWR);
}

void SlowRoad::block(int number, std::string from) {
    std::lock_guard guard(_lock);
    _blocked_from[_clients.at(number)] = std::move(from);
}

bool SlowRoad::hasCarried(int number, std::string_view bytes) {
    std::lock_guard guard(_lock);
    // carry() files bytes under the socket they went to, so the client's socket finds what the
    // server sent.
    return _carried[_clients.at(number)].find(bytes) != std::string::npos;
}

int SlowRoad::connections() {
    std::lock_guard guard(_lock);
    return static_cast<int>(_clients.size());
}

double SlowRoad::random() {
    std::lock_guard guard(_lock);
    return std::uniform_real_distribution<double>(0, 1)(_random);
}

// How many of the bytes may go there.
std::size_t SlowRoad::passing(int to, std::string_view bytes) {
    std::lock_guard guard(_lock);
    const auto blocked = _blocked_from.find(to);
    const std::size_t end = blocked == _blocked_from.end() ? bytes.npos : bytes.find(blocked->second);
    if (end == bytes.npos) return bytes.size();
    // With "OK" blocked, "abcOKd" lets 3 bytes pass. The empty text is then found at 0 in each
    // later read, so none of those pass.
    blocked->second.clear();  // which all that follows begins with
    return end;
}

// What arrives during a delay waits for the next one as well: each is half as long as the longest.
void SlowRoad::carry(int from, int to) {
    for (std::string bytes; !(bytes = LoopbackServer::read(from)).empty();) {
        bytes.resize(passing(to, bytes));
        std::this_thread::sleep_for(std::chrono::duration<double>(random() * _longest_delay / 2));
        const auto cut = static_cast<std::size_t>(random() * static_cast<double>(bytes.size()));
        LoopbackServer::write(to, std::string_view(bytes).substr(0, cut));
        LoopbackServer::write(to, std::string_view(bytes).substr(cut));
        // Recorded after both writes, so hasCarried() doesn't report bytes that are still delayed.
        std::lock_guard guard(_lock);
        _carried[to] += bytes;
    }
    ::shutdown(to, SHUT_RDWR);
    ::shutdown(from, SHUT_RDWR);
}

}  // namespace tarnhold::support
