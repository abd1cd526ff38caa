/*
 * Server addresses are pinged one after another, and the one with the shortest time goes to the
 * callback. Since each ping is awaited before the next begins, the waits add up over the list. The
 * callback runs once, after the last address.
 */
#include "net/tcp/PingChecker.h"

#include <string_view>
#include <vector>

#include "core/base/Log.h"
#include "engine/network/Ping.h"
#include "engine/network/Socket.h"

namespace tarnhold::PingChecker {
namespace {

// "10.0.0.1" of "http://10.0.0.1:8080/path"
std::string hostOf(std::string_view address) {
    const std::size_t scheme = address.find("://");
    if (scheme != address.npos) address.remove_prefix(scheme + 3);
    address = address.substr(0, address.find_first_of("/?#"));
    // Without an '@' rfind gives npos, and npos + 1 wraps to 0, so nothing is removed.
    address.remove_prefix(address.rfind('@') + 1);
    // Brackets hold an IPv6 address, whose own colons must not be taken for the port's: "[::1]:80"
    // gives "::1".
    if (address.starts_with('[')) return std::string(address.substr(1, address.find(']') - 1));
    return std::string(address.substr(0, address.find(':')));
}

std::vector<std::string> textsOf(const JsonArray& list) {
    std::vector<std::string> texts;
    guarded("server addresses", [&] {
        for (int i = 0; i < list.size(); ++i) texts.push_back(list.getString(i));
    });
    return texts;
}

}  // namespace

engine::Routine check(JsonArray address_list, std::function<void(const std::string& best)> callback) {
    std::string best;
    int best_time = 10000;
    for (const std::string& address : textsOf(address_list)) {
        const auto found = engine::resolve(hostOf(address));
        if (found.empty()) continue;
        const engine::Ping ping(found.front());
        co_await ping;
        // The start value of best_time is also the limit. On a tie the earlier address stays.
        if (ping.milliseconds() <= 0 || ping.milliseconds() >= best_time) continue;
        best = address;
        best_time = ping.milliseconds();
    }
    callback(best);
}

}  // namespace tarnhold::PingChecker
