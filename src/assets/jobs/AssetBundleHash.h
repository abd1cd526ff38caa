#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tarnhold {
namespace RTS {

// The 31-hash of bytes, by which downloaded files are checked.
struct AssetBundleHash {
    void clear() { hash = 0; }
    void updateHash(std::int32_t c) {
        hash = static_cast<std::int32_t>(static_cast<std::uint32_t>(hash) * 31 + static_cast<std::uint32_t>(c));
    }
    void updateHash(std::string_view bytes) {
        for (const char byte : bytes) updateHash(static_cast<unsigned char>(byte));
    }
    void updateHash(std::string_view array, std::size_t offset, std::size_t length) {
        updateHash(array.substr(offset, length));
    }
    std::int32_t getHash() const { return hash; }

    std::int32_t hash = 0;
};

// Both are -1 for a file that can't be read. Any thread.
namespace AssetBundleUtil {
std::int32_t calcChecksum(const std::string& path);
std::int32_t getFileLength(const std::string& path);
}  // namespace AssetBundleUtil

}  // namespace RTS

using RTS::AssetBundleHash;

}  // namespace tarnhold
