#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/archive/AssetKinds.h"

// An archive as a file: a zip whose manifest.json tells what is in it.
//
//     { "key": "keep", "assets": [ { "name": "keep", "kind": "template", "file": "keep.template" } ], "scenes": ["arena.scene"] }
//
// Its files are only ever read into memory, so their names lead nowhere.

namespace tarnhold::engine {

struct ArchiveEntry {
    std::string name;
    AssetKind kind = AssetKind::any;
    std::string bytes;
};
using ArchiveContent = std::vector<ArchiveEntry>;

inline constexpr std::size_t largest_archive = 128 << 20;  // bytes of all its files, unpacked

// The same content gives the same bytes. The key is its name among all archives.
std::string packArchive(const ArchiveContent& content, const std::string& key = {});
// All of it, checked against its sums: what is damaged, too large, no archive, or names another key is a FormatError.
// Any thread.
ArchiveContent unpackArchive(std::string_view bytes, std::string_view key = {});

}  // namespace tarnhold::engine
