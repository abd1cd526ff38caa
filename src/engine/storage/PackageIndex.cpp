/*
 * Finds package files by name alone, through a listing of each top folder that is made once and
 * kept until the package changes.
 */
#include "engine/storage/PackageIndex.h"

#include <filesystem>

#include "core/base/Log.h"
#include "engine/storage/Package.h"

namespace tarnhold::engine {
namespace {

struct ListedFolders : std::map<std::string, std::map<std::string, std::string>> {};

}  // namespace

const std::map<std::string, std::string>& packageFilesIn(const std::string& folder) {
    const auto [listed, is_new] = ofPackage<ListedFolders>().try_emplace(folder);
    // A folder that is missing is kept too, as an empty list, and isn't searched again.
    if (!is_new) return listed->second;
    std::error_code no_folder;
    const std::string top = localPath(folder);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(top, no_folder)) {
        if (!entry.is_regular_file()) continue;
        // With "scenes" at "/p/scenes", the file "/p/scenes/shop/A.json" becomes
        // "scenes/shop/A.json".
        const std::string path = folder + entry.path().string().substr(top.size());
        const auto [first, alone] = listed->second.emplace(entry.path().filename(), path);
        if (!alone) logError(path + " has the same name as " + first->second);
    }
    return listed->second;
}

std::optional<std::string> readPackageFileByName(const std::string& path) {
    if (auto there = readPackageFile(path)) return there;
    const std::size_t slash = path.find('/');
    // Without a folder in front there is nothing to list. The keys are bare file names, so
    // "scenes/a/B.json" is found only by the direct read above.
    if (slash == path.npos || slash == 0) return {};
    const auto& files = packageFilesIn(path.substr(0, slash));
    const auto found = files.find(path.substr(slash + 1));
    return found == files.end() ? std::nullopt : readPackageFile(found->second);
}

}  // namespace tarnhold::engine
