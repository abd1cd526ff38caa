#pragma once

#include <cstdint>

// The random source for looks, for the battle AI's choices and for what one client decides alone. Never
// for the simulation. Any thread.
namespace tarnhold::Random {

float Range(float from, float to);                        // both ends possible
std::int32_t Range(std::int32_t from, std::int32_t end);  // [from, end); from when that is empty

// The same numbers from here on, for tests.
void seed(std::uint64_t seed);

// Smooth noise from 0 to 1, always the same at a place; 0.5 where both are whole numbers.
float PerlinNoise(float x, float y);

}  // namespace tarnhold::Random
