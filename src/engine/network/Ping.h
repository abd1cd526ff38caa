#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace tarnhold::engine {

// The round trip to an address ("10.0.0.1"): an ICMP echo where the system allows it, else the time of
// a TCP connect. Ends after 10 s. What it shows changes only between two frames' callbacks.
class Ping {
public:
    explicit Ping(const std::string& address);

    bool done() const;
    int milliseconds() const;  // 0 or less: no answer

private:
    struct State;
    std::shared_ptr<State> _state;
};

// Answers by address in place of the network; none: the network again.
using PingScript = std::function<int(const std::string& address)>;
void setPingScript(PingScript answers);

enum class Reachability { none, carrier, local };
Reachability reachability();
void setReachability(std::optional<Reachability> fixed);

}  // namespace tarnhold::engine
