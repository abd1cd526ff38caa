#pragma once

#include <string>

namespace tarnhold::support {

// The path of a file of the source tree: sourceFile("data/tables").
std::string sourceFile(const std::string& path);

}  // namespace tarnhold::support
