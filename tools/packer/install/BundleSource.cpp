/*
 * Gathers the files below data/bundles into a map of bundles, each with its assets and the way it
 * ships. readBundles takes the files one by one, looks up the shipping of their top folder, lets
 * assetsIn turn a file into one asset or many, and puts each asset into the bundle whose key it
 * works out. While this runs, the engine's package folder is the data folder, so paths below it
 * work for scene files and raw files alike. A mistake throws, so the caller gets the whole map or
 * nothing.
 */
#include "packer/install/BundleSource.h"

#include <algorithm>
#include <filesystem>

#include "core/text/LowerCase.h"
#include "engine/scene/FieldValue.h"
#include "engine/scene/SceneFile.h"
#include "engine/storage/Files.h"
#include "packer/SourceFiles.h"
#include "packer/TableSource.h"

namespace tarnhold::packer {
namespace {

using engine::AssetKind;

// Several endings can fit one name: "tree.data.json" ends with ".json" too. assetsIn takes the
// longest that fits, so the order of these entries doesn't matter.
constexpr std::pair<std::string_view, AssetKind> endings[]{{".json", AssetKind::node_template},
                                                           {".data.json", AssetKind::data},
                                                           {".atlas.json", AssetKind::atlas},
                                                           {".clip.json", AssetKind::animation},
                                                           {".scene.json", AssetKind::scene},
                                                           {".sprite.json", AssetKind::sprite},
                                                           {".material.json", AssetKind::material},
                                                           {".sprite.png", AssetKind::sprite},
                                                           {".png", AssetKind::texture},
                                                           {".wav", AssetKind::audio},
                                                           {".ogg", AssetKind::audio},
                                                           {".txt", AssetKind::text},
                                                           {".ttf", AssetKind::font},
                                                           {".shader", AssetKind::shader}};

// The engine reads scene files from its package.
class SourcesAsPackage {
public:
    // _before is initialized ahead of this body, so it holds the folders as they were. Only the
    // package folder changes.
    explicit SourcesAsPackage(const std::string& data_folder) {
        engine::setFolders({_before.persistent, _before.cache, data_folder});
    }
    // Also runs when reading throws, so the engine doesn't stay pointed at the sources.
    ~SourcesAsPackage() { engine::setFolders(_before); }

private:
    const engine::Folders _before = engine::folders();
};

// path: below the data folder
engine::ArchiveContent assetsIn(const std::filesystem::path& path) {
    // "units.list.json" becomes "units.json" and then counts as a node_template;
    // "sets.data.list.json" becomes "sets.data.json" and counts as data. So a list needs no
    // endings of its own.
    std::string name = path.filename();
    const bool is_list = name.ends_with(".list.json");
    if (is_list) name.erase(name.rfind(".list"), 5);
    const auto ending = std::ranges::max_element(
        endings, {}, [&](const auto& each) { return name.ends_with(each.first) ? each.first.size() : 0; });
    // If no ending fits, all lengths are 0 and max_element answers the first entry, hence this
    // second look.
    if (!name.ends_with(ending->first)) throw SourceError(path.string() + ": its ending tells no kind of asset");
    name.resize(name.size() - ending->first.size());

    // Other files go in byte for byte. JSON is read by the engine and encoded anew, so what a
    // bundle holds is the result of the reading and not the text as written.
    if (path.extension() != ".json") return {{name, ending->second, readSourceText(engine::folders().package / path)}};
    const JsonObject members(engine::readSceneFile(path));
    if (!is_list) return {{name, ending->second, members.encode()}};
    engine::ArchiveContent assets;
    for (const auto& [member, value] : *members.getMap()) {
        const JsonObject asset = members.getJsonObject(member);
        if (!asset) throw SourceError(path.string() + ": " + member + ": this is no object");
        assets.push_back({member, ending->second, asset.encode()});
    }
    return assets;
}

}  // namespace

std::map<std::string, BundleSource> readBundles(const std::string& data_folder) {
    // Has to live as long as assetsIn is called, which finds its files through engine::folders().
    const SourcesAsPackage sources(data_folder);
    const auto folders =
        engine::valueOf<OrderedMap<std::string, Shipping>>(JsonObject(readSourceObject(data_folder + "/bundles.json")));

    std::map<std::string, BundleSource> bundles;
    for (const std::filesystem::path& file : sourceFilesIn(data_folder + "/bundles")) {
        const std::filesystem::path path = file.lexically_relative(data_folder);
        // The path starts with "bundles", so the second part is the folder: "units" in
        // "bundles/units/archer.json".
        const std::string folder = *std::next(path.begin());
        const Shipping* shipping = folders.find(folder);
        if (!shipping) throw SourceError(path.string() + ": bundles.json doesn't say how " + folder + " ships");
        for (engine::ArchiveEntry& asset : assetsIn(path)) {
            // Keys are in lower case, so "Castle" and "castle" meet in one bundle. The part before
            // an '@' is still in the name here and stays in the key.
            const std::string key = lowerCase(shipping->together ? folder : asset.name);
            // The key becomes a file name and a field in the comma-separated lines that publish
            // writes, where a comma of its own would shift the fields after it.
            if (!engine::files::isPlainName(key) || key.find_first_of(",^:") != key.npos)
                throw SourceError(path.string() + ": no bundle can be named " + key);
            BundleSource& bundle = bundles[key];
            // Without an '@', find answers npos, and npos + 1 wraps to 0, so nothing is erased.
            if (!shipping->together) asset.name.erase(0, asset.name.find('@') + 1);  // "castle@Winter" holds "Winter"
            // A bundle for a single asset clashes with whatever it already holds, even of another
            // kind: "castle.png" and "castle.wav" can't both ship alone. In a shared bundle only
            // equal names clash.
            const auto clashes = [&](const auto& other) { return !shipping->together || other.name == asset.name; };
            if (std::ranges::any_of(bundle.content, clashes))
                throw SourceError(path.string() + ": " + asset.name + " is there twice");
            bundle.shipping = *shipping;
            bundle.content.push_back(std::move(asset));
        }
    }
    return bundles;
}

}  // namespace tarnhold::packer
