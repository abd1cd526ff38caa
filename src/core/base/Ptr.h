#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "core/base/Error.h"

namespace tarnhold {

// A link that owns nothing and may be none; using none is an error that can be caught.
// Links to the actors of a match do more: see match/ActorPtr.h.
template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    Ptr(T* object) : _object(object) { refuseCounted(); }
    template <class U>
        requires std::is_convertible_v<U*, T*>
    Ptr(const Ptr<U>& other) : _object(other.get()) {}

    T* get() const { return _object; }
    explicit operator bool() const { return _object != nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        refuseCounted();
        if (!_object) throw NoObject();
        return *_object;
    }

    friend bool operator==(const Ptr& a, const Ptr& b) { return a._object == b._object; }

private:
    static void refuseCounted() {
        constexpr bool is_counted = requires { typename T::LinksAreCounted; };
        static_assert(!is_counted, "this link would not keep its actor: include match/Forward.h, list the class there");
    }

    T* _object = nullptr;
};

// A shared object; using none is an error that can be caught.
template <class T>
class Shared : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Shared() = default;
    Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!this->get()) throw NoObject();
        return *this->get();
    }
};

template <class T, class... Args>
Shared<T> makeShared(Args&&... args) {
    return Shared<T>(std::make_shared<T>(std::forward<Args>(args)...));
}

// A row of a design table. It shares the count of its table's block, so a held row outlives a reload.
template <class T>
using Row = Shared<const T>;

}  // namespace tarnhold

template <class T>
struct std::hash<tarnhold::Ptr<T>> {
    std::size_t operator()(const tarnhold::Ptr<T>& p) const { return std::hash<T*>()(p.get()); }
};
template <class T>
struct std::hash<tarnhold::Shared<T>> {
    std::size_t operator()(const tarnhold::Shared<T>& p) const { return std::hash<T*>()(p.get()); }
};
