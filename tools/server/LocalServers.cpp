#include "server/LocalServers.h"

namespace tarnhold::server {

LocalServers::LocalServers() = default;

LocalServers::~LocalServers() {
    _thread.run([&] { _roles.clear(); });
}

}  // namespace tarnhold::server
