#pragma once

#include <map>
#include <string>

#include "core/base/Fields.h"
#include "engine/archive/ArchiveFile.h"

namespace tarnhold::packer {

// How the bundles of one folder of data/bundles reach the player: data/bundles.json.
struct Shipping {
    bool together = false;  // one bundle, named like the folder; else one for each asset
    bool download = false;  // not in the package
    bool preload = false;   // in memory from the start
    FIELDS(Shipping, together, download, preload)
};

struct BundleSource {
    Shipping shipping;
    engine::ArchiveContent content;
};

// All bundles by their keys, with what "@like" takes over from other files. A file of data/bundles is one asset, and
// its ending tells the kind; a list, "units.list.json" or "sets.data.list.json", is an object of many. Throws
// SourceError.
std::map<std::string, BundleSource> readBundles(const std::string& data_folder);

}  // namespace tarnhold::packer
