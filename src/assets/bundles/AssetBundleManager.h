#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "assets/bundles/AssetBundleCache.h"
#include "assets/manager/AssetCallback.h"

namespace tarnhold {
namespace RTS {

// Where screens, matches and sounds ask for art, by its kind.
//
//     AssetBundleManager::instance()->LoadActor<ActorData>("keep", [](Ref<ActorData> source) { ... });
//
// T is Node or a component on the root of a template, an asset, or the record of a data asset; one of another class is
// an InvalidCast. What doesn't exist is none. A callback comes once, inside the call when the asset is in memory.
class AssetBundleManager {
public:
    using AssetType = AssetBundleSource::AssetType;
    template <class T>
    using AsyncLoadResult = RTS::AsyncLoadResult<T>;
    template <class T>
    using Callback = std::function<void(engine::Loaded<T>)>;

    struct LoadAssetBundleListener {
        virtual ~LoadAssetBundleListener() = default;
        virtual void onLoadAssetBundles_Progress(float progress) = 0;
        virtual void onLoadAssetBundles_Fail(int step) = 0;
        virtual void onLoadAssetBundles_Complete() = 0;
        virtual void onLoadAssetBundles_DownloadStart(const std::string& name) = 0;
        virtual void onLoadAssetBundles_DownloadProgress(float progress) = 0;
        virtual void onLoadAssetBundles_DownloadComplete() = 0;
    };

    static void InitSingleton();
    static Ptr<AssetBundleManager> instance() { return _instance.get(); }
    void Init();

    void setUseHalfSizeAtlas(bool b) { _use_half_size_atlas = b; }
    bool isUseHalSizeAtlas() const { return _use_half_size_atlas; }
    bool isEditorTestMode() const { return _is_editor_test_mode; }

    // ---- fetched when it isn't there

    template <class T>
    void LoadObject(const std::string& name, Callback<T> callback) {
        load(name, SaveFlag::Global, false, taking<T>(std::move(callback)));
    }
    template <class T>
    void LoadActor(const std::string& name, Callback<T> callback) {
        load(name, SaveFlag::Ingame, false, taking<T>(std::move(callback)));
    }
    template <class T>
    void LoadMap(const std::string& name, Callback<T> callback) {
        load(name, SaveFlag::Ingame, false, taking<T>(std::move(callback)));
    }
    template <class T>
    void LoadActorSkin(const std::string& name, Callback<T> callback) {
        LoadObject<T>(name, std::move(callback));
    }
    template <class T>
    void LoadEmoticon(const std::string& name, Callback<T> callback) {
        LoadObject<T>("emoticon^" + name, std::move(callback));
    }
    template <class T>
    void LoadCardPack(const std::string& name, Callback<T> callback) {
        load(name, SaveFlag::Global, true, taking<T>(std::move(callback)));
    }
    void LoadSpriteAtlas(const std::string& name, Callback<engine::SpriteAtlas> callback);

    // ---- the same, for a routine to wait for

    template <class T>
    engine::Routine LoadActorAsync(const std::string& name, Shared<AsyncLoadResult<T>> load_result) {
        return await(name, taking<T>([load_result](engine::Loaded<T> asset) { load_result->result_object = asset; }));
    }
    template <class T>
    engine::Routine LoadTeamColorAsync(const std::string& name, Shared<AsyncLoadResult<T>> load_result) {
        return LoadActorAsync(name, std::move(load_result));
    }
    template <class T>
    engine::Routine LoadActorSkinAsync(const std::string& name, Shared<AsyncLoadResult<T>> load_result) {
        return LoadActorAsync(name, std::move(load_result));
    }

    // ---- only what is in memory

    template <class T>
    engine::Loaded<T> LoadShared(const std::string& name) {
        return engine::takeAs<T>(inMemory(name));
    }
    template <class T>
    engine::Loaded<T> LoadActor(const std::string& name) {
        return LoadShared<T>(name);
    }
    template <class T>
    engine::Loaded<T> LoadActorSkin(const std::string& name) {
        return LoadShared<T>(name);
    }
    template <class T>
    engine::Loaded<T> LoadCardPack(const std::string& name) {
        return LoadShared<T>(name);
    }
    template <class T>
    engine::Loaded<T> LoadCastle(const std::string& name) {
        return LoadShared<T>(name);
    }
    template <class T>
    engine::Loaded<T> LoadTeamColor(const std::string& name) {
        return LoadShared<T>(name);
    }
    template <class T>
    engine::Loaded<T> LoadEmoticon(const std::string& name) {
        return LoadShared<T>("emoticon^" + name);
    }
    template <class T>
    engine::Loaded<T> LoadSound(const std::string& name) {
        return LoadShared<T>("sound^" + name);
    }
    Shared<engine::SpriteAtlas> LoadSpriteAtlas(const std::string& name);

    // ---- the bundles that the package lists as its sources

    Shared<AssetBundleCache> getCache(AssetType asset_type) const { return _asset_bundle_caches.at(asset_type); }
    // How many of them are yet to be downloaded, and their size.
    engine::Routine checkRemoteAssetBundles(std::function<void(bool ok, int count, int megabytes)> callback);
    // Ends at once: bundles come through the asset manager.
    engine::Routine loadAssetBundles(float progress_begin, float progress_end, Ptr<LoadAssetBundleListener> listener);

private:
    using Take = std::function<void(const Shared<engine::Asset>&)>;

    template <class T>
    static Take taking(Callback<T> callback) {
        return [callback = std::move(callback)](const Shared<engine::Asset>& asset) {
            const engine::Loaded<T> taken = engine::takeAs<T>(asset);
            if (callback) callback(taken);
        };
    }
    void load(const std::string& name, int save_flag, bool parse_attached_script, Take take);
    engine::Routine await(std::string name, Take take);
    static Shared<engine::Asset> inMemory(const std::string& name);

    void loadAssetBundleSources();
    static void cleanUpOldAssetBundles();
    bool needsDownload(const AssetBundleCache::Source& source) const;
    void onAtlasRequested(const std::string& tag, const engine::TakeAtlas& callback);
    void onAtlasRegistered(const Shared<engine::SpriteAtlas>& atlas) {}

    static std::unique_ptr<AssetBundleManager> _instance;
    bool _is_editor_test_mode = false;
    std::vector<AssetBundleCache::Source> _asset_bundle_source_list;
    std::map<AssetType, Shared<AssetBundleCache>> _asset_bundle_caches;
    bool _is_full_package = false;
    bool _use_half_size_atlas = false;
    int _requests = 0;  // each has a number, so that no two callbacks count as the same
};

}  // namespace RTS

using engine::Loaded;
using RTS::AssetBundleManager;
using RTS::AssetBundleSource;
using RTS::AsyncLoadResult;

}  // namespace tarnhold
