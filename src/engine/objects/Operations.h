#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "core/base/Fields.h"
#include "engine/assets/Asset.h"
#include "engine/objects/Ref.h"

// Operations by name: what messages, clips and delayed calls of a component class reach, and what the
// controls of its scene press. Those of its bases count as well.
//
//     struct UIFoo : UIBase {
//         CALLS(UIFoo, OnAnimationProcess, (OnItem, [](UIFoo& foo, int i) { foo.OnItem(i, true); }))
//         BUTTONS(UIFoo, OnBtnClose)
//     };

namespace tarnhold::engine {

class Component;
class Node;

// What a cue hands over besides a plain value.
struct CueEvent {
    float number = 0;
    Shared<Asset> asset;
};

using MessageValue = std::variant<std::monostate, int, float, bool, std::string, Ref<Node>, Shared<Asset>, CueEvent>;

struct Operation {
    std::string_view name;
    bool takes_int = false;
    void (*call)(Component& target, const MessageValue& value) = nullptr;
};

namespace operations {

[[noreturn]] void refuse(std::string_view wanted);

// The value as the operation's parameter: an int also serves a float, and an asset any class that it has.
template <class T>
T valueAs(const MessageValue& value) {
    if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(valueAs<int>(value));
    } else if constexpr (std::is_same_v<T, float>) {
        if (const int* number = std::get_if<int>(&value)) return static_cast<float>(*number);
        if (const float* number = std::get_if<float>(&value)) return *number;
        refuse("a number");
    } else if constexpr (std::is_constructible_v<Shared<Asset>, T>) {
        const auto* asset = std::get_if<Shared<Asset>>(&value);
        if (asset) return T(std::dynamic_pointer_cast<typename T::element_type>(*asset));
        refuse("an asset");
    } else {
        if (const T* same = std::get_if<T>(&value)) return *same;
        refuse("another value");
    }
}

template <class Class, class... Parameter>
struct Caller {
    static_assert(sizeof...(Parameter) <= 1, "an operation called by name has one parameter at most");
    static constexpr bool takes_int = (std::is_same_v<std::remove_cvref_t<Parameter>, int> || ...);

    template <auto operation>
    static void call(Component& target, const MessageValue& value) {
        std::invoke(operation, static_cast<Class&>(target), valueAs<std::remove_cvref_t<Parameter>>(value)...);
    }
};

template <class Class, class R, class C, class... A>
Caller<Class, A...> callerOf(R (C::*)(A...));
template <class Class, class R, class C, class... A>
Caller<Class, A...> callerOf(R (C::*)(A...) const);
// the call operator of a lambda that takes the component first
template <class Class, class R, class L, class... A>
Caller<Class, A...> callerOfLambda(R (L::*)(Class&, A...) const);

template <class Class, auto operation>
constexpr Operation describe(std::string_view name) {
    using F = decltype(operation);
    if constexpr (std::is_member_function_pointer_v<F>) {
        using With = decltype(callerOf<Class>(operation));
        return {name, With::takes_int, &With::template call<operation>};
    } else {
        using With = decltype(callerOfLambda<Class>(&F::operator()));
        return {name, With::takes_int, &With::template call<operation>};
    }
}

}  // namespace operations
}  // namespace tarnhold::engine

#define CALLS(Class, ...) TARNHOLD_OPERATIONS(Class, callsOwner, ownCalls, __VA_ARGS__)
#define BUTTONS(Class, ...) TARNHOLD_OPERATIONS(Class, buttonsOwner, ownButtons, __VA_ARGS__)

// The friend finds the class next above another one that has such a list.
#define TARNHOLD_OPERATIONS(Class, owner, list, ...)                                                              \
    template <class Below>                                                                                        \
        requires(!std::is_same_v<Below, Class>)                                                                   \
    friend std::type_identity<Class> owner(const Class*, std::type_identity<Below>) {                             \
        return {};                                                                                                \
    }                                                                                                             \
    template <class Self = Class>                                                                                 \
    static std::span<const ::tarnhold::engine::Operation> list() {                                                \
        static constexpr auto own =                                                                               \
            std::to_array<::tarnhold::engine::Operation>({TARNHOLD_EACH(TARNHOLD_OPERATION, Self, __VA_ARGS__)}); \
        return own;                                                                                               \
    }

#define TARNHOLD_OPERATION(Class, entry) TARNHOLD_JOIN(TARNHOLD_OPERATION_, TARNHOLD_IN_BRACKETS(entry))(Class, entry)
#define TARNHOLD_OPERATION_0(Class, name) ::tarnhold::engine::operations::describe<Class, &Class::name>(#name)
#define TARNHOLD_OPERATION_1(Class, entry) TARNHOLD_OPERATION_AS(Class, TARNHOLD_OPEN entry)
#define TARNHOLD_OPERATION_AS(...) TARNHOLD_OPERATION_AS_(__VA_ARGS__)
#define TARNHOLD_OPERATION_AS_(Class, name, ...) ::tarnhold::engine::operations::describe<Class, __VA_ARGS__>(#name)
