#pragma once

#include <map>
#include <optional>
#include <string>

#include "engine/storage/Files.h"

// What is read from the package once and kept. Main thread.

namespace tarnhold::engine {

// The one T of the present package: another package begins with a new one.
template <class T>
T& ofPackage() {
    static std::string package;
    static std::optional<T> kept;
    if (!kept || package != folders().package) {
        package = folders().package;
        kept.emplace();
    }
    return *kept;
}

// The files in a folder of the package and in those below it: paths by file name. Two of one name are logged.
const std::map<std::string, std::string>& packageFilesIn(const std::string& folder);

// "scenes/UIShop.json" is that file, or the one of this name in any folder below "scenes".
std::optional<std::string> readPackageFileByName(const std::string& path);

}  // namespace tarnhold::engine
