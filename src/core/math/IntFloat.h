#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

namespace tarnhold {

// Numbers from outside: truncated toward zero, saturated, 0 for what is no number.
constexpr std::int64_t toInt64(double d) {
    // NaN fails both range tests below and would reach the cast, which is undefined for it.
    if (d != d) return 0;
    // The limit is 2^63, because INT64_MAX itself has no exact double.
    if (d >= 9223372036854775808.0) return INT64_MAX;
    if (d <= -9223372036854775808.0) return INT64_MIN;
    return static_cast<std::int64_t>(d);
}
constexpr std::int32_t toInt32(double d) {
    if (d != d) return 0;
    if (d >= 2147483647.0) return INT32_MAX;
    if (d <= -2147483648.0) return INT32_MIN;
    return static_cast<std::int32_t>(d);
}

// The nearest whole number, halves to the even one.
constexpr double roundHalfEven(double d) {
    // Doubles this large have no fraction left. The negated test also returns NaN and the
    // infinities before the integer cast.
    if (!(d > -1e16 && d < 1e16)) return d;
    const double whole = static_cast<double>(static_cast<std::int64_t>(d));
    const double rest = d - whole;
    const double step = d < 0 ? -1.0 : 1.0;
    const double size = rest < 0 ? -rest : rest;
    const bool odd = static_cast<std::int64_t>(whole) % 2 != 0;
    // 2.5 has the even whole part 2 and stays 2; 3.5 goes to 4, and -3.5 to -4.
    return size > 0.5 || (size == 0.5 && odd) ? whole + step : whole;
}

// The simulation's number: decimal fixed point, 1.0 is raw 10000. Arithmetic wraps around in 64 bits,
// products and quotients truncate toward zero, a division by zero gives zero.
struct IntFloat {
    static constexpr std::int64_t precision = 10000;
    static constexpr double precision_f = 10000.0;
    static constexpr double inv_precision_f = 0.0001;

    std::int64_t value = 0;

    constexpr IntFloat() = default;
    constexpr explicit IntFloat(float f) : IntFloat(static_cast<double>(f)) {}
    // 1.23456 becomes 12345.6, then raw 12346. Values out of range saturate and NaN becomes 0.
    constexpr explicit IntFloat(double d) : value(toInt64(roundHalfEven(d * precision_f))) {}
    // A whole number and a raw value are both integers: say which.
    template <class T>
        requires std::is_integral_v<T>
    IntFloat(T) = delete;
    // The 64-bit precision widens n first, so no 32-bit number overflows here.
    static constexpr IntFloat fromInt(std::int32_t n) { return fromRaw(n * precision); }
    static constexpr IntFloat fromRaw(std::int64_t raw) {
        IntFloat result;
        result.value = raw;
        return result;
    }
    // Takes a raw value: makeNew(1) is 0.0001, not 1.
    static constexpr IntFloat makeNew(std::int64_t raw) { return fromRaw(raw); }

    // Defined below the class, since a constexpr member of its own type needs the complete type.
    static const IntFloat zero, one, two, three, one_hundredth, half, quarter, maxValue, PositiveInfinity, minus_one,
        two_pi;

    constexpr double toDouble() const {
        // 0.0001 has no exact double, so the product may be slightly off. Rounding back to the raw
        // number and dividing removes that error.
        const double y = static_cast<double>(value) * inv_precision_f;
        return y > -1e16 && y < 1e16 ? roundHalfEven(y * precision_f) / precision_f : y;
    }
    constexpr float toFloat() const { return static_cast<float>(toDouble()); }
    // the nearest, halves to even
    constexpr std::int32_t toInt() const {
        // Raw 25000 gives 2 and raw 35000 gives 4; results beyond 32 bits saturate.
        return toInt32(roundHalfEven(static_cast<double>(value) * inv_precision_f));
    }
    constexpr explicit operator double() const { return toDouble(); }
    constexpr explicit operator float() const { return toFloat(); }
    constexpr explicit operator std::int32_t() const { return toInt(); }
    // "F2": two decimals; empty: as short as the value allows
    std::string ToString(std::string_view format = {}) const;

    friend constexpr IntFloat operator-(IntFloat a) { return fromRaw(wrap(0 - bits(a.value))); }
    friend constexpr IntFloat operator+(IntFloat a, IntFloat b) { return fromRaw(wrap(bits(a.value) + bits(b.value))); }
    friend constexpr IntFloat operator-(IntFloat a, IntFloat b) { return fromRaw(wrap(bits(a.value) - bits(b.value))); }
    // 1.5 * 2.5 is 15000 * 25000 / 10000 = 37500, or 3.75. The raw product wraps before the
    // division, so results beyond about 9.2e10 are wrong even though the type could hold them.
    friend constexpr IntFloat operator*(IntFloat a, IntFloat b) {
        return fromRaw(product(a.value, b.value) / precision);
    }
    // Scaling the dividend first keeps the decimals: 1 / 3 is 100000000 / 30000 = 3333, or 0.3333.
    friend constexpr IntFloat operator/(IntFloat a, IntFloat b) {
        return b.value == 0 ? IntFloat() : fromRaw(quotient(product(a.value, precision), b.value));
    }
    constexpr IntFloat& operator+=(IntFloat b) { return *this = *this + b; }
    constexpr IntFloat& operator-=(IntFloat b) { return *this = *this - b; }
    constexpr IntFloat& operator*=(IntFloat b) { return *this = *this * b; }
    constexpr IntFloat& operator/=(IntFloat b) { return *this = *this / b; }
    friend constexpr auto operator<=>(IntFloat, IntFloat) = default;

    // Raw arithmetic with defined wrap-around, for formulas that truncate a sum once.
    static constexpr std::int64_t product(std::int64_t a, std::int64_t b) { return wrap(bits(a) * bits(b)); }
    // b must not be 0; operator/ checks that before it calls.
    static constexpr std::int64_t quotient(std::int64_t a, std::int64_t b) {
        // Below 2^52 no rounding can reach the next whole number: doubles give the same, and sooner.
        constexpr std::uint64_t exact = std::uint64_t{1} << 52;
        // One unsigned comparison tests both ends, -2^52 <= a < 2^52, because a negative a wraps
        // around in the sum.
        if (bits(a) + exact < 2 * exact)
            return static_cast<std::int64_t>(static_cast<double>(a) / static_cast<double>(b));
        // INT64_MIN / -1 overflows, so that divisor is a wrapping negation instead.
        return b == -1 ? wrap(0 - bits(a)) : a / b;
    }

private:
    static constexpr std::uint64_t bits(std::int64_t v) { return static_cast<std::uint64_t>(v); }
    static constexpr std::int64_t wrap(std::uint64_t v) { return static_cast<std::int64_t>(v); }
};

inline constexpr IntFloat IntFloat::zero = IntFloat::fromRaw(0);
inline constexpr IntFloat IntFloat::one = IntFloat::fromRaw(10000);
inline constexpr IntFloat IntFloat::two = IntFloat::fromRaw(20000);
inline constexpr IntFloat IntFloat::three = IntFloat::fromRaw(30000);
inline constexpr IntFloat IntFloat::one_hundredth{0.01};
inline constexpr IntFloat IntFloat::half{0.5};
inline constexpr IntFloat IntFloat::quarter{0.25};
// 100000.0, far below what 64 bits hold. Arithmetic doesn't stop at it, and PositiveInfinity is
// the same ordinary number.
inline constexpr IntFloat IntFloat::maxValue = IntFloat::fromRaw(1000000000);
inline constexpr IntFloat IntFloat::PositiveInfinity = IntFloat::maxValue;
inline constexpr IntFloat IntFloat::minus_one = IntFloat::fromRaw(-10000);
// Rounds to raw 62832, slightly more than two pi.
inline constexpr IntFloat IntFloat::two_pi{6.283185307179586};

}  // namespace tarnhold

template <>
struct std::hash<tarnhold::IntFloat> {
    std::size_t operator()(tarnhold::IntFloat v) const { return static_cast<std::size_t>(v.value); }
};
