/*
 * Draws numbers by mixing a counter and makes gradient noise with the same mixing function. A draw
 * moves one shared atomic counter by a fixed step and mixes the count it found, so the seed
 * settles the whole sequence. PerlinNoise leaves the counter alone and mixes grid coordinates
 * instead, so neither the seed nor earlier draws change it.
 */
#include "core/math/Random.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <random>

namespace tarnhold::Random {
namespace {

// Mixes a counter into an even spread of bits, so that one atomic step serves all threads.
std::uint64_t mix(std::uint64_t n) {
    n = (n ^ (n >> 30)) * 0xbf58476d1ce4e5b9ull;
    n = (n ^ (n >> 27)) * 0x94d049bb133111ebull;
    return n ^ (n >> 31);
}

std::atomic<std::uint64_t>& state() {
    static std::atomic<std::uint64_t> instance{std::random_device{}() * 0x100000001ull};
    return instance;
}

std::uint64_t next() {
    return mix(state().fetch_add(0x9e3779b97f4a7c15ull, std::memory_order_relaxed));
}

// Slope and curvature are 0 at both ends, so neighbouring cells of the noise join without a
// crease.
float smooth(float t) {
    return t * t * t * (t * (t * 6 - 15) + 10);
}
float between(float a, float b, float t) {
    return a + (b - a) * t;
}
// How far (x, y) lies along the slope that belongs to a whole place.
float alongSlope(std::int32_t place_x, std::int32_t place_y, float x, float y) {
    // Through unsigned first, or a negative place_y would spread its sign bits over place_x.
    const std::uint64_t place =
        static_cast<std::uint64_t>(static_cast<std::uint32_t>(place_x)) << 32 | static_cast<std::uint32_t>(place_y);
    constexpr float diagonal = 0.70710678f;
    constexpr float slopes[8][2] = {{1, 0},  {diagonal, diagonal},   {0, 1},  {-diagonal, diagonal},
                                    {-1, 0}, {-diagonal, -diagonal}, {0, -1}, {diagonal, -diagonal}};
    const auto& slope = slopes[mix(place) >> 61];
    return slope[0] * x + slope[1] * y;
}

}  // namespace

float Range(float from, float to) {
    constexpr std::uint32_t steps = (1u << 24) - 1;
    return between(from, to, static_cast<float>(next() >> 40) / steps);
}

std::int32_t Range(std::int32_t from, std::int32_t end) {
    if (end <= from) return from;
    const std::uint64_t width = static_cast<std::uint64_t>(std::int64_t{end} - from);
    // Scales the upper 32 bits down to the width: for 3 to 7 the width is 4, and a draw halfway up
    // gives 3 + 2 = 5.
    return static_cast<std::int32_t>(from + static_cast<std::int64_t>((next() >> 32) * width >> 32));
}

void seed(std::uint64_t seed) {
    state() = seed;
}

float PerlinNoise(float x, float y) {
    const float left = std::floor(x), bottom = std::floor(y);
    const auto place_x = static_cast<std::int32_t>(left), place_y = static_cast<std::int32_t>(bottom);
    const float dx = x - left, dy = y - bottom;
    const float lower =
        between(alongSlope(place_x, place_y, dx, dy), alongSlope(place_x + 1, place_y, dx - 1, dy), smooth(dx));
    const float upper = between(alongSlope(place_x, place_y + 1, dx, dy - 1),
                                alongSlope(place_x + 1, place_y + 1, dx - 1, dy - 1), smooth(dx));
    // Unit slopes keep the blend within about 0.7071 of 0, and the factor turns that into half a
    // unit either way.
    return 0.5f + 0.70710678f * between(lower, upper, smooth(dy));
}

}  // namespace tarnhold::Random
