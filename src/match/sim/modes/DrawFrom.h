#pragma once

#include "core/math/PrivateRandom.h"

namespace tarnhold {

// One entry of a list, or null of an empty one. It draws in any case, so that all clients draw as often.
template <class List>
auto* drawFrom(PrivateRandom& random, List& list) {
    const int at = random.Next(0, static_cast<int>(list.size()));
    return list.empty() ? nullptr : &list[at];
}

}  // namespace tarnhold
