#pragma once

#include <vector>

#include "packer/sound/Recipe.h"

namespace tarnhold::packer {

// Adds the notes of a part whose instrument names a preset, with as much of the hall as the recipe's echo says.
void addPlayed(std::vector<float>& samples, const Recipe& recipe, const Recipe::Part& part);

}  // namespace tarnhold::packer
