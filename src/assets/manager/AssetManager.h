#pragma once

#include <array>
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "assets/catalogue/AssetVersions.h"
#include "assets/manager/BundleRecords.h"
#include "engine/loop/Routine.h"
#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

// How a request differs from the plainest.
struct LoadOptions {
    bool parse_attached_script = false;  // a template comes as a copy with its script data applied
    bool load_first = false;             // ahead of the others
    bool use_async_load = false;         // one asset a frame; the first request for a bundle decides
    AssetProgress callback_progress = {};
    bool isMap = false;  // never waits in the late queue
};

// Brings bundles onto the device and into memory, one at a time, and hands out their assets. An asset is named
// "Knight" (in the bundle "knight"), "ui^Button", or "Castle@Winter" (in "castle@winter", which stands on "castle").
//
// A request is answered exactly once, inside the call when the asset is in memory, and with none when there is no such
// asset. A download that fails is tried again without end, after a pause that grows.
class AssetManager : public ComponentSingleton<AssetManager> {
public:
    using Names = std::vector<std::string>;
    using Catalogue = AssetVersions::Catalogue;

    static constexpr std::string_view SKIPLIST_FILENAME = "skipassets_android";
    static constexpr std::string_view PRELOADLIST_FILENAME = "preloadasset";

    // ---- set-up and catalogues: AssetManager.cpp

    void OnInstanceCreated() override;
    void Initialize();
    void InitDownloadEnvs();
    void LoadSkipAssetsList();
    void SetBaseUrl(std::string path) { m_assetBaseUrl = std::move(path); }
    // The package's catalogue or the downloaded one. A damaged one is a FormatError and changes nothing.
    void LoadAssetList(bool is_attached, std::optional<std::string_view> data);

    // The downloaded one, else the package's, else none.
    Ptr<const Catalogue> GetActivatedAssetData() const;
    Ptr<const AssetVersionData> GetVersionData(const std::string& bundle_name) const;
    int GetAssetVersion(const std::string& bundle_name) const;  // -1 for an unknown one
    std::string GetAssetHash(const std::string& bundle_name) const;
    bool IsLoadFromAttached(const std::string& bundle_name) const;
    std::string GetBundlePath(const std::string& bundle_name) const;  // empty: it can't be fetched
    static std::string GetStreamingAssetResourceFolder(bool is_common_os);

    static std::string GetBundleFileName(std::string_view bundle_name);
    // False when the name lacks the bundle or the asset.
    static bool GetBundleNames(std::string_view name, std::string& bundle_name, std::string& res_name,
                               std::string& base_bundle_name);
    void LoadLookupTable();
    // "bundle^asset" for a bare asset; for an unknown one nothing, and the name itself.
    std::string FindFullAssetNameFromLookup(const std::string& bundle_name) const;
    std::string GetFullAssetNameFromLookup(const std::string& bundle_name) const;

    // ---- assets: AssetManagerLoads.cpp. Without a callback a request only brings the bundle.

    void LoadObject(const std::string& name, int save_type, const delegateObjectLoading& callback,
                    const LoadOptions& options = {});
    void LoadSceneObject(const std::string& name, int save_type, const delegateSceneObjectLoading& callback,
                         const LoadOptions& options = {});
    void LoadImage(const std::string& img_name, int save_type, const delegateImageLoading& callback,
                   const LoadOptions& options = {});
    void LoadSound(const std::string& name, int save_type, const delegateSoundLoading& callback,
                   const LoadOptions& options = {});
    void LoadAni(const std::string& name, int save_type, const delegateAniLoading& callback,
                 const LoadOptions& options = {});
    void LoadScene(const std::string& img_name, int save_type, const delegateSceneLoading& callback,
                   const LoadOptions& options = {});
    void LoadScriptInfo(const std::string& name, int save_type, const delegateTextLoading& callback,
                        const LoadOptions& options = {});
    void LoadMaterial(const std::string& img_name, int save_type, const delegateMaterialLoading& callback,
                      const LoadOptions& options = {});
    void LoadSpriteAtlase(const std::string& img_name, int save_type, const delegateSpriteAtlase& callback,
                          const LoadOptions& options = {});
    // Every bundle of the catalogue, one after the other.
    engine::Routine LoadAssetBundles();

    // What is in memory, or none; nothing is queued.
    Shared<engine::Asset> LoadObjectCache(const std::string& name, int save_type, bool parse_attached_script);
    Shared<engine::SpriteAtlas> LoadSpriteAtlaseCache(const std::string& name, int save_type,
                                                      bool parse_attached_script);
    Shared<engine::Asset> GetLoadedData(const std::string& img_name, engine::AssetKind kind, int save_flag,
                                        bool want_clone);

    static bool IsExistFlag(int target, std::initializer_list<int> flags);
    static int DeleteFlag(int target, int flag) { return target & ~flag; }

    // ---- bundles: AssetManagerDownloads.cpp

    // False when the bundle can't be fetched.
    bool ProcessDownLoad(const std::string& bundle_name, const std::string& base_bundle_name, int save_type,
                         const LoadOptions& options = {});
    // The package's preload list into memory and the given list into the cache; the callback hears their lengths.
    void PreloadAssetData(int save_flag, const std::optional<Names>& list_to_preload,
                          const std::function<void(int)>& callback, const AssetProgress& progress);
    // Nothing is being fetched or loaded, and nothing waits.
    bool IsDownloadCompleted() const;
    // How many bundles have yet to come; those on their way count as far as they are missing.
    float downloadsLeft() const;
    // What waits after a failure is due, and what the network is bringing begins anew.
    void tryDownloadsNow();

    void CachingAssetData(const Names& list_to_cache, const AssetProgress& progress);
    void CachingloadAssetData(bool is_first);  // those that the catalogue marks
    void DownLoadBackgroundAssetData(const Names& listBundleID);
    bool PreCachedAssets(int unlock_stage_id);  // all
    void SetPauseCaching(bool set_pause);

    bool IsPreCached(const std::string& bundle_name) const;
    bool IsCached(const Names& data) const;
    bool IsLoadFromLocal(const std::string& asset_name) const;

    // False when there is no download to watch.
    bool AttachProgressState(bool isPreCached, const std::string& bundle_name, const AssetProgress& progress);
    void DetachProgressState(const std::string& bundle_name, const AssetProgress& progress);

    // ---- taking back: AssetManagerRelease.cpp

    void CancelReserve(const std::string& data_name, const AssetCallback& callback,
                       const AssetProgress& callback_progress = {});
    // Bundles that have no other reason to stay leave the memory.
    void ClearIngameAssets() { withdraw(SaveFlag::Ingame); }
    void ClearGlobalAssets() { withdraw(SaveFlag::Global); }
    void ClearCacheAssets() { withdraw(SaveFlag::Caching); }
    // Callers that wait for a bundle that these drop are never answered.
    void ClearAssets();
    void ClearAssets(const Names& list_using_bundles);
    void Clear();
    // Their bundles and the preloaded ones.
    std::optional<Names> GetBundleListsToPass(const Names& list_assets) const;

    void IvkSetNextLoad() { SetNextLoad(); }
    CALLS(AssetManager, IvkSetNextLoad)

private:
    using DownloadQueue = std::deque<Shared<DownloadData>>;
    using LoadQueue = std::deque<Shared<ProcessData>>;

    // Of a text of the package; none when there is no such text.
    static std::optional<Names> linesOf(std::string_view resource_name);
    static Names distinctBundles(const Names& asset_names);

    void requestBase(const std::string& base_bundle_name, int save_type, const LoadOptions& options);
    bool AddDownloadList(const std::string& bundle_name, int save_type, const LoadOptions& options);
    Shared<DownloadData> queuedDownload(const std::string& bundle_name) const;
    Shared<DownloadData> pendingDownload(const std::string& bundle_name) const;  // queued or running
    bool isRunning(const Shared<DownloadData>& data) const;
    void unqueue(const Shared<DownloadData>& data);
    void restartQueue();
    Shared<DownloadData> takeDueDownload(bool on_device);
    engine::Routine GetNextDownload();
    void tryLater(const Shared<DownloadData>& data);
    engine::Routine DownloadAssetbundle(Shared<DownloadData> data);
    void takeArrived(DownloadData& data, engine::Ref<engine::Archive> archive);
    // Returns none for one that has lost its archive, and the second also for an outdated one, which is unloaded.
    Shared<AssetbundleData> loadedBundle(const std::string& bundle_name);
    Shared<AssetbundleData> currentBundle(const std::string& bundle_name);

    void request(const AssetCallback& callback, const std::string& name, int save_type, const LoadOptions& options);
    void AddToDownload(const AssetCallback& callback, const std::string& file_name, int save_type,
                       const LoadOptions& options);
    void AddLoadData(engine::Ref<engine::Archive> bundle, const std::string& bundle_name, bool load_first);
    void SetNextLoad();
    void CheckSyncLoad();
    bool LoadAssetsDirect(const Shared<ProcessData>& process_data);
    engine::Routine LoadAssets(Shared<ProcessData> data);
    engine::Routine LoadAssetbundle(Shared<ProcessData> data);
    engine::Routine loadSceneOf(Shared<ProcessData> data);
    void endLoad(const Shared<ProcessData>& data);
    void forget(const Shared<ProcessData>& data);

    void ClearDownloadData(const Shared<DownloadData>& data, const AssetProgress& callback_progress);
    bool isAwaited(const std::string& bundle_name) const;
    void releaseDownload(const std::string& bundle_name, const AssetProgress& callback_progress, bool still_needed);
    void drop(Shared<ProcessData> data);
    void withdraw(int reason);
    void unloadBundles(const std::function<bool(const std::string&, AssetbundleData&)>& goes);

    std::string m_assetBaseUrl;
    std::optional<Catalogue> m_dicAssetData, m_dicAttachedAssetData;
    std::unordered_map<std::string, std::string> m_dicLookupTable;
    Names m_listSkipAssets;  // never read from the package
    Names m_listPreloadAssets;

    OrderedMap<std::string, Shared<AssetbundleData>> m_dicLoadedAssetBundles;
    OrderedMap<std::string, Shared<SourceAssetbundleData>> m_dicSourceAssetBundles;

    // A bundle is in one of these at most. A routine whose record is no longer an activated one ends.
    DownloadQueue m_listBundlesToDownloadFirst, m_listBundlesToDownload, m_listBundlesToDownloadLate;
    using Activated = std::array<Shared<DownloadData>, 2>;  // from the network, and from the device
    Activated m_activatedDownloads;
    bool m_bPauseLateQueue = false;
    engine::RoutineHandle _queue_routine;

    OrderedMap<std::string, Shared<ProcessData>> m_dicCallbackData;
    LoadQueue m_listBundlesToLoadFirst, m_listBundlesToLoad;
    Shared<ProcessData> m_activatedLoadData;
};

}  // namespace tarnhold
