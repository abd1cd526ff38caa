#pragma once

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
    friend constexpr Float4 operator-(Float4 a, Float4 b) { return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w}; }
    constexpr float sqrLength() const { return x * x + y * y + z * z + w * w; }
    friend constexpr bool operator==(Float4 a, Float4 b) { return (a - b).sqrLength() < 1e-10f; }
};

// Components above 1 occur; they are clamped when drawn.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static constexpr Color fromBytes(int r, int g, int b, int a = 255) {
        return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f};
    }
    friend constexpr bool operator==(Color, Color) = default;
};

}  // namespace tarnhold
