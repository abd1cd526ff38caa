#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace tarnhold::server {

// What clients sent that a right client never sends. A test that ends with any of them has found a fault;
// texts name fields and kinds, never values, which may be secret.
class Complaints {
public:
    void add(std::string_view role, std::string_view text);
    std::vector<std::string> all() const;

private:
    mutable std::mutex _lock;
    std::vector<std::string> _texts;
};

}  // namespace tarnhold::server
