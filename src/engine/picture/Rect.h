#pragma once

#include <algorithm>

#include "core/math/FloatVector.h"

namespace tarnhold::engine {

// From the lower left to the upper right corner.
struct Rect {
    Float2 low, high;

    static constexpr Rect around(Float2 center, Float2 size) { return {center - size * 0.5f, center + size * 0.5f}; }
    constexpr float width() const { return high.x - low.x; }
    constexpr float height() const { return high.y - low.y; }
    constexpr Float2 size() const { return high - low; }
    constexpr Float2 center() const { return (low + high) * 0.5f; }
    constexpr bool empty() const { return low.x >= high.x || low.y >= high.y; }
    // The point at this share of both sides.
    constexpr Float2 at(Float2 share) const { return {low.x + width() * share.x, low.y + height() * share.y}; }
    constexpr bool contains(Float2 p) const { return p.x >= low.x && p.x < high.x && p.y >= low.y && p.y < high.y; }
    constexpr bool overlaps(const Rect& other) const { return !common(*this, other).empty(); }
    constexpr void include(Float2 p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }

    // What lies in both; may be empty.
    static constexpr Rect common(const Rect& a, const Rect& b) {
        return {{std::max(a.low.x, b.low.x), std::max(a.low.y, b.low.y)},
                {std::min(a.high.x, b.high.x), std::min(a.high.y, b.high.y)}};
    }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

// Larger than any picture.
inline constexpr Rect everywhere{{-1e9f, -1e9f}, {1e9f, 1e9f}};

}  // namespace tarnhold::engine
