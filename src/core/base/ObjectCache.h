#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "core/base/OrderedMap.h"

namespace tarnhold {

// A pool of reusable objects, for any thread. What was taken comes back by itself when its holder lets
// go of it; the object that came back last is handed out first. A pool outlives what it handed out.
template <class T>
class ObjectCache {
public:
    using Action = std::function<void(T&)>;
    struct GiveBack {
        ObjectCache* cache = nullptr;
        void operator()(T* object) const { cache->Push(std::unique_ptr<T>(object)); }
    };
    using Taken = std::unique_ptr<T, GiveBack>;

    // The actions run outside the pool's lock, on the thread that takes or gives back.
    explicit ObjectCache(Action action_pop = {}, Action action_push = {})
        : _action_pop(std::move(action_pop)), _action_push(std::move(action_push)) {}
    ObjectCache(const ObjectCache&) = delete;
    ObjectCache& operator=(const ObjectCache&) = delete;

    Taken Pop() {
        std::unique_ptr<T> object = takeIdle();
        if (!object) object = std::make_unique<T>();
        Taken taken(object.release(), GiveBack{this});
        if (_action_pop) _action_pop(*taken);
        return taken;
    }

private:
    std::unique_ptr<T> takeIdle() {
        std::lock_guard guard(_lock);
        if (_idle.empty()) return nullptr;
        std::unique_ptr<T> object = std::move(_idle.back());
        _idle.pop_back();
        return object;
    }

    void Push(std::unique_ptr<T> object) {
        if (_action_push) _action_push(*object);
        std::lock_guard guard(_lock);
        _idle.push_back(std::move(object));
    }

    std::mutex _lock;
    std::vector<std::unique_ptr<T>> _idle;
    Action _action_pop;
    Action _action_push;
};

// The pool that everybody shares who asks for the same type. It lives as long as the process: objects
// may still come back while statics are destroyed.
struct ObjectFactory {
    template <class T>
    static ObjectCache<T>& GetCache() {
        static ObjectCache<T>& cache = *new ObjectCache<T>;
        return cache;
    }
    template <class T>
    static typename ObjectCache<T>::Taken Pop() {
        return GetCache<T>().Pop();
    }
};

// Lists and maps that keep the room they grew to. They are empty when taken.
template <class Container>
struct ContainerCache {
    using Taken = typename ObjectCache<Container>::Taken;
    static Taken Pop() {
        static auto& cache = *new ObjectCache<Container>({}, [](Container& container) { container.clear(); });
        return cache.Pop();
    }
};
template <class T>
using ListCache = ContainerCache<std::vector<T>>;
template <class K, class V>
using DictionaryCache = ContainerCache<OrderedMap<K, V>>;

}  // namespace tarnhold
