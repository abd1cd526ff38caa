#pragma once

#include <vector>
#include "engine/Names.h"
#include "engine/scene/SceneObjectCache.h"

namespace tarnhold {

// The copies of a template that a panel has taken from the pool, in their order.
template <class T>
class PooledItems {
public:
    Ref<T> add(Ref<T> source, Ref<Node> parent) { return _items.emplace_back(SceneObjectCache::Make(source, parent)); }
    // Makes it when there are too few.
    Ref<T> reach(int index, Ref<T> source, Ref<Node> parent) {
        while (size() <= index) add(source, parent);
        return at(index);
    }
    void hideFrom(int index) const {
        for (; index < size(); ++index) at(index)->node()->setActive(false);
    }
    void giveBack() {
        for (const Ref<T>& item : std::exchange(_items, {}))
            if (item) SceneObjectCache::Delete(item->node());
    }

    Ref<T> at(int index) const { return _items.at(static_cast<std::size_t>(index)); }
    int size() const { return static_cast<int>(_items.size()); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

private:
    std::vector<Ref<T>> _items;
};

}  // namespace tarnhold
