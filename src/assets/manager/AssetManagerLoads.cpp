/*
 * Answers requests for assets, at once from a loaded bundle or later, when the bundle arrives.
 * Each waiting bundle has one ProcessData in m_dicCallbackData, which gathers the callbacks and
 * the asset names they wait for. AddLoadData gives it the archive and a place in a load queue, and
 * SetNextLoad then serves the queues: entries that don't load asynchronously directly, the others
 * one at a time through m_activatedLoadData. Callbacks run in the midst of this and may request,
 * cancel or clear, so the code takes entries out before it answers and checks the shared state
 * again afterwards.
 */
#include <algorithm>

#include "assets/manager/AssetManager.h"

namespace tarnhold {
namespace {

// Script data is for templates and scenes.
LoadOptions withoutScript(LoadOptions options) {
    // The options come by value, so the change doesn't reach the caller's own.
    options.parse_attached_script = false;
    return options;
}

LoadOptions atOnce(LoadOptions options) {
    // Lets CheckSyncLoad take the bundle as soon as it has its archive, with no routine and no
    // wait for a frame.
    options.use_async_load = false;
    return withoutScript(std::move(options));
}

LoadOptions asNoMap(LoadOptions options) {
    // Without the map mark, a request just for the cache goes to the late download queue.
    options.isMap = false;
    return withoutScript(std::move(options));
}

}  // namespace

// ---- requests

void AssetManager::LoadObject(const std::string& name, int save_type, const delegateObjectLoading& callback,
                              const LoadOptions& options) {
    request(callback, name, save_type, options);
}
void AssetManager::LoadSceneObject(const std::string& name, int save_type, const delegateSceneObjectLoading& callback,
                                   const LoadOptions& options) {
    request(callback, name, save_type, options);
}
void AssetManager::LoadImage(const std::string& img_name, int save_type, const delegateImageLoading& callback,
                             const LoadOptions& options) {
    request(callback, img_name, save_type, withoutScript(options));
}
void AssetManager::LoadSound(const std::string& name, int save_type, const delegateSoundLoading& callback,
                             const LoadOptions& options) {
    request(callback, name, save_type, atOnce(options));
}
void AssetManager::LoadAni(const std::string& name, int save_type, const delegateAniLoading& callback,
                           const LoadOptions& options) {
    request(callback, name, save_type, atOnce(asNoMap(options)));
}
void AssetManager::LoadScene(const std::string& img_name, int save_type, const delegateSceneLoading& callback,
                             const LoadOptions& options) {
    // Skips the look into loaded bundles that request makes, because a scene isn't handed over as
    // an asset: loadSceneOf loads it and calls back with none.
    AddToDownload(callback, img_name, save_type, options);
}
void AssetManager::LoadScriptInfo(const std::string& name, int save_type, const delegateTextLoading& callback,
                                  const LoadOptions& options) {
    request(callback, name, save_type, asNoMap(options));
}
void AssetManager::LoadMaterial(const std::string& img_name, int save_type, const delegateMaterialLoading& callback,
                                const LoadOptions& options) {
    request(callback, img_name, save_type, asNoMap(options));
}
void AssetManager::LoadSpriteAtlase(const std::string& img_name, int save_type, const delegateSpriteAtlase& callback,
                                    const LoadOptions& options) {
    request(callback, img_name, save_type, asNoMap(options));
}

engine::Routine AssetManager::LoadAssetBundles() {
    // The names are copied because the loop below waits across frames, and the catalogue need not
    // stay the same that long.
    Names keys;
    if (const auto catalogue = GetActivatedAssetData())
        for (const auto& [key, entry] : *catalogue) keys.push_back(key);
    for (const std::string& key : keys) {
        // Shared with the callback, so the flag lives as long as either side needs it. An answer
        // without an asset sets it too, so one failed bundle doesn't hold up the rest.
        const auto answered = makeShared<bool>(false);
        LoadObject(key, SaveFlag::Global, {answered.get(), 0, [answered](auto&&...) { *answered = true; }},
                   {.use_async_load = true});
        while (!*answered) co_await engine::NextFrame{};
    }
}

Shared<engine::Asset> AssetManager::LoadObjectCache(const std::string& name, int save_type,
                                                    bool parse_attached_script) {
    return GetLoadedData(name, engine::AssetKind::any, save_type, parse_attached_script);
}

Shared<engine::SpriteAtlas> AssetManager::LoadSpriteAtlaseCache(const std::string& name, int save_type,
                                                                bool parse_attached_script) {
    return engine::takeAs<engine::SpriteAtlas>(
        GetLoadedData(name, engine::AssetKind::atlas, save_type, parse_attached_script));
}

Shared<engine::Asset> AssetManager::GetLoadedData(const std::string& img_name, engine::AssetKind kind, int save_flag,
                                                  bool want_clone) {
    std::string bundle_name, res_name, base_bundle_name;
    if (!GetBundleNames(img_name, bundle_name, res_name, base_bundle_name)) return {};
    // A bundle whose base has no entry counts as not loaded. The request then takes the way
    // through AddToDownload, which asks for the base as well.
    if (!base_bundle_name.empty() && !m_dicSourceAssetBundles.contains(base_bundle_name)) return {};
    const auto loaded = loadedBundle(bundle_name);
    return loaded ? loaded->GetAsset(res_name, kind, save_flag, want_clone) : nullptr;
}

bool AssetManager::IsExistFlag(int target, std::initializer_list<int> flags) {
    // One common bit is enough: target 6 with flags 1 and 4 gives true through 4. A flag of 0
    // matches nothing.
    return std::ranges::any_of(flags, [&](int flag) { return (target & flag) != 0; });
}

void AssetManager::request(const AssetCallback& callback, const std::string& name, int save_type,
                           const LoadOptions& options) {
    // For an asset already at hand the callback runs before the request returns, so callers must
    // be ready for it by then.
    if (const auto asset = GetLoadedData(name, callback.GetResType(), save_type, options.parse_attached_script))
        callback(name, asset);
    else
        AddToDownload(callback, name, save_type, options);
}

void AssetManager::AddToDownload(const AssetCallback& callback, const std::string& file_name, int save_type,
                                 const LoadOptions& options) {
    std::string bundle_name, res_name, base_bundle_name;
    if (!GetBundleNames(file_name, bundle_name, res_name, base_bundle_name)) return callback(file_name, nullptr);
    if (callback) {
        // The callback has to be in place before ProcessDownLoad, which for a loaded bundle may
        // answer right away. The first request for a bundle settles whether it loads
        // asynchronously; later ones join it as it is.
        Shared<ProcessData>& data = m_dicCallbackData[bundle_name];
        if (!data) data = ProcessData::GetEmpty(bundle_name, base_bundle_name, options.use_async_load);
        data->AddCallback(callback, res_name, file_name);
    }
    if (ProcessDownLoad(bundle_name, base_bundle_name, save_type, options)) return;
    // No download could be started, so this name is answered with none. The entry stays if
    // callbacks for other names of the bundle still wait.
    if (const auto data = m_dicCallbackData.get(bundle_name)) {
        data->Execute(res_name, nullptr);
        if (!data->IsExistDelegate()) forget(data);
    }
}

// ---- the load queues

void AssetManager::AddLoadData(engine::Ref<engine::Archive> bundle, const std::string& bundle_name, bool load_first) {
    // Nobody may be waiting, as after a preload; the archive then just stays loaded.
    if (const auto data = m_dicCallbackData.get(bundle_name)) {
        data->SetData(bundle);
        // Taken out of the ordinary queue so that the check below finds no turn and puts it into
        // the first one.
        if (load_first) std::erase(m_listBundlesToLoad, data);
        const bool has_its_turn = data == m_activatedLoadData || std::ranges::count(m_listBundlesToLoad, data) > 0 ||
                                  std::ranges::count(m_listBundlesToLoadFirst, data) > 0;
        if (!has_its_turn) (load_first ? m_listBundlesToLoadFirst : m_listBundlesToLoad).push_back(data);
    }
    SetNextLoad();
}

void AssetManager::SetNextLoad() {
    if (m_activatedLoadData) return;
    CheckSyncLoad();
    LoadQueue& queue = m_listBundlesToLoadFirst.empty() ? m_listBundlesToLoad : m_listBundlesToLoadFirst;
    // Asked a second time because a callback run by CheckSyncLoad may have come back here and
    // started a load already.
    if (m_activatedLoadData || queue.empty()) return;
    m_activatedLoadData = queue.front();
    queue.pop_front();
    engine::start(this, LoadAssets(m_activatedLoadData));
}

void AssetManager::CheckSyncLoad() {
    for (const LoadQueue* queue : {&m_listBundlesToLoadFirst, &m_listBundlesToLoad}) {
        for (std::size_t at = 0; at < queue->size();) {
            const Shared<ProcessData> data = (*queue)[at];
            // A direct load removes its entry and runs callbacks that may change the queue, so the
            // index starts over at 0. With a asynchronous and b, c direct, the walk goes a, b, a,
            // c, a and ends with a left in the queue.
            at = !data->useAsyncLoad && LoadAssetsDirect(data) ? 0 : at + 1;
        }
    }
}

bool AssetManager::LoadAssetsDirect(const Shared<ProcessData>& process_data) {
    // An archive with scenes is refused here and keeps its place, to be loaded by the routine in
    // its turn.
    if (!process_data->assetBundle || !process_data->assetBundle->sceneNames().empty()) return false;
    // Out of the queues before any callback runs, or a nested SetNextLoad could pick the same
    // entry again.
    std::erase(m_listBundlesToLoadFirst, process_data);
    std::erase(m_listBundlesToLoad, process_data);
    // Both conditions are read anew each time: a callback may add names, which are then served
    // too, or drop the entry and with it the archive.
    while (process_data->assetBundle && !process_data->listResNames.empty()) {
        const auto [name, type] = process_data->listResNames.front();
        process_data->listResNames.pop_front();
        process_data->Execute(name, process_data->assetBundle->load(name, type));
    }
    endLoad(process_data);
    return true;
}

engine::Routine AssetManager::LoadAssets(Shared<ProcessData> data) {
    co_await LoadAssetbundle(data);
    // If drop has taken the turn away, another load may hold it by now, and drop has seen to it
    // that the next one gets started.
    if (m_activatedLoadData != data) co_return;
    // Freed before endLoad, whose callbacks may request again and find the turn open.
    m_activatedLoadData = nullptr;
    endLoad(data);
    SetNextLoad();
}

// The archive may be unloaded during any wait, and even arrive anew; then the same asset has another turn.
engine::Routine AssetManager::LoadAssetbundle(Shared<ProcessData> data) {
    while (data->assetBundle && !data->listResNames.empty()) {
        const engine::Ref<engine::Archive> archive = data->assetBundle;
        if (!archive->sceneNames().empty()) {
            co_await loadSceneOf(data);
            co_return;
        }
        const ProcessData::ResName wanted = data->listResNames.front();
        const engine::ArchiveLoad load = archive->loadLater(wanted.name, wanted.type);
        co_await load;
        Shared<engine::Asset> asset = load.asset();
        // The bundle may have been removed during the wait; the asset is then passed on without
        // its script data.
        if (const auto loaded = loadedBundle(data->bundleName); loaded && asset) {
            asset = loaded->CheckParsingScript(wanted.name, asset, node());
            if (asset != load.asset()) co_await engine::NextFrame{};
        }
        // The name is still in the list, so the loop tries it again with a new archive, or ends if
        // there is none.
        if (!archive) continue;
        // Erased by value, since the list may have changed during the waits and its front need not
        // be this name any more.
        std::erase(data->listResNames, wanted);
        data->Execute(wanted.name, asset);
    }
}

engine::Routine AssetManager::loadSceneOf(Shared<ProcessData> data) {
    if (data->useAsyncLoad) co_await engine::NextFrame{};
    // The archive may have gone during the frame before. The answer is then left to endLoad.
    if (!data->assetBundle) co_return;
    const std::string scene_name = data->assetBundle->sceneNames().at(0);
    const engine::Ref<engine::Node> scene = data->assetBundle->loadScene(scene_name);
    co_await engine::NextFrame{};
    data->Execute(scene_name, nullptr);
    // If the bundle was removed during the wait or by a callback, the scene has nothing to belong
    // to and goes as well.
    if (!loadedBundle(data->bundleName)) destroy(scene);
}

// Callers that still wait get none, unless the bundle is on its way again.
void AssetManager::endLoad(const Shared<ProcessData>& data) {
    if (data->IsExistDelegate() && pendingDownload(data->bundleName)) return;
    // Forgotten before the refusals, so that a callback that asks again gets a new entry and not
    // the one being closed.
    forget(data);
    data->refuseAll();
}

void AssetManager::forget(const Shared<ProcessData>& data) {
    // A newer entry may stand under the same name, and that one must stay.
    if (m_dicCallbackData.get(data->bundleName) == data) m_dicCallbackData.remove(data->bundleName);
    std::erase(m_listBundlesToLoadFirst, data);
    std::erase(m_listBundlesToLoad, data);
}

}  // namespace tarnhold
