#include "support/SlowRoad.h"

#include <sys/socket.h>
#include <unistd.h>

#include <chrono>

namespace tarnhold::support {

SlowRoad::SlowRoad(int server_port, double longest_delay)
    : _server_port(server_port), _longest_delay(longest_delay), _entry([this](int client) {
          const int server = LoopbackServer::connect(_server_port);
          std::unique_lock guard(_lock);
          const std::size_t number = _clients.size();
          _clients.push_back(client);
          guard.unlock();
          std::thread back([&] { carry(server, client); });
          carry(client, server);
          back.join();
          ::close(server);
          guard.lock();
          _clients[number] = -1;
      }) {}

void SlowRoad::cut(int number) {
    std::lock_guard guard(_lock);
    ::shutdown(_clients.at(number), SHUT_RDWR);
}

int SlowRoad::connections() {
    std::lock_guard guard(_lock);
    return static_cast<int>(_clients.size());
}

double SlowRoad::random() {
    std::lock_guard guard(_lock);
    return std::uniform_real_distribution<double>(0, 1)(_random);
}

// What arrives during a delay waits for the next one as well: each is half as long as the longest.
void SlowRoad::carry(int from, int to) {
    for (std::string bytes; !(bytes = LoopbackServer::read(from)).empty();) {
        std::this_thread::sleep_for(std::chrono::duration<double>(random() * _longest_delay / 2));
        const auto cut = static_cast<std::size_t>(random() * static_cast<double>(bytes.size()));
        LoopbackServer::write(to, std::string_view(bytes).substr(0, cut));
        LoopbackServer::write(to, std::string_view(bytes).substr(cut));
    }
    ::shutdown(to, SHUT_RDWR);
    ::shutdown(from, SHUT_RDWR);
}

}  // namespace tarnhold::support
