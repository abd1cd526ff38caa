#include "app/root/AppHost.h"
#include "ui/hosts/Hosts.h"
#include "ui/startup/UIAgreement.h"
#include "ui/startup/UIIntro.h"
#include "ui/startup/UISelectServer.h"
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
    void chooseServer(const Servers& servers, std::function<void(Shared<ServerConfig>)> chosen) override {
        UISelectServer::instance()->Ask(servers, std::move(chosen));
    }
    void askAgreement(Done accepted) override { UIAgreement::instance()->Ask(std::move(accepted)); }
    void playIntro(std::function<void(bool)> ended) override { UIIntro::instance()->Play(std::move(ended)); }
    void EnterToMain() override { UIStartup::instance()->EnterToMain(); }
};

}  // namespace

void ui::answerApp() {
    static ScreensForApp screens;
    setAppHost(&screens);
}

}  // namespace tarnhold
