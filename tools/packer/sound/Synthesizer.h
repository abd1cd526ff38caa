#pragma once

#include <span>
#include <string>
#include <vector>

#include "packer/sound/Recipe.h"

namespace tarnhold::packer {

inline constexpr int sample_rate = 22050;
// Of every sound at level 0, unless its peak would clip.
inline constexpr double common_loudness = 0.14;

// One channel, from -1 to 1. The same samples every time.
std::vector<float> render(const Recipe& recipe);
// The root mean square of the loudest twentieth of a second.
double loudnessOf(std::span<const float> samples);
std::string wavFile(std::span<const float> samples);

// Each recipe of <data>/sounds as <package>/sounds/<name>.wav.
void renderSounds(const std::string& data_folder, const std::string& package_folder);

}  // namespace tarnhold::packer
