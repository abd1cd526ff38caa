/*
 * Takes back what the requests set up, for one caller or for many bundles at once. CancelReserve
 * removes a callback, then releases the download of the bundle and of its base, and drops the
 * ProcessData when nobody else waits. The wider sweeps unload bundles by their save flags or by a
 * list of names to keep. They walk over copies of the maps, since removing entries is part of the
 * walk.
 */
#include <algorithm>

#include "assets/manager/AssetManager.h"
#include "engine/loop/DelayedCalls.h"

namespace tarnhold {

// ---- one request

void AssetManager::CancelReserve(const std::string& data_name, const AssetCallback& callback,
                                 const AssetProgress& callback_progress) {
    std::string bundle_name, res_name, base_bundle_name;
    if (!GetBundleNames(data_name, bundle_name, res_name, base_bundle_name)) return;
    const auto data = m_dicCallbackData.get(bundle_name);
    if (data) data->CancelCallback(callback, res_name);
    // Asked after the callback is cancelled, so it speaks of the other callers alone.
    const bool others_wait = isAwaited(bundle_name);
    releaseDownload(bundle_name, callback_progress, others_wait);
    // The base is needed as long as somebody waits for this bundle or for the base itself.
    if (!base_bundle_name.empty())
        releaseDownload(base_bundle_name, callback_progress, others_wait || isAwaited(base_bundle_name));
    if (data && !others_wait) drop(data);
}

bool AssetManager::isAwaited(const std::string& bundle_name) const {
    const auto data = m_dicCallbackData.get(bundle_name);
    return data && data->IsExistDelegate();
}

void AssetManager::releaseDownload(const std::string& bundle_name, const AssetProgress& callback_progress,
                                   bool still_needed) {
    const auto data = pendingDownload(bundle_name);
    if (!data) return;
    // Clearing might take the last reference and so unqueue a download that others wait for. In
    // that case just the progress callback goes.
    if (still_needed && data->referenceCount <= 1)
        data->removeProgress(callback_progress);
    else
        ClearDownloadData(data, callback_progress);
}

// A running one runs on, into the cache.
void AssetManager::ClearDownloadData(const Shared<DownloadData>& data, const AssetProgress& callback_progress) {
    data->ClearData(callback_progress);
    // DownloadAssetbundle reads the same count once the archive is open, and at 0 lets the archive
    // go without answering anyone.
    if (data->referenceCount < 1) unqueue(data);
}

// Holds its own reference, because forget may remove the others.
void AssetManager::drop(Shared<ProcessData> data) {
    forget(data);
    data->abandon();
    data->ClearBundle();
    if (data != m_activatedLoadData) return;
    m_activatedLoadData = nullptr;
    // The next load starts from a delayed call and not from here, so a sweep that drops many
    // entries isn't interrupted by new loads. The name keeps it to one pending call.
    if (!engine::pending(this, "IvkSetNextLoad")) engine::after(this, 0, "IvkSetNextLoad");
}

// ---- many bundles

void AssetManager::withdraw(int reason) {
    unloadBundles([&](const std::string&, AssetbundleData& loaded) {
        // A bundle asked for with several flags loses just this one and stays until none is left.
        loaded.saveFlag = DeleteFlag(loaded.saveFlag, reason);
        return loaded.saveFlag == SaveFlag::None;
    });
    // The map is emptied before the entries are cleared, so nobody finds a cleared source in it.
    for (const auto& [name, source] : std::exchange(m_dicSourceAssetBundles, {})) source->Clear();
    SetPauseCaching(false);
}

void AssetManager::unloadBundles(const std::function<bool(const std::string&, AssetbundleData&)>& goes) {
    for (const auto& [name, loaded] : decltype(m_dicLoadedAssetBundles)(m_dicLoadedAssetBundles)) {
        if (!goes(name, *loaded)) continue;
        m_dicLoadedAssetBundles.remove(name);
        loaded->Clear();
    }
}

void AssetManager::ClearAssets() {
    // The overload with a list leaves the late queue and the slots alone, so they are emptied
    // here. With the late queue empty, SetPauseCaching lifts the pause without starting a new
    // pass.
    m_listBundlesToDownloadLate.clear();
    // Running downloads notice the empty slots at their next check and end without a result.
    m_activatedDownloads = {};
    _queue_routine.stop();
    SetPauseCaching(false);
    // An empty list keeps nothing, so every loaded bundle and waiting request goes.
    ClearAssets(Names());
    m_listPreloadAssets.clear();
}

void AssetManager::ClearAssets(const Names& list_using_bundles) {
    const auto goes = [&](const std::string& name) { return std::ranges::count(list_using_bundles, name) == 0; };
    unloadBundles([&](const std::string& name, AssetbundleData&) { return goes(name); });
    for (DownloadQueue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload})
        std::erase_if(*queue, [&](const Shared<DownloadData>& data) { return goes(data->bundleName); });
    for (const auto& [name, data] : decltype(m_dicCallbackData)(m_dicCallbackData))
        if (goes(name)) drop(data);
}

void AssetManager::Clear() {
    ClearIngameAssets();
    ClearAssets();
    // Comes last, because dropping the active load above may have scheduled this call.
    engine::cancel(this, "IvkSetNextLoad");
}

std::optional<AssetManager::Names> AssetManager::GetBundleListsToPass(const Names& list_assets) const {
    // No value, as opposed to an empty list, says that there is nothing to pass.
    if (list_assets.empty() && m_listPreloadAssets.empty()) return {};
    Names keys = distinctBundles(list_assets);
    // Preloaded names are added once: a, b with a preload list of b, c gives a, b, c.
    for (const std::string& key : m_listPreloadAssets)
        if (std::ranges::count(keys, key) == 0) keys.push_back(key);
    return keys;
}

}  // namespace tarnhold
