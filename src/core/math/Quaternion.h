#pragma once

#include "core/math/FloatVector.h"

namespace tarnhold {

// A rotation. x points right, y up, z away from the viewer; Euler degrees turn about z, then x, then y.
struct Quaternion {
    float x = 0, y = 0, z = 0, w = 1;

    static Quaternion Euler(Float3 degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler(Float3{x, y, z}); }
    // z along forward, y as near to up as it goes
    static Quaternion look(Float3 forward, Float3 up = {0, 1, 0});
    // linear and normalised, the shorter way; t is clamped to 0 to 1
    static Quaternion Lerp(Quaternion from, Quaternion to, float t);

    Float3 eulerAngles() const;  // each from 0 up to 360
    constexpr Quaternion inverse() const { return {-x, -y, -z, w}; }

    // b first, then a
    friend Quaternion operator*(Quaternion a, Quaternion b);
    friend Float3 operator*(Quaternion q, Float3 v);
    friend constexpr float dot(Quaternion a, Quaternion b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }
    friend constexpr bool operator==(Quaternion a, Quaternion b) { return dot(a, b) > 0.999999f; }
};

}  // namespace tarnhold
