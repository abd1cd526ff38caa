#pragma once

#include "core/math/Vector2.h"

// The geometry of navigation and avoidance. Where a product or quotient truncates is part of the result:
// every client of a match computes the same bits.
namespace tarnhold::RVO::RVOMath {

inline constexpr IntFloat RVO_EPSILON = IntFloat::fromRaw(10);
inline constexpr IntFloat RVO_EPSILON_NEGATIVE = IntFloat::fromRaw(-10);

constexpr IntFloat sqr(IntFloat a) {
    return a * a;
}
// 0 for what is negative
inline IntFloat sqrt(IntFloat a) {
    return squareRoot(a);
}
inline IntFloat abs(Vector2 v) {
    return v.magnitude();
}
constexpr IntFloat absSq(Vector2 v) {
    return v.sqrMagnitude();
}
constexpr IntFloat fabs(IntFloat a) {
    return a < IntFloat::zero ? -a : a;
}

constexpr IntFloat min(IntFloat a, IntFloat b) {
    return a < b ? a : b;
}
constexpr IntFloat max(IntFloat a, IntFloat b) {
    return a > b ? a : b;
}
constexpr IntFloat clamp(IntFloat v, IntFloat lo, IntFloat hi) {
    return v < lo ? lo : v > hi ? hi : v;
}

// v scaled by a / b with one truncation; zero when b is 0
constexpr Vector2 scale(Vector2 v, IntFloat a, IntFloat b) {
    if (b == IntFloat::zero) return {};
    return {IntFloat::fromRaw(IntFloat::quotient(IntFloat::product(v.x.value, a.value), b.value)),
            IntFloat::fromRaw(IntFloat::quotient(IntFloat::product(v.y.value, a.value), b.value))};
}
inline Vector2 normalize(Vector2 v) {
    return scale(v, IntFloat::one, v.magnitude());
}
inline Vector2 new_length(Vector2 v, IntFloat length) {
    return scale(v, length, v.magnitude());
}

constexpr IntFloat det(Vector2 a, Vector2 b) {
    return a.x * b.y - a.y * b.x;
}
// positive when c lies left of the way from a to b
constexpr IntFloat leftOf(Vector2 a, Vector2 b, Vector2 c) {
    return (a.x - c.x) * (b.y - a.y) - (a.y - c.y) * (b.x - a.x);
}
// the square of the distance from c to the line between a and b
constexpr IntFloat distSqPointLineSegment(Vector2 a, Vector2 b, Vector2 c) {
    const Vector2 way = b - a, to = c - a;
    return absSq(to - clamp(to * way / absSq(way), IntFloat::zero, IntFloat::one) * way);
}

IntFloat Atan2(IntFloat y, IntFloat x);  // in radians
// Drawn from the engine's random source: each client gets another value.
IntFloat RandomRange(IntFloat a, IntFloat b);

}  // namespace tarnhold::RVO::RVOMath

namespace tarnhold {
namespace RVOMath = RVO::RVOMath;
}
