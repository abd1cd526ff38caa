#include "app/root/AppHost.h"
#include "ui/hosts/Hosts.h"
#include "ui/startup/UIStartup.h"

namespace tarnhold {
namespace {

class ScreensForApp : public AppHost {
    void showStartup() override { UIStartup::instance()->Show(); }
    void showStartupStep(const std::string& caption, float progress) override {
        UIStartup::instance()->showStep(caption, progress);
    }
    void DisplayProgressBar(const std::string& title, const std::string& description, float progress) override {
        UIStartup::instance()->DisplayProgressBar(title, description, progress);
    }
    void ClearProgressBar() override { UIStartup::instance()->ClearProgressBar(); }
    void EnterToMain() override { UIStartup::instance()->EnterToMain(); }
};

}  // namespace

void ui::answerApp() {
    static ScreensForApp screens;
    setAppHost(&screens);
}

}  // namespace tarnhold
