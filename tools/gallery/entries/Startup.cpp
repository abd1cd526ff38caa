#include "gallery/Gallery.h"
#include "net/config/AppConfig.h"
#include "platform/StandInPanel.h"
#include "ui/framework/Kit.h"
#include "ui/startup/UIAgreement.h"
#include "ui/startup/UIAgreementOption.h"
#include "ui/startup/UIIntro.h"
#include "ui/startup/UISelectServer.h"
#include "ui/startup/UIStartup.h"

namespace tarnhold::gallery {

void addStartup(Entries& entries) {
    entries.addBeforeLobby("UIStartup", [](Robot& robot) {
        // The mishap must be set before the launch, so that a request made while starting runs
        // into it and the login stays in view.
        robot.network().next(robot::WatchedNetwork::Mishap::stalls);
        robot.launch();
        robot.waitFor("the login", [&] { return robot.network().isStalled(); });
    });
    entries.addBeforeLobby("UIAgreement", [](Robot& robot) {
        robot.launch(Account::first_start);
        robot.waitFor<UIAgreement>();
    });
    entries.addBeforeLobby("UIIntro", [](Robot& robot) {
        robot.launch(Account::first_start);
        robot.waitFor<UIAgreement>();
        robot.tapText("AGREEMENT_ACCEPT");
        robot.wait(14);
    });
    entries.add("UIAgreementOption",
                [](Robot&) { UIAgreementOption::instance()->Play(UIAgreementOption::privacy_policy); });
    entries.add("UISelectServer", [](Robot&) { UISelectServer::instance()->Ask(AppConfig::server_list, [](auto) {}); });
    entries.add("StandInPanel.store", [](Robot&) { StandInPanel::askToBuy("$4.99", [](bool) {}); });
    entries.add("StandInPanel.login", [](Robot&) { StandInPanel::askForName([](const std::string&) {}); });
}

}  // namespace tarnhold::gallery
