/*
 * Moves a point toward another and measures the angle between two directions, both in the
 * simulation's scaled integers.
 */
#include "core/math/Vector2.h"

#include "core/math/DeterministicMath.h"

namespace tarnhold::RVO {

Vector2 Vector2::MoveTowards(Vector2 cur, Vector2 target, IntFloat maxDelta) {
    const Vector2 way = target - cur;
    const IntFloat distance = way.magnitude();
    // With a maxDelta of 0 or more, a distance of 0 returns the target before any division.
    return maxDelta < distance ? cur + maxDelta / distance * way : target;
}

IntFloat Vector2::Angle(Vector2 from, Vector2 to) {
    const IntFloat lengths = squareRoot(from.sqrMagnitude() * to.sqrMagnitude());
    IntFloat cosine = Dot(from, to) / lengths;
    // Rounding can push the quotient slightly past 1, where acos has no value.
    if (cosine < IntFloat::minus_one) cosine = IntFloat::minus_one;
    if (cosine > IntFloat::one) cosine = IntFloat::one;
    constexpr IntFloat degrees = IntFloat::fromRaw(572958);
    return IntFloat(deterministic::acos(cosine.toDouble())) * degrees;
}

}  // namespace tarnhold::RVO
