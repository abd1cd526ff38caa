#pragma once

#include <concepts>
#include <cstddef>
#include <functional>

#include "core/base/Error.h"
#include "engine/objects/Object.h"

namespace tarnhold::engine {

// What all handles hold, whatever class they are for.
class Handle {
public:
    Handle() = default;
    explicit Handle(const Object& object) : _place(object._place), _id(object._id) {}

    int id() const { return _id; }
    Object* object() const {
        const Object::Place& place = Object::places[_place];
        return place.id == _id ? place.object : nullptr;
    }

private:
    std::uint32_t _place = 0;
    int _id = 0;
};

// A handle to a node or component. It reads as none once the object is destroyed, and using none
// throws NoObject. Two handles are equal when they were made of the same object, so they stay usable
// as keys; comparing with nullptr asks whether there is an object. Copies may lie on any thread, only
// the main thread may look at the object.
template <class T>
class Ref : public Handle {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Ref(U* object) : Handle(object ? Handle(*object) : Handle()) {}
    template <class U>
        requires(std::convertible_to<U*, T*> && !std::same_as<U, T>)
    Ref(const Ref<U>& other) : Handle(other) {}

    T* get() const { return static_cast<T*>(object()); }
    explicit operator bool() const { return object() != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (T* object = get()) return *object;
        throw NoObject();
    }

    // The same object as another class; none when it isn't one.
    template <class U>
    Ref<U> as() const {
        return Ref<U>(dynamic_cast<U*>(get()));
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.id() == b.id(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace tarnhold::engine

template <class T>
struct std::hash<tarnhold::engine::Ref<T>> {
    std::size_t operator()(const tarnhold::engine::Ref<T>& ref) const { return std::hash<int>()(ref.id()); }
};
