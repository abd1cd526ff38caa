#pragma once

#include <memory>
#include <vector>

#include "server/Complaints.h"
#include "server/Role.h"
#include "server/ServerThread.h"

namespace tarnhold::server {

// The servers of the game on this machine, reached over the loopback address only: peers for tests, and
// for playing without a network.
class LocalServers {
public:
    LocalServers();
    ~LocalServers();

    const std::vector<std::unique_ptr<Role>>& roles() const { return _roles; }
    const Complaints& complaints() const { return _complaints; }

private:
    Complaints _complaints;
    ServerThread _thread;
    std::vector<std::unique_ptr<Role>> _roles;
};

}  // namespace tarnhold::server
