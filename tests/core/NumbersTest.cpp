/*
 * Pins the arithmetic that peers must reproduce bit by bit: fixed-point numbers, vectors, frame
 * counts, the random generator and the trigonometric functions. Many expected values are
 * deliberately inexact, because the way a result is rounded or cut is part of what is tested. The
 * raw helper builds an IntFloat from its stored integer, in which 10000 stands for one.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <numbers>

#include "core/base/Error.h"
#include "core/math/DeterministicMath.h"
#include "core/math/IntFloat.h"
#include "core/math/IntVector.h"
#include "core/math/PrivateRandom.h"
#include "core/math/Vector2.h"
#include "core/time/FrameTime.h"

namespace tarnhold {
namespace {

IntFloat raw(std::int64_t value) {
    return IntFloat::fromRaw(value);
}

TEST(IntFloat, RoundsHalvesToEvenAndTruncatesProducts) {
    // Scaled by 10000 these are about 0.5, 2.5 and 1.5. The first two are halves and go to the
    // even neighbour, 0 and 2; the product for 0.00015 falls just below 1.5 and gives 1.
    EXPECT_EQ(IntFloat(0.00005).value, 0);
    EXPECT_EQ(IntFloat(0.00025).value, 2);
    EXPECT_EQ(IntFloat(0.00015).value, 1);
    EXPECT_EQ(IntFloat(0.3f).value, 3000);
    EXPECT_EQ(IntFloat(std::nan("")).value, 0);
    EXPECT_EQ(IntFloat(1e300).value, INT64_MAX);
    EXPECT_EQ(IntFloat::two_pi.value, 62832);
    // Whole numbers also round halves to even: 1.5 and 2.5 both give 2, and -0.5 gives 0.
    const std::pair<int, int> whole[] = {{5000, 0}, {15000, 2}, {25000, 2}, {-5000, 0}, {-15000, -2}, {14999, 1}};
    for (const auto& [value, expected] : whole) EXPECT_EQ(raw(value).toInt(), expected) << value;
    EXPECT_EQ(raw(12345).toDouble(), 1.2345);

    // Products and quotients are cut towards zero: -3 * 5000 / 10000 is -1.5 and gives -1; 2 / 3
    // gives 6666 and not 6667.
    EXPECT_EQ(raw(-3) * IntFloat::half, raw(-1));
    EXPECT_EQ(IntFloat::two / IntFloat::three, raw(6666));
    EXPECT_EQ(IntFloat::minus_one / IntFloat::three, raw(-3333));
    // Division by zero yields zero, and a sum beyond the range wraps around; neither throws.
    EXPECT_EQ(IntFloat::one / IntFloat::zero, IntFloat::zero);
    EXPECT_EQ(raw(INT64_MAX) + raw(1), raw(INT64_MIN));
    EXPECT_EQ(raw(INT64_MIN) / raw(-1), raw(0));  // the product has wrapped to 0
    // The true quotient, 2^63, does not fit in 64 bits, and the plain C++ division would be
    // undefined here.
    EXPECT_EQ(IntFloat::quotient(INT64_MIN, -1), INT64_MIN);
    EXPECT_EQ(raw(12355).ToString("F2"), "1.24");
}

// Around the multiples of a divisor a rounded quotient would be off by one.
TEST(IntFloat, QuotientsAreExactAtEverySize) {
    for (const std::int64_t b : {1, -1, 3, -7, 10000, 999999937, -2147483647}) {
        for (int bits = 0; bits < 63; ++bits) {
            // The largest multiple of b up to a power of two. With b = 3 and bits = 4 it is 15, so
            // 14, 15 and 16 must give 4, 5 and 5.
            const std::int64_t multiple = (std::int64_t{1} << bits) / b * b;
            for (const std::int64_t a : {multiple - 1, multiple, multiple + 1, 1 - multiple, -multiple, -1 - multiple})
                ASSERT_EQ(IntFloat::quotient(a, b), a / b) << a << " / " << b;
        }
    }
}

TEST(IntVector, ConvertsAndPrints) {
    // Floats are cut, -1.7 to -1, while fixed-point values are rounded to even, -1.5 to -2 and 2.5
    // to 2.
    EXPECT_EQ(IntVector2(Float2{-1.7f, 2.9f}), IntVector2(-1, 2));
    EXPECT_EQ(IntVector2(Vector2(raw(-15000), raw(25000))), IntVector2(-2, 2));
    EXPECT_EQ(IntVector2(3, -4).ToString(), "(3,-4)");
    EXPECT_EQ(IntVector4(1, 2, 3, 4).ToString(), "1,2,3,4");
    EXPECT_EQ(IntVector2::Distance({0, 0}, {3, 4}), 5);
}

TEST(FrameTime, WidensSecondsBeforeDividing) {
    // Times are rounded up to frames of a tenth of a second. As a double, 0.3f lies slightly above
    // 0.3 and so takes 4 frames, while the fixed-point 3000 below is exact and takes 3.
    const std::pair<float, int> up[] = {{0.2f, 2}, {0.3f, 4}, {0.5f, 5}, {0.6f, 7}, {1.0f, 10}, {1.1f, 12}, {1.7f, 18}};
    for (const auto& [seconds, frames] : up) EXPECT_EQ(FrameTime::TimeToFrame(seconds), frames) << seconds;
    EXPECT_EQ(FrameTime::TimeToFrame(raw(3000)), 3);
    EXPECT_EQ(FrameTime::TimeToFrameRound(1.1f), 11);
    EXPECT_EQ(FrameTime::FutureFrameRound(raw(17000)), 17);
}

TEST(PrivateRandom, FollowsThePublishedSequence) {
    const std::pair<int, std::array<int, 3>> known[] = {
        {0, {1559595546, 1755192844, 1649316166}},
        {2000000000, {224431583, 2141996799, 1553033465}},
    };
    for (const auto& [seed, expected] : known) {
        PrivateRandom random(seed);
        for (int value : expected) EXPECT_EQ(random.Next(), value) << seed;
    }
    // The smallest int has no positive counterpart, so it must act as the same seed as the
    // largest.
    EXPECT_EQ(PrivateRandom(INT32_MIN).Next(), PrivateRandom(INT32_MAX).Next());

    PrivateRandom random(7), other(7);
    for (int i = 0; i < 1000; ++i) {
        const int n = random.Next(INT32_MIN, INT32_MAX);
        EXPECT_EQ(n, other.Next(INT32_MIN, INT32_MAX));
        const int die = random.Next(1, 7);
        EXPECT_TRUE(die >= 1 && die < 7);
        EXPECT_LE(random.Circle(IntFloat::two).magnitude(), IntFloat::two);
        // Keeps both generators in step: one draw for the die and two for Circle. A change in the
        // number of draws shows up as a mismatch in the next round or in the state hash.
        other.Next(1, 7);
        other.Next();
        other.Next();
    }
    // A chance of 0 uses no draw, so the states still agree; a chance of 1 does use one, and they
    // part.
    EXPECT_FALSE(random.BoolRandom(0));
    EXPECT_EQ(random.stateHash(), other.stateHash());
    EXPECT_TRUE(random.BoolRandom(1));
    EXPECT_NE(random.stateHash(), other.stateHash());
    EXPECT_THROW(random.Next(-1), ArgumentError);
    EXPECT_THROW(random.Next(2, 1), ArgumentError);
}

TEST(Vector2, TruncatesWhereEveryPeerDoes) {
    EXPECT_EQ(Vector2::fromInts(3, 4).magnitude(), IntFloat::fromInt(5));
    const Vector2 small(raw(99), raw(99));
    // sqrMagnitude cuts each product, and 9801 / 10000 is 0. sqrDistance adds first, and 19602 /
    // 10000 is 1. The magnitude is 100, the root of that 1, where exact arithmetic would give
    // about 140.
    EXPECT_EQ(small.sqrMagnitude(), raw(0));
    EXPECT_EQ(small.magnitude(), raw(100));
    EXPECT_EQ(Vector2::sqrDistance({}, small), raw(1));
    EXPECT_EQ(small / IntFloat::zero, Vector2());
    // The excess of 0.0002 degrees is part of the expected result. A zero vector gives the same
    // angle as a right angle and no error.
    EXPECT_EQ(Vector2::Angle(Vector2::fromInts(1, 0), Vector2::up), raw(900002));
    EXPECT_EQ(Vector2::Angle({}, Vector2::up), raw(900002));
    EXPECT_EQ(Vector2::MoveTowards({}, Vector2::fromInts(0, 3), IntFloat::one), Vector2(raw(0), raw(9999)));
    // The step is longer than the way, so the target is reached exactly, without the loss seen in
    // the line above.
    EXPECT_EQ(Vector2::MoveTowards({}, small, IntFloat::one), small);
}

// The sum pins every bit: all compilers and optimisation levels must come to it.
TEST(DeterministicMath, IsExactAndTheSameEverywhere) {
    std::uint64_t sum = 0;
    auto check = [&](double got, long double exact, double argument) {
        std::uint64_t bits;
        std::memcpy(&bits, &got, sizeof bits);
        // Mixes the bits of each result into the sum, so both the values and their order count.
        sum = (sum ^ bits) * 1099511628211ull;
        const double near = static_cast<double>(exact);
        // The distance from the reference to the next larger double, which is the largest error
        // allowed.
        const double last_bit = std::nextafter(std::fabs(near), HUGE_VAL) - std::fabs(near);
        ASSERT_LE(std::fabs(got - near), last_bit) << argument;
    };
    PrivateRandom random(1);
    for (int i = 0; i < 100000; ++i) {
        // Takes turns between arguments within 1, within about one turn, and within many thousands
        // of turns, where reducing the angle is hardest.
        const double scale = i % 3 == 0 ? 1 : i % 3 == 1 ? 7 : 100000;
        const double a = (random.Sample() - 0.5) * 2 * scale;
        const double b = (random.Sample() - 0.5) * 2;
        check(deterministic::sin(a), std::sin(static_cast<long double>(a)), a);
        check(deterministic::cos(a), std::cos(static_cast<long double>(a)), a);
        check(deterministic::acos(b), std::acos(static_cast<long double>(b)), b);
        check(deterministic::atan2(a, b), std::atan2(static_cast<long double>(a), static_cast<long double>(b)), a / b);
    }
    EXPECT_EQ(sum, 400724041578238622u);
    // Zeros of both signs and infinities choose the quadrant: atan2(0.0, -0.0) is pi, while
    // atan2(0.0, 0.0) is 0.
    for (double y : {0.0, -0.0, 1.0, -1.0, HUGE_VAL})
        for (double x : {0.0, -0.0, 1.0, -1.0, -HUGE_VAL})
            EXPECT_EQ(deterministic::atan2(y, x), std::atan2(y, x)) << y << " " << x;
    EXPECT_EQ(deterministic::acos(-1), std::numbers::pi);
    EXPECT_TRUE(std::isnan(deterministic::acos(1.1)) && std::isnan(deterministic::sin(INFINITY)));
}

}  // namespace
}  // namespace tarnhold
