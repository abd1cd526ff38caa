/*
 * Whole-number pairs and quadruples for grid cells and rectangles, with conversions to and from
 * the float and fixed-point vectors. Pairs add and subtract with 32-bit wrap-around and can be
 * hashed, so cells can serve as keys in unordered containers.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/math/FloatVector.h"
#include "core/math/Vector2.h"

namespace tarnhold {

// A pair of whole numbers: a grid cell.
struct IntVector2 {
    std::int32_t x = 0, y = 0;

    static const IntVector2 zero;

    constexpr IntVector2() = default;
    constexpr IntVector2(std::int32_t x_, std::int32_t y_) : x(x_), y(y_) {}
    // Truncates toward zero, unlike the fixed-point constructor below: (1.9, -1.9) becomes (1,
    // -1). NaN becomes 0 and large values saturate.
    constexpr explicit IntVector2(Float2 v) : x(toInt32(v.x)), y(toInt32(v.y)) {}
    // rounded, halves to even
    constexpr explicit IntVector2(Vector2 v) : x(v.x.toInt()), y(v.y.toInt()) {}

    // A float holds whole numbers exactly only up to 2^24; larger coordinates may be rounded.
    constexpr explicit operator Float2() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    constexpr Float2 toVector2() const { return static_cast<Float2>(*this); }
    std::string ToString() const;  // "(x,y)"
    static std::int32_t Distance(IntVector2 a, IntVector2 b);

    // Widening one operand makes the sum 64-bit, so it can't overflow before wrap cuts it to 32
    // bits: INT32_MAX + 1 becomes INT32_MIN.
    friend constexpr IntVector2 operator+(IntVector2 a, IntVector2 b) {
        return {wrap(a.x + std::int64_t{b.x}), wrap(a.y + std::int64_t{b.y})};
    }
    friend constexpr IntVector2 operator-(IntVector2 a, IntVector2 b) {
        return {wrap(a.x - std::int64_t{b.x}), wrap(a.y - std::int64_t{b.y})};
    }
    friend constexpr bool operator==(IntVector2, IntVector2) = default;

private:
    static constexpr std::int32_t wrap(std::int64_t v) {
        return static_cast<std::int32_t>(static_cast<std::uint32_t>(v));
    }
};
inline constexpr IntVector2 IntVector2::zero{};

// Four whole numbers. The fog uses it as a rectangle of cells, (x, y) to (z, w).
struct IntVector4 {
    std::int32_t x = 0, y = 0, z = 0, w = 0;

    static const IntVector4 zero;

    constexpr IntVector4() = default;
    constexpr IntVector4(std::int32_t x_, std::int32_t y_, std::int32_t z_, std::int32_t w_)
        : x(x_), y(y_), z(z_), w(w_) {}
    constexpr explicit IntVector4(Float4 v) : x(toInt32(v.x)), y(toInt32(v.y)), z(toInt32(v.z)), w(toInt32(v.w)) {}

    // A rectangle from cell (0, 0) to (0, 0) counts as zero too.
    constexpr bool isZero() const { return *this == IntVector4(); }
    constexpr explicit operator Float4() const {
        return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(z), static_cast<float>(w)};
    }
    std::string ToString() const;  // "x,y,z,w"

    friend constexpr bool operator==(IntVector4, IntVector4) = default;
};
inline constexpr IntVector4 IntVector4::zero{};

}  // namespace tarnhold

template <>
struct std::hash<tarnhold::IntVector2> {
    std::size_t operator()(tarnhold::IntVector2 v) const {
        // x fills the low half and y the high half. Without the unsigned cast, x = -1 would be
        // sign-extended and overwrite the bits of y.
        return static_cast<std::uint32_t>(v.x) | static_cast<std::uint64_t>(static_cast<std::uint32_t>(v.y)) << 32;
    }
};
