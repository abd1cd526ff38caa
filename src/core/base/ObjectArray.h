#pragma once

#include <algorithm>
#include <vector>

#include "core/base/ObjectCache.h"

namespace tarnhold {

// A list of objects that it doesn't own, told apart by identity. Indexes are not checked.
template <class T>
class ObjectArray : public std::vector<T*> {
public:
    ObjectArray() = default;
    explicit ObjectArray(std::size_t capacity) { this->reserve(capacity); }

    bool Contains(const T* object) const { return std::ranges::find(*this, object) != this->end(); }
    void AddIfNotExists(T* object) {
        if (!Contains(object)) this->push_back(object);
    }
    void RemoveAt(std::size_t index) { this->erase(this->begin() + static_cast<std::ptrdiff_t>(index)); }
    // The last item when it is this object, else the first that is.
    void Remove(const T* object) {
        if (!this->empty() && this->back() == object) return this->pop_back();
        if (const auto found = std::ranges::find(*this, object); found != this->end()) this->erase(found);
    }
};

template <class T>
using ObjectArrayCache = ContainerCache<ObjectArray<T>>;

}  // namespace tarnhold
