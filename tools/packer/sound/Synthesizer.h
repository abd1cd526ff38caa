#pragma once

#include <span>
#include <string>
#include <vector>

#include "packer/sound/Recipe.h"

namespace tarnhold::packer {

inline constexpr int sample_rate = 44100;
// Of every sound at level 0, unless its peak would clip.
inline constexpr double common_loudness = 0.2;

// From -1 to 1; of stereo, left and right in turn. The same samples every time.
std::vector<float> render(const Recipe& recipe);
// The root mean square of the loudest twentieth of a second.
double loudnessOf(std::span<const float> samples, std::size_t sides);

}  // namespace tarnhold::packer
