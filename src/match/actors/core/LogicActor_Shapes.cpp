// Where an actor is: distances, shapes that hit it, and the points of its outline.

#include <array>

#include "core/math/DeterministicMath.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/nav/NavMesh2D.h"
#include "match/field/nav/RVOMath.h"

namespace tarnhold {

// Distances

IntFloat LogicActor::SqrDistanceTo(const LogicActor& actor) const {
    // Gives the same measure that OverlapCircle compares with plain radii, not a squared one, so
    // it doesn't go with CalcSqrRadius.
    return _measurement->lengthInCells(actor.getCurrentPos() - getCurrentPos());
}

// The sum is squared, not each part: 3 and 2 give 25. It suits comparison with a squared length
// such as absSq.
IntFloat LogicActor::CalcSqrRadius(IntFloat add_radius) const {
    return RVOMath::sqr(_radius + add_radius);
}

Ptr<LogicActor> LogicActor::FindNearestActor(const std::vector<LogicActor*>& actor_list) const {
    Ptr<LogicActor> nearest;
    IntFloat best = IntFloat::maxValue;
    for (LogicActor* actor : actor_list) {
        const IntFloat distance = RVOMath::absSq(actor->getCurrentPos() - getCurrentPos());
        // On a tie the actor earlier in the list stays, so the result depends on list order. An
        // empty list gives null.
        if (distance >= best) continue;
        best = distance;
        nearest = actor;
    }
    return nearest;
}

// True means that the way is free up to the end, not that something was hit. The raycast has to
// run first, since IsReachToEnd asks about its outcome.
bool LogicActor::CheckCollsionLine(Vector2 start, Vector2 end) const {
    return _nav_mesh_raycaster->Raycast(*_nav_mesh, start, end) && _nav_mesh_raycaster->IsReachToEnd();
}

// Shapes

// The centre lies inside.
bool LogicActor::InCircle(Vector2 center, IntFloat circle_radius, IntFloat& distance) const {
    // squared returns a vector, not a squared length, which is why the length is still taken
    // below. Dividing by the cell height turns it into cells, the unit of circle_radius.
    const Vector2 way = _measurement->squared(getCurrentPos() - center);
    distance = RVOMath::sqrt(RVOMath::absSq(way)) / _measurement->grid_size.y;
    return circle_radius >= distance;
}

bool LogicActor::InCircle(Vector2 center, IntFloat circle_radius) const {
    IntFloat distance;
    return InCircle(center, circle_radius, distance);
}

// The actor's disc touches the circle.
bool LogicActor::OverlapCircle(Vector2 center, IntFloat circle_radius, IntFloat& distance) const {
    distance = _measurement->lengthInCells(getCurrentPos() - center);
    // The actor's radius is converted to cells to match the rest: with a cell height of 2, a
    // radius of 1 adds 0.5 to the circle. distance is set even when nothing touches.
    return distance <= circle_radius + _radius / _measurement->grid_size.y;
}

// The actor's disc touches a rotated rectangle.
bool LogicActor::OverlapBox(Vector2 center, IntFloat angle, Vector2 extent, IntFloat& distance) const {
    const Vector2 p = getCurrentPos();
    const IntFloat c(deterministic::cos(angle.toDouble()));
    const IntFloat s(deterministic::sin(angle.toDouble()));
    // Makes up for the rounding of c and s, whose squares needn't add up to exactly one.
    const IntFloat k = IntFloat::one / (c * c + s * s);
    // The actor's offset from the centre, turned into the axes of the rectangle.
    const Vector2 local = {(p.x * c - p.y * s + center.y * s - center.x * c) * k,
                           (p.x * s + p.y * c - center.x * s - center.y * c) * k};
    // What remains after clamping to the rectangle, whose extent is half its size. A local point
    // of (5, 1) with an extent of (3, 2) leaves (2, 0), so a radius of 2 just touches; a point
    // inside leaves zero.
    const Vector2 outside = {local.x - RVOMath::max(-extent.x, RVOMath::min(local.x, extent.x)),
                             local.y - RVOMath::max(-extent.y, RVOMath::min(local.y, extent.y))};
    const bool touches = outside.magnitude() <= _radius;
    // Measured to the centre, not the edge. A miss gives zero too, so the returned bool must be
    // checked first.
    distance = touches ? _measurement->lengthInCells(p - center) : IntFloat::zero;
    return touches;
}

bool LogicActor::ContainsPt(Vector2 point, IntFloat check_radius) const {
    // Unlike in InCircle, the length isn't divided by the cell height, so check_radius isn't in
    // cells.
    return _measurement->squared(point - getCurrentPos()).magnitude() <= check_radius;
}

// Outline

namespace {

struct Rotation {
    // Raw IntFloat values, where 10000 is one.
    std::int64_t cos, sin;
};
// Where else to look for a walkable point: 0, -22, 45, -67, 90, -112 and 135 degrees further.
constexpr std::array<Rotation, 7> closest_outline_check_list{
    {{10000, 0}, {9272, -3746}, {7071, 7071}, {3907, -9205}, {0, 10000}, {-3746, -9272}, {-7071, 7071}}};

// Tries the closest point itself, then turns it around the centre at an unchanged distance,
// further each time and on alternating sides, and takes the first accepted. If all fail, the
// centre is returned without being tested.
template <class Accepts>
Vector2 firstAcceptedOutlinePoint(Vector2 center, Vector2 closest, Accepts accepts) {
    const Vector2 way = closest - center;
    for (const Rotation& r : closest_outline_check_list) {
        const IntFloat cos = IntFloat::fromRaw(r.cos), sin = IntFloat::fromRaw(r.sin);
        // For a way of (10, 0), the entry of 45 degrees gives (7.07, -7.07).
        const Vector2 point = center + Vector2(way.x * cos + way.y * sin, way.x * -sin + way.y * cos);
        if (accepts(point)) return point;
    }
    return center;
}

}  // namespace

Vector2 LogicActor::outlinePoint(Vector2 source, IntFloat circle_radius) const {
    const Vector2 way = source - getCurrentPos();
    const IntFloat length = RVOMath::sqrt(RVOMath::absSq(way));
    // A source at the actor's own position gives no direction, and its length would be a division
    // by zero.
    if (length == IntFloat::zero) return getCurrentPos();
    // From (0, 0) towards (3, 4) with a radius of 10 this is (6, 8).
    return getCurrentPos() + Vector2(way.x / length, way.y / length) * circle_radius;
}

Vector2 LogicActor::GetClosestOutline(Vector2 source, bool steppable_only) const {
    return GetClosestOutline(source, _radius, steppable_only);
}

Vector2 LogicActor::GetClosestOutline(Vector2 source, IntFloat circle_radius, bool steppable_only) const {
    const Vector2 closest = outlinePoint(source, circle_radius);
    // A closest point equal to the position has no direction to turn, so the search is skipped.
    return steppable_only && closest != getCurrentPos() ? GetClosestOutline_Steppable(closest) : closest;
}

Vector2 LogicActor::GetClosestOutline_Steppable(Vector2 closest) const {
    return firstAcceptedOutlinePoint(getCurrentPos(), closest,
                                     [&](Vector2 point) { return static_cast<bool>(_nav_mesh->PickTriangle(point)); });
}

Vector2 LogicActor::GetClosestOutline_With_Raycast(Vector2 source, IntFloat circle_radius) const {
    return GetClosestOutline_Steppable_With_Raycast(source, outlinePoint(source, circle_radius));
}

Vector2 LogicActor::GetClosestOutline_Steppable_With_Raycast(Vector2 source, Vector2 closest) const {
    return firstAcceptedOutlinePoint(getCurrentPos(), closest,
                                     [&](Vector2 point) { return CheckCollsionLine(source, point); });
}

}  // namespace tarnhold
