/*
 * Computes the checksum and length of a file on disk, reading in blocks so that it needn't fit in
 * memory.
 */
#include "assets/jobs/AssetBundleHash.h"

#include "engine/storage/Files.h"

namespace tarnhold::RTS::AssetBundleUtil {

std::int32_t calcChecksum(const std::string& path) {
    AssetBundleHash hash;
    const bool whole = engine::files::readBlocks(path, 4096, [&](std::string_view block) {
        // The hash carries over between blocks, so their size doesn't affect it: bytes 97, 98 give
        // 97 * 31 + 98 = 3105.
        hash.updateHash(block);
        return true;
    });
    return whole ? hash.getHash() : -1;
}

std::int32_t getFileLength(const std::string& path) {
    return static_cast<std::int32_t>(engine::files::length(path));
}

}  // namespace tarnhold::RTS::AssetBundleUtil
