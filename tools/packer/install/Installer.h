#pragma once

#include <map>
#include <string>

#include "packer/install/BundleSource.h"

namespace tarnhold::packer {

// Files by their paths below a folder.
using Files = std::map<std::string, std::string>;

// Makes <out>/package, which the game is installed with, and <out>/content, which the content server serves.
void install(const std::string& data_folder, const std::string& out_folder);

// Adds the bundles and their catalogue to the content, where earlier ones stay, and answers what the package carries
// of them. The versions of both follow from what is in them; <content>/assets/latest names the catalogue.
Files publish(const std::map<std::string, BundleSource>& bundles, const std::string& content_folder);

}  // namespace tarnhold::packer
