#pragma once

#include <string>
#include <vector>

namespace tarnhold::support {

// Loads every scene and template file of a package folder inside the present World and answers what is wrong in them.
// The component classes that they name must be registered.
std::vector<std::string> faultsOfSceneFiles(const std::string& package);

}  // namespace tarnhold::support
