#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "core/Fields.h"
#include "engine/Operations.h"

namespace tarnhold::engine {

class Component;

// The name of a class without its namespaces.
template <class T>
constexpr std::string_view className() {
    const std::string_view text = __PRETTY_FUNCTION__;  // "... [T = tarnhold::UIShop]"
    const std::size_t from = text.find("T = ") + 4;
    const std::string_view name = text.substr(from, text.size() - from - 1);
    const std::size_t scope = name.substr(0, name.find('<')).rfind("::");
    return scope == name.npos ? name : name.substr(scope + 2);
}

enum Callbacks : std::uint8_t { on_start = 1, on_fixed_step = 2, on_frame = 4, on_late_frame = 8 };

// What the engine knows of a component class.
struct ComponentType {
    // The fields that one class of the line adds.
    struct Fields {
        std::span<const Field> own;
        void* (*record)(Component&) = nullptr;
    };

    std::string_view name;
    std::unique_ptr<Component> (*make)() = nullptr;  // null for abstract classes
    std::uint8_t callbacks = 0;                      // those that it answers
    // Its own first, then those of its bases.
    std::vector<Fields> fields;
    std::vector<Operation> calls;
    std::vector<Operation> buttons;

    // null for a name that isn't listed
    const Operation* findCall(std::string_view operation) const;
};

// Each folder lists its component classes in one registerTypes() that main calls. They can then be
// found by name.
void registerType(const ComponentType& type);
const ComponentType* findType(std::string_view name);

}  // namespace tarnhold::engine
