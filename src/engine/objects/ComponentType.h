#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "core/base/Fields.h"
#include "engine/objects/FieldTypes.h"
#include "engine/objects/Operations.h"

namespace tarnhold::engine {

class Component;

enum Callbacks : std::uint8_t { on_start = 1, on_fixed_step = 2, on_frame = 4, on_late_frame = 8, on_draw = 16 };

// What it means to the picture and to layouts, so that neither needs casts.
enum class Role : std::uint8_t { none, graphic, renderer, canvas, group, mask, camera, layout, element };

inline constexpr Float2 whole_parent{-1, -1};

// What the engine knows of a component class.
struct ComponentType {
    // The fields that one class of the line adds.
    struct Fields {
        std::span<const Field> own;
        void* (*record)(Component&) = nullptr;
        bool makes_parts = false;  // the class itself makes what these refer to, where no file has
    };

    static inline std::size_t count = 0;
    std::size_t number = count++;
    std::string_view name;
    std::unique_ptr<Component> (*make)() = nullptr;  // null for abstract classes
    std::uint8_t callbacks = 0;                      // those that it answers
    Role role = Role::none;
    bool (*matches)(Component&) = nullptr;  // it is of this class or one that inherits it

    // A class states these as constants of the same names.
    Float2 natural_size;      // of a node that has no "@rect"; whole_parent
    bool acts_below = false;  // one that a field refers to lies on the node of the component that has the field

    // Its own first, then those of its bases.
    std::vector<Fields> fields;
    std::vector<Operation> calls;
    std::vector<Operation> buttons;
    // "open: OnShowComplete; step: 1 2", see CUES.
    std::vector<std::string_view> cues;

    // null for a name that isn't listed
    const Operation* findCall(std::string_view operation) const;
};

// Each folder lists its component classes in one registerTypes() that main calls. They can then be
// found by name.
void registerType(const ComponentType& type);
const ComponentType* findType(std::string_view name);
std::vector<const ComponentType*> allTypes();

// What an animator sends at the end of a state that no clip describes, so that a flow that waits for it goes on. A
// number stands for OnAnimationProcess.
struct Cue {
    std::string_view operation;
    int number = 0;
    bool has_number = false;
};
// In the order in which the state sends them.
std::vector<Cue> cuesOf(const ComponentType& type, std::string_view state);
// All states that the cues of a class name.
std::vector<std::string_view> cueStates(const ComponentType& type);

// What a folder's registered classes lack: the class of a reference that isn't registered, an OnAnim or OnTime
// operation that no cue raises. For tests.
std::vector<std::string> typeFaults();

}  // namespace tarnhold::engine
