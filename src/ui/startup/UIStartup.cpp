#include "ui/startup/UIStartup.h"

#include "engine/device/Device.h"
#include "net/tcp/RegionLatencyChecker.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UIStartup::Show() {
    UIWindow::Show();
    txt_version->text = engine::device().app_version;
    ClearProgressBar();
}

void UIStartup::showStep(const std::string& caption, float progress) {
    txt_step->text = caption;
    gauge_step->setShare(progress);
}

void UIStartup::DisplayProgressBar(const std::string& title, const std::string& description, float progress) {
    download->setActive(true);
    txt_download_title->text = engine::literal(title);
    txt_download_description->text = engine::literal(description);
    txt_download_percent->text = std::to_string(toInt32(progress * 100)) + "%";
    gauge_download->setShare(progress);
}

void UIStartup::ClearProgressBar() {
    DisplayProgressBar({}, {}, 1);
    download->setActive(false);
}

void UIStartup::EnterToMain() {
    RegionLatencyChecker::instance()->onLoadComplete();
    SoundControl::PrepareUIOutgameSound();
    Hide();
    SoundControl::PlayBGM_UI();
}

}  // namespace tarnhold
