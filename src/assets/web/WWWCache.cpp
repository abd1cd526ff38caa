/*
 * Keeps the bodies of downloads as files in one folder and holds nothing in memory: whether a key
 * is cached is asked of the disk each time. Saving and finding test the name before they build a
 * path from it, and MakeStringCachePath lowers its case, so "Logo.PNG" and "logo.png" meet in one
 * file.
 */
#include "assets/web/WWWCache.h"

#include <fstream>

#include "core/base/Log.h"
#include "core/text/LowerCase.h"
#include "engine/storage/Files.h"

namespace tarnhold {

namespace files = engine::files;

bool WWWCache::SaveCache(std::string_view fileName, std::string_view bytes, bool isOverlap) {
    if (!files::isPlainName(fileName) || (!isOverlap && IsExistFile(fileName))) return false;
    return guarded("download cache", [&] { files::replace(MakeStringCachePath(fileName), bytes); });
}

bool WWWCache::IsExistFile(std::string_view fileName) {
    // An empty file has length 0 and counts as there.
    return files::isPlainName(fileName) && files::length(MakeStringCachePath(fileName)) >= 0;
}

std::optional<std::string> WWWCache::LoadCache(std::string_view fileName) {
    return IsExistFile(fileName) ? files::read(MakeStringCachePath(fileName)) : std::nullopt;
}

engine::Routine WWWCache::LoadCacheAsync(std::string fileName, CacheCallback cacheCallback) {
    constexpr int bytes_per_frame = 512;
    std::optional<std::string> whole;
    if (IsExistFile(fileName)) {
        std::ifstream file(MakeStringCachePath(fileName), std::ios::binary);
        std::string bytes;
        // The last, short block fails the read but still has a count, so it is kept: 1300 bytes
        // come as 512, 512 and 276, over three frames.
        for (char block[bytes_per_frame]; file.read(block, sizeof block).gcount() > 0;) {
            bytes.append(block, static_cast<std::size_t>(file.gcount()));
            co_await engine::NextFrame{};
        }
        // A file that didn't open or broke off in the middle never reaches its end, so the
        // callback gets none rather than a part.
        if (file.eof()) whole = std::move(bytes);
    }
    if (cacheCallback) cacheCallback(whole);
}

void WWWCache::ClearCacheFiles() {
    const std::string folder = MakeStringCacheDirectoryPath();
    for (const std::string& name : files::list(folder))
        guarded("download cache", [&] { files::remove(folder + "/" + name); });
}

std::string WWWCache::MakeStringCacheDirectoryPath() {
    return engine::folders().cache + "/cache";
}
void WWWCache::MakeCacheDirectory() {
    files::createFolder(MakeStringCacheDirectoryPath());
}
std::string WWWCache::MakeStringCachePath(std::string_view fileName) {
    return MakeStringCacheDirectoryPath() + "/" + lowerCase(files::plainName(fileName));
}
std::string WWWCache::MakeStringCacheWWWPath(std::string_view fileName) {
    return "file:///" + MakeStringCachePath(fileName);
}

}  // namespace tarnhold
