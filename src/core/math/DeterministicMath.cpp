#include "core/math/DeterministicMath.h"

#include <cmath>
#include <limits>

// Only additions, products, quotients and square roots, which IEEE 754 fixes to the bit. The build
// forbids fused operations.
namespace tarnhold::deterministic {
namespace {

constexpr double pi = 0x1.921fb54442d18p+1, pi_rest = 0x1.1a62633145c07p-53;
constexpr double half_pi = 0x1.921fb54442d18p+0, half_pi_rest = 0x1.1a62633145c07p-54;

// An angle in [-pi/4, pi/4], with the part that its double can't hold, and the quarter it was in.
struct Reduced {
    double angle, rest;
    int quarter;
};

Reduced reduce(double x) {
    // Half a pi in three parts; a product of the first two with a count below 2^20 is exact.
    constexpr double part1 = 0x1.921fb544p+0, part2 = 0x1.0b4611a6p-34, part3 = 0x1.3198a2e037073p-69;
    constexpr double two_over_pi = 0x1.45f306dc9c883p-1;
    if (std::fabs(x) > 800000.0) x = std::fmod(x, 2 * pi);
    const double count = std::floor(x * two_over_pi + 0.5);
    const double near = x - count * part1;
    const double minus = -count * part2;
    const double sum = near + minus;
    const double kept = sum - near;
    const double lost = (near - (sum - kept)) + (minus - kept) - count * part3;
    const double angle = sum + lost;
    return {angle, lost - (angle - sum), static_cast<int>(count) & 3};
}

// The Taylor series, up to where a term no longer counts in [-pi/4, pi/4].
double sinNear(double x, double rest) {
    const double z = x * x;
    const double series =
        1.0 / 120 -
        z * (1.0 / 5040 -
             z * (1.0 / 362880 -
                  z * (1.0 / 39916800 - z * (1.0 / 6227020800 - z * (1.0 / 1307674368000 - z / 355687428096000)))));
    const double cube = z * x;
    return x + (cube * z * series + rest * (1 - 0.5 * z) - cube / 6);
}

double cosNear(double x, double rest) {
    const double z = x * x;
    const double series =
        1.0 / 24 -
        z * (1.0 / 720 - z * (1.0 / 40320 - z * (1.0 / 3628800 - z * (1.0 / 479001600 -
                                                                      z * (1.0 / 87178291200 - z / 20922789888000)))));
    const double half = 0.5 * z;
    const double first = 1 - half;
    return first + ((1 - first - half) + (z * z * series - x * rest));
}

double sinOfQuarter(const Reduced& r, int quarter) {
    const double value = quarter & 1 ? cosNear(r.angle, r.rest) : sinNear(r.angle, r.rest);
    return quarter & 2 ? -value : value;
}

// An angle as the sum of two numbers, the second the smaller.
struct Angle {
    double near, rest;
};

Angle difference(double a, double a_rest, const Angle& b) {
    const double near = a - b.near;
    return {near, (a - near - b.near) + (a_rest - b.rest)};
}

// The arc tangent of a / b for 0 <= a <= b, b > 0: from the nearest eighth on, the series is short.
Angle atanOfRatio(double a, double b) {
    constexpr Angle eighths[9] = {
        {0, 0},
        {0x1.fd5ba9aac2f6ep-4, -0x1.cd37686760c17p-59},
        {0x1.f5b75f92c80ddp-3, 0x1.8ab6e3cf7afbdp-57},
        {0x1.6f61941e4def1p-2, -0x1.c63aae6f6e918p-56},
        {0x1.dac670561bb4fp-2, 0x1.a2b7f222f65e2p-56},
        {0x1.1e00babdefeb4p-1, -0x1.928df287a668fp-58},
        {0x1.4978fa3269ee1p-1, 0x1.2419a87f2a458p-56},
        {0x1.700a7c5784634p-1, -0x1.8c34d25aadef6p-56},
        {0x1.921fb54442d18p-1, 0x1.1a62633145c07p-55},
    };
    const int nearest = static_cast<int>(a / b * 8 + 0.5);
    double left = a;  // a - b * nearest / 8, each step exact
    for (int bit = 8; bit > 0; bit /= 2)
        if (nearest & bit) left -= b * (bit / 8.0);
    const double u = left / (b + a * (nearest / 8.0));
    const double z = u * u;
    const double series = 1.0 / 3 - z * (1.0 / 5 - z * (1.0 / 7 - z * (1.0 / 9 - z * (1.0 / 11 - z / 13))));
    return {eighths[nearest].near, u + (eighths[nearest].rest - u * z * series)};
}

}  // namespace

double sin(double radians) {
    if (!std::isfinite(radians)) return std::numeric_limits<double>::quiet_NaN();
    const Reduced r = reduce(radians);
    return sinOfQuarter(r, r.quarter);
}

double cos(double radians) {
    if (!std::isfinite(radians)) return std::numeric_limits<double>::quiet_NaN();
    const Reduced r = reduce(radians);
    return sinOfQuarter(r, r.quarter + 1);
}

double acos(double cosine) {
    if (!(cosine >= -1 && cosine <= 1)) return std::numeric_limits<double>::quiet_NaN();
    return atan2(std::sqrt((1 - cosine) * (1 + cosine)), cosine);
}

double atan2(double y, double x) {
    if (std::isnan(x) || std::isnan(y)) return std::numeric_limits<double>::quiet_NaN();
    double up = std::fabs(y), along = std::fabs(x);
    if (std::isinf(up) || std::isinf(along)) {
        up = std::isinf(up);
        along = std::isinf(along);
    }
    Angle angle{0, 0};
    if (up > along)
        angle = difference(half_pi, half_pi_rest, atanOfRatio(along, up));
    else if (along > 0)
        angle = atanOfRatio(up, along);
    if (std::signbit(x)) angle = difference(pi, pi_rest, angle);
    return std::copysign(angle.near + angle.rest, y);
}

}  // namespace tarnhold::deterministic
