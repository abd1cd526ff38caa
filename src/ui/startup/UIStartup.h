#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// What the player sees until the lobby is ready: the present step, and below it a running download.
class UIStartup : public UIWindow<UIStartup> {
public:
    Ref<Text> txt_step, txt_version;
    Ref<Slider> gauge_step;
    Ref<Node> download;
    Ref<Text> txt_download_title, txt_download_description, txt_download_percent;
    Ref<Slider> gauge_download;

    void Show() override;
    void showStep(const std::string& caption, float progress);
    void DisplayProgressBar(const std::string& title, const std::string& description, float progress);
    void ClearProgressBar();
    void EnterToMain();

    FIELDS(UIStartup, txt_step, txt_version, gauge_step, download, txt_download_title, txt_download_description,
           txt_download_percent, gauge_download)
};

}  // namespace tarnhold
