#include "refdata/loader/RefDataLoader.h"

#include "engine/device/Device.h"
#include "engine/storage/Files.h"
#include "refdata/loader/LoadFSM.h"
#include "refdata/loader/RuntimeDatas.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void RefDataLoader::Init() {
    RefDataManager::Init(engine::folders().cache, "jar:file://" + engine::device().package_identifier + "!/assets");
    RuntimeDatas::InitRuntimeDatas();
}

engine::Routine RefDataLoader::UnpackRefDataFromURL(std::string url, std::function<void(bool success)> callback) {
    const auto loader = LoadFSM::create(std::move(url));
    loader->start(LoadStateType::read_local_revision);
    for (loader->run(); !loader->isDone(); loader->run()) co_await engine::NextFrame{};
    if (!callback) co_return;
    RefDataManager::countLoad(loader->isSuccess());
    callback(loader->isSuccess());
}

}  // namespace tarnhold
