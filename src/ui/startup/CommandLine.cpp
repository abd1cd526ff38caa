/*
 * Opens a text prompt on F1 in the lobby and runs the command whose name matches the input
 * exactly, including case; other input does nothing.
 */
#include "ui/startup/CommandLine.h"

#include "engine/device/Device.h"
#include "net/config/ServerConfig.h"
#include "ui/framework/widgets/ScreenKeyboardManager.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/modes/challenge/UIChallengeModeInfo.h"

namespace tarnhold {

void CommandLine::Showchmode() {
    UIMenu::instance()->OnBtnMenu(LobbyTab::adventure);
    UIChallengeModeInfo::instance()->Show();
}

void CommandLine::onFrame() {
    // ServerConfig::current can be null, so it is tested before skip_tutorial is read through it.
    if (!engine::keyPressed("F1") || !UIMain::isShown() || !ServerConfig::current ||
        !ServerConfig::current->skip_tutorial)
        return;
    ScreenKeyboardManager::Show(
        [](const std::string& command) {
            if (command == "Showchmode") Showchmode();
        },
        {});
}

}  // namespace tarnhold
