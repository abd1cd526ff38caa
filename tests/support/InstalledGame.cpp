/*
 * Starts the asset system on the built package in the order it needs: folders, types, managers,
 * catalogue, preload. Preloading goes on over several frames, so the constructor ends by stepping
 * the loop until the downloads are complete.
 */
#include "support/InstalledGame.h"

#include "assets/RegisterTypes.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/manager/AssetManager.h"
#include "assets/versions/OVVersionManager.h"
#include "core/text/Format.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Files.h"
#include "engine/storage/Package.h"

namespace tarnhold::support {

std::string builtPackage() {
    return TARNHOLD_BUILD_FOLDER "/package";
}
std::string builtContent() {
    return TARNHOLD_BUILD_FOLDER "/content";
}

InstalledGame::InstalledGame() {
    engine::setFolders({engine::folders().persistent, engine::folders().cache, builtPackage()});
    assets::registerTypes();
    AssetBundleManager::InitSingleton();
    const auto manager = AssetManager::Instance();
    manager->Initialize();
    manager->SetBaseUrl("file://" + builtContent() + "/assets");
    const int version = OVVersionManager::instance()->GetAssetFileVersion(true);
    // The asset version names the catalogue: version 12 would be read from "Android/12.av" in the
    // package.
    manager->LoadAssetList(true, engine::readPackageFile(formatText("Android/{0}.av", version)).value());
    manager->PreloadAssetData(SaveFlag::Global, {}, {}, {});
    settle();
}

void InstalledGame::settle() {
    for (int frames = 0; !AssetManager::Instance()->IsDownloadCompleted(); ++frames) {
        // Gives up after some ten thousand frames, so a bundle that stays away fails the test and
        // doesn't hang it.
        if (frames > 10'000) throw Error("a bundle doesn't arrive");
        engine::Loop::current().step(0);
    }
}

}  // namespace tarnhold::support
