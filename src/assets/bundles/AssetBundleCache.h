/*
 * Holds the archives of one kind of source and the assets loaded from them. A load by name asks
 * the cache first and the archives after, and what they give is kept for the next time. The
 * templates are thin wrappers: they pass the wanted kind to an untyped lookup and turn its result
 * into the wanted class. The asynchronous path writes into a shared AsyncLoadResult, which the
 * caller reads when the routine is over.
 */
#pragma once

#include <functional>
#include <string>

#include "assets/bundles/AssetBundleSource.h"
#include "engine/archive/Archive.h"
#include "engine/loop/Routine.h"

namespace tarnhold::RTS {

// What a waiting loader brings; none when there is no such asset.
template <class T>
struct AsyncLoadResult {
    // Null alone doesn't tell a load still under way from one that found nothing, so wait for the
    // routine first.
    engine::Loaded<T> result_object;
};

// The sources of one kind, and what was loaded from their archives.
class AssetBundleCache : public std::enable_shared_from_this<AssetBundleCache> {
public:
    using Source = Shared<const AssetBundleSource>;
    using Cache = OrderedMap<std::string, Shared<engine::Asset>>;

    static Shared<AssetBundleCache> create(AssetBundleSource::AssetType asset_type, bool is_editor_test_mode);
    void init(AssetBundleSource::AssetType asset_type, bool is_editor_test_mode);

    // Entered without an archive. The lookups skip it, and isAssetBundleLoaded says no, until
    // setAssetBundle brings one.
    void addSource(const Source& source) { _asset_bundles.add(source, nullptr); }
    void setAssetBundle(const Source& source, engine::Ref<engine::Archive> archive) {
        _asset_bundles.set(source, archive);
    }
    bool isAssetBundleLoaded(const Source& source) const { return _asset_bundles.at(source) != nullptr; }

    // What it holds already, else that of the first archive that has it.
    template <class T>
    engine::Loaded<T> loadAsset(const std::string& name) {
        return isCached(name) ? engine::takeAs<T>(getCache(name)) : loadAsset_AssetBundle<T>(name);
    }
    template <class T>
    engine::Loaded<T> loadAsset_AssetBundle(const std::string& name) {
        return engine::takeAs<T>(fromArchives(name, engine::kindOf<T>()));
    }
    template <class T>
    engine::Routine loadAssetAsync(std::string name, Shared<AsyncLoadResult<T>> load_result) {
        // A hit is answered without waiting; otherwise the search runs as a routine of its own on
        // the engine's root.
        if (isCached(name))
            load_result->result_object = engine::takeAs<T>(getCache(name));
        else
            co_await engine::start(engine::root(), loadAsset_AssetBundle_Async(name, load_result));
    }
    template <class T>
    engine::Routine loadAsset_AssetBundle_Async(std::string name, Shared<AsyncLoadResult<T>> load_result) {
        // The lambda shares ownership of the result, so the write is valid even if the caller has
        // stopped waiting.
        return fromArchivesLater(std::move(name), engine::kindOf<T>(), [load_result](const auto& asset) {
            load_result->result_object = engine::takeAs<T>(asset);
        });
    }

    bool isCached(const std::string& name) const { return _cache.contains(name); }
    Shared<engine::Asset> getCache(const std::string& name) const { return _cache.get(name); }
    int getCacheCount() const { return static_cast<int>(_cache.size()); }
    // This is the live map, not a copy: loading or removing while walking it changes it.
    const Cache& getCacheEnumerator() const { return _cache; }
    // Drops only the cache's own reference. Those who hold the asset keep it, and the next load
    // asks the archives again.
    void removeCache(const std::string& name) { _cache.remove(name); }
    void purgeCache() { _cache.clear(); }

private:
    Shared<engine::Asset> fromArchives(const std::string& name, engine::AssetKind kind);
    engine::Routine fromArchivesLater(std::string name, engine::AssetKind kind,
                                      std::function<void(const Shared<engine::Asset>&)> take);
    Shared<engine::Asset> keep(const std::string& name, const Shared<engine::Asset>& asset);

    AssetBundleSource::AssetType _asset_type = AssetBundleSource::AssetType::Shared;
    Cache _cache;
    OrderedMap<Source, engine::Ref<engine::Archive>> _asset_bundles;
    bool _is_editor_test_mode = false;
};

}  // namespace tarnhold::RTS
