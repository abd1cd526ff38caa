#pragma once

#include <mutex>
#include <random>

#include "support/LoopbackServer.h"

namespace tarnhold::support {

// A way to a server on this machine on which bytes take their time, a different one each, and arrive in
// pieces. Connect to its port instead of the server's.
class SlowRoad {
public:
    SlowRoad(int server_port, double longest_delay);

    int port() const { return _entry.port(); }
    // Ends the connection that came as the n-th, from 0, with all that is on its way.
    void cut(int number);
    int connections();

private:
    void carry(int from, int to);
    double random();

    const int _server_port;
    const double _longest_delay;  // in seconds
    std::mutex _lock;
    std::mt19937 _random{5};
    std::vector<int> _clients;  // their sockets; -1 once closed
    LoopbackServer _entry;
};

}  // namespace tarnhold::support
