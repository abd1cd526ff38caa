/*
 * Adds the angle and random functions that need more than fixed-point arithmetic.
 */
#include "match/field/nav/RVOMath.h"

#include "core/math/DeterministicMath.h"
#include "core/util/Util.h"

namespace tarnhold::RVO::RVOMath {

IntFloat Atan2(IntFloat y, IntFloat x) {
    // The raw values will do, since their common scale cancels out in the ratio.
    const double angle = deterministic::atan2(static_cast<double>(y.value), static_cast<double>(x.value));
    return IntFloat(static_cast<float>(angle));
}

IntFloat RandomRange(IntFloat a, IntFloat b) {
    return IntFloat(Util::RangeRandom(a.toFloat(), b.toFloat()));
}

}  // namespace tarnhold::RVO::RVOMath
