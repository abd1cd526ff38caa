#pragma once

#include <memory>

#include "assets/versions/BaseVersionManager.h"

namespace tarnhold {

// The game's version manager: it fetches through the download manager and stores the versions that it completes.
class OVVersionManager : public TOVAAssets::BaseVersionManager {
public:
    static Ptr<OVVersionManager> instance();

    // Forgets the version of a tables file that has gone from the device.
    void CheckDownLoadVersion();

private:
    void SendWWW(const std::string& url, Completion callback, Progress progress) override;
    void CompleteDownload(VersionType type, int target_version, const std::string& file_name) override;
    bool DownloadError(const std::string& url, bool retry, Completion callback, Progress progress) override;
};

}  // namespace tarnhold
