#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <utility>

#include "engine/objects/Component.h"
#include "engine/objects/Ref.h"

namespace tarnhold::engine {

// Calls one of the component's operations by name after so many seconds of game time; 0: in the next
// frame. Hidden nodes are reached as well. The call ends with its component.
void after(Ref<Component> host, double seconds, std::string_view operation);
// All that wait under this name.
void cancel(Ref<Component> host, std::string_view operation);
bool pending(Ref<Component> host, std::string_view operation);

class DelayedCalls {
public:
    void add(Component& host, double seconds, const Operation& operation);
    // Those that are due, by time.
    void frame();

private:
    struct Host {
        Ref<Component> component;
        std::int64_t since = 0;  // the frame of the request
    };
    // Which operation it is, and whether it still counts, the component knows.
    std::map<std::pair<std::int64_t, int>, Host> _due;  // by time, then number
    int _last_number = 0;
};

}  // namespace tarnhold::engine
