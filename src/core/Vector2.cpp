/*
 * Lengths, distances and angles of fixed-point vectors. They pass through doubles only for the
 * root and the arc cosine, and squareRoot cuts its result back to a raw integer.
 */
#include "core/Vector2.h"

#include <cmath>

#include "core/DeterministicMath.h"

namespace tarnhold::RVO {
namespace {

// The square of a length, truncated once for the whole sum.
IntFloat sumOfSquares(Vector2 v) {
    const std::int64_t x2 = IntFloat::product(v.x.value, v.x.value), y2 = IntFloat::product(v.y.value, v.y.value);
    return IntFloat::fromRaw((IntFloat::fromRaw(x2) + IntFloat::fromRaw(y2)).value / IntFloat::precision);
}

}  // namespace

IntFloat squareRoot(IntFloat a) {
    // A negative input would give NaN, which has no defined conversion to an integer.
    if (a <= IntFloat::zero) return IntFloat::zero;
    const double root = std::sqrt(static_cast<double>(a.value) * IntFloat::inv_precision_f);
    return IntFloat::fromRaw(static_cast<std::int64_t>(root * IntFloat::precision_f));
}

IntFloat Vector2::magnitude() const {
    return squareRoot(sumOfSquares(*this));
}

IntFloat Vector2::sqrDistance(Vector2 a, Vector2 b) {
    return sumOfSquares(b - a);
}

Vector2 Vector2::MoveTowards(Vector2 cur, Vector2 target, IntFloat maxDelta) {
    const Vector2 way = target - cur;
    const IntFloat distance = way.magnitude();
    // Answering the target itself avoids overshoot and a rounding remainder. Equal points also end
    // here for a maxDelta of zero or more, before any division by a zero distance.
    return maxDelta < distance ? cur + maxDelta / distance * way : target;
}

IntFloat Vector2::Angle(Vector2 from, Vector2 to) {
    const IntFloat lengths = squareRoot(from.sqrMagnitude() * to.sqrMagnitude());
    IntFloat cosine = Dot(from, to) / lengths;
    // Rounding can push the quotient slightly past 1 or -1, where acos has no value.
    if (cosine < IntFloat::minus_one) cosine = IntFloat::minus_one;
    if (cosine > IntFloat::one) cosine = IntFloat::one;
    constexpr IntFloat degrees = IntFloat::fromRaw(572958);
    return IntFloat(deterministic::acos(cosine.toDouble())) * degrees;
}

}  // namespace tarnhold::RVO
