#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/base/OrderedMap.h"

namespace tarnhold {

// One line of a catalogue: version,file,revision,hash,flag[,asset:asset]
struct AssetVersionData {
    // Returns none for an empty line, and throws a FormatError for one that isn't like the above.
    static std::optional<AssetVersionData> GetData(std::string_view line);

    int version = 0;
    std::string filename;
    int revision = 0;
    std::string hash;  // its version in the archive cache; may be empty
    int flag = 0;      // 1: fetched into the cache in advance
    std::string lookuptable;
};

// The list of all bundles that a client may use.
struct AssetVersions {
    static constexpr std::string_view FILE_EXTENTION = ".av";
    // By the file's name without folders and extension; the first line of a key counts.
    using Catalogue = OrderedMap<std::string, AssetVersionData>;

    static std::optional<Catalogue> Load(std::optional<std::string_view> data);
};

}  // namespace tarnhold
