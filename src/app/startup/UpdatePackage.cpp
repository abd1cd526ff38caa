/*
 * Downloads a package into the cache folder while showing a bar, then renames it and gives it to
 * the platform's installer. The callback hears true when the file arrived and was renamed; what
 * the installer makes of it isn't part of that answer.
 */
#include "app/startup/UpdatePackage.h"

#include "app/root/AppHost.h"
#include "assets/jobs/Downloader.h"
#include "core/text/LowerCase.h"
#include "core/util/Util.h"
#include "engine/storage/Files.h"
#include "platform/Platform.h"
#include "ui/framework/Kit.h"

#include <filesystem>

namespace tarnhold::UpdatePackage {

bool mayComeFrom(const std::string& address) {
    // Lowered first, so that a scheme in capitals passes too. An empty address fails.
    return lowerCase(address).starts_with("https://");
}

// Only what came from the same address is resumed, and never a file that the installer has had.
Routine fetchAndInstall(std::string address, std::function<void(bool success)> done) {
    const std::string folder = engine::folders().cache + "/update/";
    const std::string partial = folder + Util::ComputeHash(address) + ".part", whole = folder + "update.package";
    engine::files::createFolder(folder);
    const Shared<Downloader> download = Downloader::GetDownLoader(address, partial);
    while (!download->IsDone()) {
        appHost().DisplayProgressBar(uiText("STARTUP_FAIL_NEED_UPDATE_BTN"), {}, download->progress());
        co_await NextFrame{};
    }
    appHost().ClearProgressBar();
    std::error_code failed;
    // The rename leaves no partial file to resume. With an error_code a failure is reported, not
    // thrown.
    if (download->IsSuccess()) std::filesystem::rename(partial, whole, failed);
    const bool is_there = download->IsSuccess() && !failed;
    if (is_there) platform().installer->install(whole);
    done(is_there);
}

}  // namespace tarnhold::UpdatePackage
