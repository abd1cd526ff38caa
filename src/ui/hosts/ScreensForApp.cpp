/*
 * Passes what the app layer asks for through AppHost on to the startup, server, agreement, intro,
 * loading and lobby screens, so that the app layer needs none of their headers. The one object
 * behind it keeps no state: what is shown or locked lives in the screens, and each call looks its
 * screen up anew. Callbacks are moved on to the screen that asks the question, and are not kept
 * here.
 */
#include "app/root/AppHost.h"
#include "ui/battle/search/UISearchOpponent.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/framework/base/UIScreenLock.h"
#include "ui/hosts/Hosts.h"
#include "ui/lobby/main/EnterLobbyProcessor.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/main/UINetworkLoading.h"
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

    bool isLobbyOrSearchShown() override { return UIMain::isShown() || UISearchOpponent::isShown(); }
    void showNetworkLoading(bool shown) override {
        shown ? UINetworkLoading::instance()->Show() : UINetworkLoading::instance()->Hide();
    }
    bool isPlayerWaiting() override { return UIScreenLock::blocks() || UINetworkLoading::isShown(); }
    std::vector<int> monthlyBoardPushSeconds() override { return UIEventReward2::monthlyBoardPushSeconds(); }

    // Stops the enter process before the loading, main and menu screens are put back, so that it
    // does not go on working on them meanwhile. The menu button and the page are set by two
    // separate calls; both must name the same tab, or the marked button and the page shown would
    // disagree.
    void resetLobby() override {
        EnterLobbyProcessor::instance().StopEnterProcess();
        UINetworkLoading::instance()->HideNLockAni();
        UIMain::instance()->ReFreshMask();
        UIMain::instance()->HideNLockAni();
        UIMenu::instance()->ShowLock(false);
        UIMenu::instance()->SetSelectedBtnState(LobbyTab::battle);
        UIMain::instance()->ShowSnapBackground(false);
        UIMenuPage::instance()->MoveToPage(LobbyTab::battle, true);
    }
};

}  // namespace

void ui::answerApp() {
    // Static, since setAppHost gets its address, which has to outlive this function. A second call
    // hands over the same object.
    static ScreensForApp screens;
    setAppHost(&screens);
}

}  // namespace tarnhold
