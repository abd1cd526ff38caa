#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "core/Fields.h"
#include "engine/FieldTypes.h"
#include "engine/Operations.h"

namespace tarnhold::engine {

class Component;

enum Callbacks : std::uint8_t { on_start = 1, on_fixed_step = 2, on_frame = 4, on_late_frame = 8 };

// What it means to the picture, so that drawing needs no casts.
enum class Role : std::uint8_t { none, graphic, renderer, canvas, group, mask };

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
    Role role = Role::none;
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
