#pragma once

#include <functional>
#include <string>

#include "engine/loop/Routine.h"

// A newer client that comes as a file, not through a store.
namespace tarnhold::UpdatePackage {

// It is code, so it is fetched over https only.
bool mayComeFrom(const std::string& address);
// Downloads it with the start-up screen's bar, and hands it to the platform's installer.
engine::Routine fetchAndInstall(std::string address, std::function<void(bool success)> done);

}  // namespace tarnhold::UpdatePackage
