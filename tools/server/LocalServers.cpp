#include "server/LocalServers.h"

#include <asio/io_context.hpp>

namespace tarnhold::server {

template <class T, class... Args>
T* LocalServers::add(Args&&... args) {
    auto role = std::make_unique<T>(_thread.context(), std::forward<Args>(args)...);
    T* added = role.get();
    _roles.push_back(std::move(role));
    return added;
}

LocalServers::LocalServers(const Settings& settings) {
    _thread.run([&] {  //
        _battle = add<BattleServer>(_players, _complaints, settings.battle);
    });
}

LocalServers::~LocalServers() {
    _thread.run([&] { _roles.clear(); });
}

}  // namespace tarnhold::server
