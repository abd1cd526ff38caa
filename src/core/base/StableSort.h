#pragma once

#include <cstddef>
#include <utility>

namespace tarnhold {

// A stable insertion sort for the simulation's short lists. It gives the same order on every device
// and holds for comparers that are no strict order, on which std::sort may crash.
template <class List, class Before>
void stableSort(List& list, Before before) {
    for (std::size_t i = 1; i < list.size(); ++i) {
        if (!before(list[i], list[i - 1])) continue;
        auto moved = std::move(list[i]);
        std::size_t at = i;
        do {
            list[at] = std::move(list[at - 1]);
            --at;
        } while (at > 0 && before(moved, list[at - 1]));
        list[at] = std::move(moved);
    }
}

}  // namespace tarnhold
