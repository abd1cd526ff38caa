#include "assets/versions/OVVersionManager.h"

#include "assets/versions/ClientVersionManager.h"
#include "assets/web/WWWManager.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Files.h"

namespace tarnhold {

Ptr<OVVersionManager> OVVersionManager::instance() {
    static std::unique_ptr<OVVersionManager> made;
    if (!made) {
        made = std::make_unique<OVVersionManager>();
        engine::atWorldEnd([] { made.reset(); });
    }
    return made.get();
}

void OVVersionManager::CheckDownLoadVersion() {
    const std::string name = ClientVersionManager::ResFileName();
    if (!name.empty() && !engine::files::exists(GetVersionFilePath() + name + std::string(REFSFILE_EXTENTION)))
        ClientVersionManager::setResVersion(ClientVersionManager::BuiltInResVersion());
}

void OVVersionManager::SendWWW(const std::string& url, Completion callback, Progress progress) {
    WWWManager::instance()->LoadWWWAsync(
        DownLoadTypes::None, url, [callback](const Shared<WWWObject>& object) { callback(object->www.get()); },
        std::move(progress));
}

void OVVersionManager::CompleteDownload(VersionType type, int target_version, const std::string& file_name) {
    if (type == VersionType::Asset) return ClientVersionManager::setABVersion(target_version);
    ClientVersionManager::setResVersion(target_version);
    ClientVersionManager::setResFileName(file_name);
}

bool OVVersionManager::DownloadError(const std::string& url, bool retry, Completion callback, Progress progress) {
    WWWManager::instance()->DeleteWWW(WWWManager::MakePrivateKey(url));
    return BaseVersionManager::DownloadError(url, retry, std::move(callback), std::move(progress));
}

}  // namespace tarnhold
