#pragma once

#include <algorithm>
#include <cmath>

namespace tarnhold {

// The presentation's vectors, rotations and colours. The simulation converts to and from them only
// where a view asks it to.
struct Float2 {
    float x = 0, y = 0;
    friend constexpr Float2 operator+(Float2 a, Float2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Float2 operator-(Float2 a, Float2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Float2 operator*(Float2 a, float s) { return {a.x * s, a.y * s}; }
    constexpr float sqrLength() const { return x * x + y * y; }
    // nearer than 0.00001 is the same place
    friend constexpr bool operator==(Float2 a, Float2 b) { return (a - b).sqrLength() < 1e-10f; }
};

struct Float3 {
    float x = 0, y = 0, z = 0;
    friend constexpr Float3 operator+(Float3 a, Float3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Float3 operator-(Float3 a, Float3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Float3 operator*(Float3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
    constexpr float sqrLength() const { return x * x + y * y + z * z; }
    friend constexpr bool operator==(Float3 a, Float3 b) { return (a - b).sqrLength() < 1e-10f; }
};

struct Float4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend constexpr Float4 operator+(Float4 a, Float4 b) { return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w}; }
    friend constexpr Float4 operator*(Float4 a, float s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }
    friend constexpr Float4 operator-(Float4 a, Float4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    constexpr float sqrLength() const { return x * x + y * y + z * z + w * w; }
    friend constexpr bool operator==(Float4 a, Float4 b) { return (a - b).sqrLength() < 1e-10f; }
};

constexpr float dot(Float2 a, Float2 b) {
    return a.x * b.x + a.y * b.y;
}
constexpr float dot(Float3 a, Float3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Float3 cross(Float3 a, Float3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
template <class V>
float length(V v) {
    return std::sqrt(v.sqrLength());
}
// zero for a vector that is almost zero
template <class V>
V normalized(V v) {
    const float size = length(v);
    return size > 1e-5f ? v * (1 / size) : V{};
}
// Numbers, vectors and colours; t is clamped to 0 to 1.
template <class T>
constexpr T lerp(T a, T b, float t) {
    return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}
// By this distance at most, and never past the target.
template <class V>
V moveTowards(V current, V target, float distance) {
    const V way = target - current;
    const float left = length(way);
    return left <= distance || left == 0 ? target : current + way * (distance / left);
}

// Components above 1 occur; they are clamped when drawn.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color fromBytes(int r, int g, int b, int a = 255) {
        return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
    }
    friend constexpr Color operator+(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }
    friend constexpr Color operator-(Color a, Color b) { return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a}; }
    friend constexpr Color operator*(Color a, float s) { return {a.r * s, a.g * s, a.b * s, a.a * s}; }
    friend constexpr bool operator==(Color, Color) = default;
};

}  // namespace tarnhold
