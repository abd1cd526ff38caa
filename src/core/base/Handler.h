#pragma once

#include <functional>
#include <utility>

namespace tarnhold {

// A callback that can be compared, cancelled or registered once: equal when owner and id are equal.
template <class... Args>
struct Handler {
    const void* owner = nullptr;
    int id = 0;
    std::function<void(Args...)> call;

    void operator()(Args... args) const {
        if (call) call(std::forward<Args>(args)...);
    }
    explicit operator bool() const { return static_cast<bool>(call); }
    friend bool operator==(const Handler& a, const Handler& b) { return a.owner == b.owner && a.id == b.id; }
};

}  // namespace tarnhold
