/*
 * Keeps complaints as lines such as "battle: message 7 isn't known", behind a lock, so that
 * another thread can take a copy while servers still add some.
 */
#include "server/Complaints.h"

#include "core/base/Log.h"

namespace tarnhold::server {

void Complaints::add(std::string_view role, std::string_view text) {
    const std::string line = std::string(role) + ": " + std::string(text);
    logWarning(line);
    std::lock_guard guard(_lock);
    _texts.push_back(line);
}

std::vector<std::string> Complaints::all() const {
    std::lock_guard guard(_lock);
    return _texts;
}

}  // namespace tarnhold::server
