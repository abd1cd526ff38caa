/*
 * Registers one observer per bundle with the asset manager and keeps the latest fraction of each
 * in a map. Every report updates its entry and passes the mean on to the caller. Once the mean
 * reaches 1, the checker detaches itself and can be used for another check.
 */
#include "assets/manager/AssetDownloadChecker.h"

#include "assets/manager/AssetManager.h"

namespace tarnhold {

void AssetDownloadChecker::CheckPreloadState(const std::vector<std::string>& listToLoad,
                                             std::function<void(float)> progress) {
    m_callbackProgress = progress;
    for (const std::string& name : listToLoad) {
        const std::string key = AssetManager::GetBundleFileName(name);
        // "ui^Button" and "ui^Icon" share the key "ui", so it is attached once. Bundles without a
        // download to watch stay out of the map and don't weigh on the mean.
        if (!m_dicBundleNamesToLoad.contains(key) &&
            AssetManager::Instance()->AttachProgressState(true, key, observer()))
            m_dicBundleNamesToLoad[key] = 0;
    }
    m_isProcessing = !listToLoad.empty() && !m_dicBundleNamesToLoad.empty();
    if (!m_isProcessing && progress) progress(1);
}

void AssetDownloadChecker::OnAssetProgress(const std::string& bundle_name, float rate) {
    float sum = 0;
    for (auto& [key, fraction] : m_dicBundleNamesToLoad) {
        if (key == bundle_name) fraction = rate;
        sum += fraction;
    }
    // Bundles at 1, 0.5 and 0 give 0.5; each counts the same, whatever its size.
    const float overall = m_dicBundleNamesToLoad.empty() ? 1 : sum / static_cast<float>(m_dicBundleNamesToLoad.size());
    const auto report = m_callbackProgress;  // it may start the next check, or end this checker
    // Clearing after the report would wipe the list and callback of a check started from within
    // it.
    if (overall >= 1) Clear();
    if (report) report(overall);
}

void AssetDownloadChecker::Clear() {
    m_callbackProgress = nullptr;
    m_isProcessing = false;
    for (const auto& [key, fraction] : std::exchange(m_dicBundleNamesToLoad, {}))
        if (const auto manager = AssetManager::Instance_noneCreate()) manager->DetachProgressState(key, observer());
}

// Owner and id are the same each time, so the handler built for detaching names the same watcher
// as the attached one.
AssetProgress AssetDownloadChecker::observer() {
    return {this, 0, std::bind_front(&AssetDownloadChecker::OnAssetProgress, this)};
}

}  // namespace tarnhold
