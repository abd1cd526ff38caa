#pragma once

#include <string>

namespace tarnhold::server {

// One of the servers that the client talks to. It lives on the thread of its LocalServers, where all roles
// may call each other: none needs a lock.
class Role {
public:
    virtual ~Role() = default;

    virtual std::string name() const = 0;
    int port() const { return _port; }

protected:
    int _port = 0;  // on the loopback address
};

}  // namespace tarnhold::server
