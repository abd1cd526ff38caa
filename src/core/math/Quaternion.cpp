/*
 * Builds rotations from angles, directions or a blend of two others, and applies them to vectors.
 * Euler and eulerAngles share one order of axes, so changing it in one means changing the other.
 * The vector product expects a quaternion of length 1, which is why the blend and the axis
 * conversion normalize their results.
 */
#include "core/math/Quaternion.h"

#include <numbers>

namespace tarnhold {
namespace {

constexpr float radians = std::numbers::pi_v<float> / 180;

Quaternion normalized(Quaternion q) {
    const float size = std::sqrt(dot(q, q));
    return size > 0 ? Quaternion{q.x / size, q.y / size, q.z / size, q.w / size} : Quaternion();
}

// The rotation that turns the axes into these.
Quaternion ofAxes(Float3 x, Float3 y, Float3 z) {
    // Each case builds on a component that is large enough to keep the result away from zero
    // length. The results are unscaled until normalized: the unchanged axes have trace 3, giving
    // (0, 0, 0, 4) and then (0, 0, 0, 1).
    const float trace = x.x + y.y + z.z;
    if (trace > 0) return normalized({y.z - z.y, z.x - x.z, x.y - y.x, 1 + trace});
    if (x.x > y.y && x.x > z.z) return normalized({1 + x.x - y.y - z.z, y.x + x.y, z.x + x.z, y.z - z.y});
    if (y.y > z.z) return normalized({y.x + x.y, 1 - x.x + y.y - z.z, z.y + y.z, z.x - x.z});
    return normalized({z.x + x.z, z.y + y.z, 1 - x.x - y.y + z.z, x.y - y.x});
}

}  // namespace

Quaternion Quaternion::Euler(Float3 degrees) {
    const Float3 half = degrees * (0.5f * radians);
    const Quaternion about_x{std::sin(half.x), 0, 0, std::cos(half.x)};
    const Quaternion about_y{0, std::sin(half.y), 0, std::cos(half.y)};
    const Quaternion about_z{0, 0, std::sin(half.z), std::cos(half.z)};
    // The right factor acts first: about z, then x, then y.
    return about_y * about_x * about_z;
}

Quaternion Quaternion::look(Float3 forward, Float3 up) {
    const Float3 z = tarnhold::normalized(forward);
    if (z.sqrLength() == 0) return {};
    Float3 x = tarnhold::normalized(cross(up, z));
    // Up was zero or parallel to forward. The y axis stands in, or the z axis when forward is
    // itself nearly vertical.
    if (x.sqrLength() == 0)
        x = tarnhold::normalized(cross(std::fabs(z.y) < 0.9f ? Float3{0, 1, 0} : Float3{0, 0, 1}, z));
    return ofAxes(x, cross(z, x), z);
}

Quaternion Quaternion::Lerp(Quaternion from, Quaternion to, float t) {
    t = std::clamp(t, 0.0f, 1.0f);
    const float back = dot(from, to) < 0 ? t - 1 : 1 - t;  // both signs are the same rotation
    return normalized(
        {from.x * back + to.x * t, from.y * back + to.y * t, from.z * back + to.z * t, from.w * back + to.w * t});
}

Float3 Quaternion::eulerAngles() const {
    const Float3 x_axis = *this * Float3{1, 0, 0}, y_axis = *this * Float3{0, 1, 0}, z_axis = *this * Float3{0, 0, 1};
    // Rounding can push the sine past 1, for which asin gives NaN.
    const float sine = std::clamp(-z_axis.y, -1.0f, 1.0f);
    Float3 angles{std::asin(sine), std::atan2(z_axis.x, z_axis.z), std::atan2(x_axis.y, y_axis.y)};
    if (std::fabs(sine) > 0.99999f) angles = {angles.x, std::atan2(-x_axis.z, x_axis.x), 0};  // y and z turn alike
    auto positive = [](float angle) {
        const float degrees = angle / radians;
        return degrees < 0 ? degrees + 360 : degrees;
    };
    return {positive(angles.x), positive(angles.y), positive(angles.z)};
}

Quaternion operator*(Quaternion a, Quaternion b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Float3 operator*(Quaternion q, Float3 v) {
    const Float3 axis{q.x, q.y, q.z};
    // A quarter turn about y takes (0, 0, 1) to (1, 0, 0): turned is (1.414, 0, 0), its share by w
    // adds (1, 0, 0), and the last product adds (0, 0, -1).
    const Float3 turned = cross(axis, v) * 2;
    return v + turned * q.w + cross(axis, turned);
}

}  // namespace tarnhold
