#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/loop/Routine.h"

namespace tarnhold {

// Bodies of downloads on disk, by their key in lower case. Keys come from addresses that servers name: one that is no
// plain file name is never saved and never found.
class WWWCache {
public:
    using CacheCallback = std::function<void(const std::optional<std::string>& bytes)>;

    // Whole or not at all. Without isOverlap, a file that is there makes it fail.
    static bool SaveCache(std::string_view fileName, std::string_view bytes, bool isOverlap);
    static bool IsExistFile(std::string_view fileName);
    // Returns none when it can't be read.
    static std::optional<std::string> LoadCache(std::string_view fileName);
    // The same, a little in each frame.
    static engine::Routine LoadCacheAsync(std::string fileName, CacheCallback cacheCallback);
    static void ClearCacheFiles();

    static std::string MakeStringCacheDirectoryPath();
    static void MakeCacheDirectory();
    // An ArgumentError for a name that could lead out of the folder.
    static std::string MakeStringCachePath(std::string_view fileName);
    static std::string MakeStringCacheWWWPath(std::string_view fileName);
};

}  // namespace tarnhold
