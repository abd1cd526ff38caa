#pragma once

#include <algorithm>
#include <array>

#include "core/math/Vector2.h"
#include "engine/input/Input.h"

// What both readers of touches on a field have in common.
namespace tarnhold {

namespace touch {

inline bool began(const engine::Touch& touch) {
    return touch.phase == engine::TouchPhase::began;
}
inline bool isHeld(const engine::Touch& touch) {
    return touch.phase == engine::TouchPhase::moved || touch.phase == engine::TouchPhase::stationary;
}
inline bool isOnScreen(const engine::Touch& touch) {
    return began(touch) || isHeld(touch);
}
inline bool ended(const engine::Touch& touch) {
    return !isOnScreen(touch);
}

// null when there is none
template <class Test>
const engine::Touch* first(Test test) {
    const auto found = std::ranges::find_if(engine::touches(), test);
    return found == engine::touches().end() ? nullptr : &*found;
}

// The points of the first two fingers on the screen; answers how many there are.
inline int firstTwo(std::array<Float2, 2>& points) {
    int count = 0;
    for (const engine::Touch& touch : engine::touches())
        if (count < 2 && isOnScreen(touch)) points[count++] = touch.position;
    return count;
}

}  // namespace touch

struct FieldBound {
    Vector2 low, high;

    Vector2 clamp(Vector2 position) const {
        return {std::min(std::max(position.x, low.x), high.x), std::min(std::max(position.y, low.y), high.y)};
    }
};

}  // namespace tarnhold
