#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "core/base/Handler.h"
#include "core/base/Log.h"
#include "engine/objects/Ref.h"

namespace tarnhold::engine {

// Handlers of one event, called in the order in which they were added. They may add and remove others, and
// destroy any object, while the list is walked.
template <class... Args>
class HandlerList {
public:
    // In place of an equal one, if there is one. Stays until removed.
    void add(Handler<Args...> handler) { put({std::move(handler), {}}); }
    // Ends with its owner.
    template <class T>
    void add(Ref<T> owner, int id, std::function<void(Args...)> call) {
        put({{owner.get(), id, std::move(call)}, owner});
    }
    // The only one from now on.
    void set(Handler<Args...> handler) {
        clear();
        add(std::move(handler));
    }
    void remove(const void* owner, int id) { std::erase(_entries, Entry{{owner, id, {}}, {}}); }
    void clear() { _entries.clear(); }
    bool empty() const { return _entries.empty(); }

    // Handlers that are removed or destroyed during the walk aren't called any more.
    void operator()(Args... args) {
        std::erase_if(_entries, [](const Entry& entry) { return entry.isGone(); });
        for (const Entry& entry : std::vector(_entries)) {
            const bool listed = std::find(_entries.begin(), _entries.end(), entry) != _entries.end();
            if (listed && !entry.isGone()) guarded("handler", [&] { entry.handler(args...); });
        }
    }

private:
    struct Entry {
        Handler<Args...> handler;
        Handle owner;

        bool isGone() const { return owner.id() != 0 && !owner.object(); }
        friend bool operator==(const Entry& a, const Entry& b) { return a.handler == b.handler; }
    };

    void put(Entry entry) {
        const auto equal = std::find(_entries.begin(), _entries.end(), entry);
        if (equal == _entries.end())
            _entries.push_back(std::move(entry));
        else
            *equal = std::move(entry);
    }

    std::vector<Entry> _entries;
};

}  // namespace tarnhold::engine
