#include "app/startup/StartupBoxes.h"

#include "app/root/MainControl.h"
#include "app/startup/UpdatePackage.h"
#include "assets/versions/ClientVersionManager.h"
#include "engine/device/Device.h"
#include "net/config/AppConfig.h"
#include "ui/framework/Kit.h"

namespace tarnhold::StartupBoxes {
namespace {

void startAgain() {
    MainControl::instance()->MoveToStartup();
}

}  // namespace

void showFailure(const std::string& text) {
    UIPopupRoot::SpawnPopup(UIPopupRoot::ConnectionError, uiText("STARTUP_FAIL_TITLE"), text, startAgain);
}

void showUpdateNeeded(const std::string& market_url) {
    const auto update = [market_url] {
        if (UpdatePackage::mayComeFrom(AppConfig::direct_update_url)) {
            const auto goOn = [market_url](bool success) {
                success ? showUpdateNeeded(market_url) : showFailure(uiText("STARTUP_FAIL_LOAD_CONFIG"));
            };
            start(MainControl::instance(), UpdatePackage::fetchAndInstall(AppConfig::direct_update_url, goOn));
            return;
        }
        engine::openAddress(market_url);
        showUpdateNeeded(market_url);
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::Custom, uiText("STARTUP_FAIL_TITLE"), uiText("STARTUP_FAIL_NEED_UPDATE"), {},
                            startAgain, {.buttons = {{uiText("STARTUP_FAIL_NEED_UPDATE_BTN"), update}}});
}

void showMaintenance(const std::string& message, const std::string& address) {
    PopupExtras extras;
    if (!address.empty())
        extras.buttons.push_back({uiText("POPUP_MAINTENANCE_BUTTON_URL"), [=] {
                                      engine::openAddress(address);
                                      showMaintenance(message, address);
                                  }});
    extras.buttons.push_back({uiText("POPUP_COMMON_BUTTON_OK"), startAgain});
    const std::string text = message.empty() ? uiText("ERROR_SERVER_MAINTENANCE_BREAK") : engine::literal(message);
    UIPopupRoot::SpawnPopup(UIPopupRoot::Custom, uiText("STARTUP_FAIL_TITLE"),
                            text + "\n\n" + ClientVersionManager::BuildVersionDetailString(), {}, startAgain, extras);
}

}  // namespace tarnhold::StartupBoxes
