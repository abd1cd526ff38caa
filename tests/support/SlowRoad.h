#pragma once

#include <map>
#include <mutex>
#include <random>
#include <string>
#include <string_view>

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
    // Of what the server sends over that connection, nothing arrives from the first of these bytes on.
    void block(int number, std::string from);
    // Whether these bytes of the server have arrived over that connection.
    bool hasCarried(int number, std::string_view bytes);
    int connections();

private:
    void carry(int from, int to);
    std::size_t passing(int to, std::string_view bytes);
    double random();

    const int _server_port;
    const double _longest_delay;  // in seconds
    std::mutex _lock;
    std::mt19937 _random{5};
    std::vector<int> _clients;                 // their sockets; -1 once closed
    std::map<int, std::string> _blocked_from;  // by the client's socket
    std::map<int, std::string> _carried;       // all that it was sent
    LoopbackServer _entry;
};

}  // namespace tarnhold::support
