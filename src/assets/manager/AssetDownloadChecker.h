#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "assets/manager/AssetCallback.h"

namespace tarnhold {

// One progress for several downloads: the mean of theirs.
class AssetDownloadChecker {
public:
    AssetDownloadChecker() = default;
    AssetDownloadChecker(const AssetDownloadChecker&) = delete;
    ~AssetDownloadChecker() { Clear(); }

    // Watches those that are queued or running; without any it reports 1 at once.
    void CheckPreloadState(const std::vector<std::string>& listToLoad, std::function<void(float)> progress);
    bool IsProcessing() const { return m_isProcessing; }
    void OnAssetProgress(const std::string& bundle_name, float rate);
    void Clear();

private:
    AssetProgress observer();

    std::map<std::string, float> m_dicBundleNamesToLoad;
    std::function<void(float)> m_callbackProgress;
    bool m_isProcessing = false;
};

}  // namespace tarnhold
