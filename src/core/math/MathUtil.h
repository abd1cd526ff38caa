#pragma once

#include <algorithm>

#include "core/time/DateTime.h"

namespace tarnhold {

struct MathUtil {
    // The point at t, from 0 to 1, of the cubic curve from p with the tangent dp to q with the tangent dq.
    template <class V>
    static constexpr V BezierInterpolation(float t, V p, V dp, V q, V dq) {
        const V way = q - p;
        const V a = way * 3 - (dq + dp * 2);
        const V b = dp + dq - way * 2;
        return p + (dp + (a + b * t) * t) * t;
    }
};

struct DMath {
    static constexpr TimeSpan Min(TimeSpan a, TimeSpan b) { return std::min(a, b); }
    static constexpr TimeSpan Min(TimeSpan a, TimeSpan b, TimeSpan c) { return std::min({a, b, c}); }
    static constexpr TimeSpan Max(TimeSpan a, TimeSpan b) { return std::max(a, b); }
    static constexpr TimeSpan Max(TimeSpan a, TimeSpan b, TimeSpan c) { return std::max({a, b, c}); }
};

}  // namespace tarnhold
