#pragma once

#include <concepts>

#include "core/base/Ptr.h"

// Ptr<LogicActor> keeps its actor: one that has left the field is freed at the start of the first frame in which no
// Ptr leads to it. References and bare pointers to actors are good until the next frame begins, and no longer.
// When the room ends its actors end, held or not, and what is left of their links reads as none.

namespace tarnhold {

class LogicActor;

// The classes that a Ptr may name; Forward.h lists them.
template <class T>
inline constexpr bool is_actor_class = false;

template <class T, class... Listed>
concept OneOf = (std::same_as<T, Listed> || ...);

template <class T>
concept ActorClass = is_actor_class<std::remove_const_t<T>>;

// What all links to one actor share. It lasts as long as they do, so a later actor is never taken for this one.
// Links are counted without a lock: they belong to the thread that steps the room.
class ActorAnchor {
public:
    ActorAnchor(const ActorAnchor&) = delete;
    ActorAnchor& operator=(const ActorAnchor&) = delete;

    // The actor's own end of its links.
    class Owner {
    public:
        explicit Owner(LogicActor& actor);
        ~Owner();
        Owner(const Owner&) = delete;
        Owner& operator=(const Owner&) = delete;

        ActorAnchor& get() const { return *_anchor; }
        bool isHeld() const { return _anchor->_links > 1; }

    private:
        ActorAnchor* _anchor;
    };

    static ActorAnchor& of(const LogicActor& actor);
    LogicActor* actor() const { return _actor; }
    void hold() { ++_links; }
    void release() {
        if (--_links == 0) destroy();
    }

private:
    explicit ActorAnchor(LogicActor& actor) : _actor(&actor) {}
    void destroy();

    LogicActor* _actor;
    int _links = 1;  // the owner is one of them
};

template <ActorClass T>
class Ptr<T> {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* actor) : _anchor(actor ? held(&ActorAnchor::of(*actor)) : nullptr) {}
    Ptr(const Ptr& other) : _anchor(held(other._anchor)) {}
    Ptr(Ptr&& other) noexcept : _anchor(std::exchange(other._anchor, nullptr)) {}
    template <ActorClass U>
        requires std::convertible_to<U*, T*>
    Ptr(const Ptr<U>& other) : _anchor(held(other._anchor)) {}
    Ptr& operator=(Ptr other) noexcept {
        std::swap(_anchor, other._anchor);
        return *this;
    }
    ~Ptr() {
        if (_anchor) _anchor->release();
    }

    T* get() const { return _anchor ? static_cast<T*>(_anchor->actor()) : nullptr; }
    explicit operator bool() const { return _anchor && _anchor->actor(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!*this) throw NoObject();
        return *get();
    }

    // Links that were made of the same actor are equal, so they stay usable as keys.
    friend bool operator==(const Ptr& a, const Ptr& b) { return a._anchor == b._anchor; }
    friend bool operator==(const Ptr& a, std::nullptr_t) { return !a; }

private:
    template <class>
    friend class Ptr;
    friend struct std::hash<Ptr>;

    static ActorAnchor* held(ActorAnchor* anchor) {
        if (anchor) anchor->hold();
        return anchor;
    }

    ActorAnchor* _anchor = nullptr;
};

}  // namespace tarnhold

template <tarnhold::ActorClass T>
struct std::hash<tarnhold::Ptr<T>> {
    std::size_t operator()(const tarnhold::Ptr<T>& link) const { return std::hash<void*>()(link._anchor); }
};
