#pragma once

#include <string>

namespace tarnhold::packer {

// Each recipe of <data>/sounds as a file of that name: loops as .ogg, which the game streams, the rest as .wav.
void renderSounds(const std::string& data_folder, const std::string& out_folder);

}  // namespace tarnhold::packer
