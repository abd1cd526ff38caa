#pragma once

#include <memory>
#include <vector>

#include "engine/loop/DelayedCalls.h"
#include "engine/loop/Routines.h"

namespace tarnhold::engine {

// What runs on behalf of a component.
struct ComponentWork {
    struct DelayedCall {
        int number;
        const Operation* operation;
    };

    std::vector<std::shared_ptr<RoutineTask>> routines;
    std::vector<DelayedCall> calls;

    static ComponentWork& of(Component& component) {
        if (!component._work) component._work = std::make_unique<ComponentWork>();
        return *component._work;
    }
    // null when it never had any, or is gone
    static ComponentWork* find(Ref<Component> component) { return component ? component->_work.get() : nullptr; }
};

void endRoutines(Component& component);
void cancelCalls(Component& component);

}  // namespace tarnhold::engine
