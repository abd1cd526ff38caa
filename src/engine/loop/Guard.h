#pragma once

#include <string>
#include <string_view>

#include "core/base/Log.h"
#include "engine/objects/Component.h"

namespace tarnhold::engine {

// Runs one callback of a component: an error ends that call only, and the log tells class and operation.
template <class F>
void guard(const Component& component, std::string_view operation, F&& call) {
    try {
        call();
    } catch (...) {
        guarded(std::string(component.type().name) + "." + std::string(operation), [] { throw; });
    }
}

}  // namespace tarnhold::engine
