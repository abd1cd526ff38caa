/*
 * Looks assets up in the archives and keeps what is found under its name. The archives are tried
 * in the order of the map, and the first that gives an asset wins; the later variant does the same
 * without blocking.
 */
#include "assets/bundles/AssetBundleCache.h"

#include <limits>

namespace tarnhold::RTS {

Shared<AssetBundleCache> AssetBundleCache::create(AssetBundleSource::AssetType asset_type, bool is_editor_test_mode) {
    const auto cache = makeShared<AssetBundleCache>();
    cache->init(asset_type, is_editor_test_mode);
    return cache;
}

void AssetBundleCache::init(AssetBundleSource::AssetType asset_type, bool is_editor_test_mode) {
    _asset_type = asset_type;
    _is_editor_test_mode = is_editor_test_mode;
    _cache.clear();
    _asset_bundles.clear();
}

Shared<engine::Asset> AssetBundleCache::fromArchives(const std::string& name, engine::AssetKind kind) {
    for (const auto& [source, archive] : _asset_bundles)
        if (const auto asset = archive ? archive->load(name, kind) : nullptr) return keep(name, asset);
    return {};
}

engine::Routine AssetBundleCache::fromArchivesLater(std::string name, engine::AssetKind kind,
                                                    std::function<void(const Shared<engine::Asset>&)> take) {
    // Keeps the cache alive across the waits, during which its owners may let go of it.
    const auto alive = shared_from_this();
    Shared<engine::Asset> asset;
    // Goes by index and reads the count anew each round, since sources may be added during a wait.
    for (std::size_t at = 0; !asset && at < _asset_bundles.slots(); ++at) {
        const engine::Ref<engine::Archive> archive = _asset_bundles.slot(at)->value;
        if (!archive || !archive->contains(name)) continue;
        const engine::ArchiveLoad load = archive->loadLater(name, kind, std::numeric_limits<int>::max());
        co_await load;
        asset = load.asset();
    }
    take(keep(name, asset));
}

Shared<engine::Asset> AssetBundleCache::keep(const std::string& name, const Shared<engine::Asset>& asset) {
    // Two loads of one name may overlap. The first entry stays, and the later asset still goes to
    // its caller.
    if (asset && !isCached(name)) _cache.add(name, asset);
    return asset;
}

}  // namespace tarnhold::RTS
