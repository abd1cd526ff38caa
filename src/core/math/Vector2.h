/*
 * Plane vectors in scaled integers, where floats come in or go out only by a conversion that is
 * written out. A length is taken from sqrDistance, which keeps the full products until their sum
 * is divided, and then from squareRoot, which works in double for the root alone. The type is also
 * made known as tarnhold::Vector2.
 */
#pragma once

#include <cmath>

#include "core/math/FloatVector.h"
#include "core/math/IntFloat.h"

namespace tarnhold::RVO {

// truncated; 0 for what is negative
inline IntFloat squareRoot(IntFloat a) {
    if (a <= IntFloat::zero) return IntFloat::zero;
    // The raw integer is scaled down before the root and up again after it. IEEE 754 prescribes
    // how a double's root is rounded, so machines that follow it agree on the result.
    const double root = std::sqrt(static_cast<double>(a.value) * IntFloat::inv_precision_f);
    return IntFloat::fromRaw(static_cast<std::int64_t>(root * IntFloat::precision_f));
}

// Every position, velocity and direction of the simulation.
struct Vector2 {
    IntFloat x, y;

    // Only declared here, because the struct is still incomplete inside its own body; the
    // constexpr definitions follow below it.
    static const Vector2 zero, up;

    constexpr Vector2() = default;
    constexpr Vector2(IntFloat x_, IntFloat y_) : x(x_), y(y_) {}
    constexpr explicit Vector2(Float2 v) : x(v.x), y(v.y) {}
    constexpr explicit operator Float2() const { return {x.toFloat(), y.toFloat()}; }
    constexpr explicit operator Float3() const { return {x.toFloat(), y.toFloat(), 0}; }
    static constexpr Vector2 fromInts(std::int32_t x, std::int32_t y) {
        return {IntFloat::fromInt(x), IntFloat::fromInt(y)};
    }
    static constexpr Vector2 fromFloats(float x, float y) { return {IntFloat(x), IntFloat(y)}; }

    friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
    friend constexpr Vector2 operator*(Vector2 v, IntFloat s) { return {v.x * s, v.y * s}; }
    friend constexpr Vector2 operator*(IntFloat s, Vector2 v) { return v * s; }
    // the dot product
    friend constexpr IntFloat operator*(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
    // A divisor of 0 gives the zero vector, so a vector without length may be divided by its own
    // magnitude.
    friend constexpr Vector2 operator/(Vector2 v, IntFloat s) {
        return s == IntFloat::zero ? Vector2() : Vector2(v.x / s, v.y / s);
    }
    constexpr Vector2& operator+=(Vector2 b) { return *this = *this + b; }
    constexpr Vector2& operator-=(Vector2 b) { return *this = *this - b; }
    friend constexpr bool operator==(Vector2, Vector2) = default;

    static constexpr IntFloat Dot(Vector2 a, Vector2 b) { return a * b; }
    // Each square is truncated on its own here; magnitude and sqrDistance truncate their sum once.
    constexpr IntFloat sqrMagnitude() const { return x * x + y * y; }
    IntFloat magnitude() const { return squareRoot(sqrDistance({}, *this)); }
    static constexpr IntFloat sqrDistance(Vector2 a, Vector2 b) {
        // The products carry the scale twice until the division below. Two squares that each end
        // in 0.6 of a raw unit add 1 to the result here, while truncating each would lose both.
        const auto square = [](IntFloat v) { return IntFloat::fromRaw(IntFloat::product(v.value, v.value)); };
        return IntFloat::fromRaw((square(b.x - a.x) + square(b.y - a.y)).value / IntFloat::precision);
    }
    static Vector2 MoveTowards(Vector2 cur, Vector2 target, IntFloat maxDelta);
    // in degrees
    static IntFloat Angle(Vector2 from, Vector2 to);
};

inline constexpr Vector2 Vector2::zero{};
inline constexpr Vector2 Vector2::up{IntFloat::zero, IntFloat::one};

}  // namespace tarnhold::RVO

namespace tarnhold {
using RVO::Vector2;
}
