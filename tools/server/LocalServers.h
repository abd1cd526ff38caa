#pragma once

#include <memory>
#include <vector>

#include "server/Complaints.h"
#include "server/ServerThread.h"
#include "server/battle/BattleServer.h"

namespace tarnhold::server {

// The servers of the game on this machine, reached over the loopback address only: peers for tests, and
// for playing without a network.
class LocalServers {
public:
    struct Settings {
        BattleSettings battle;
    };
    explicit LocalServers(const Settings& settings);
    ~LocalServers();

    const std::vector<std::unique_ptr<Role>>& roles() const { return _roles; }
    BattleServer& battle() const { return *_battle; }
    // Does something with the roles, on their thread.
    void run(const std::function<void()>& step) { _thread.run(step); }
    // empty as long as the client does everything right
    std::vector<std::string> complaints() const { return _complaints.all(); }

private:
    template <class T, class... Args>
    T* add(Args&&... args);

    Complaints _complaints;
    Players _players;
    ServerThread _thread;
    std::vector<std::unique_ptr<Role>> _roles;
    BattleServer* _battle = nullptr;
};

}  // namespace tarnhold::server
