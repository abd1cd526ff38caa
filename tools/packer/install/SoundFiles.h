#pragma once

#include <string>

namespace tarnhold::packer {

// Each recipe of <data>/sounds as <out>/sounds/<name>.ogg.
void renderSounds(const std::string& data_folder, const std::string& out_folder);

}  // namespace tarnhold::packer
