/*
 * Builds the boxes of the start-up and the ways out of them. Many buttons lead to startAgain,
 * which has MainControl go back to the start-up. The account box branches further: to a new
 * account after a confirmation, or to a sign-in that finds the account of a social id. The update
 * and maintenance boxes put themselves up again once their button has opened an address, so the
 * player comes back to a box. The callbacks hold copies of what they need, as they run after the
 * function that made them has returned.
 */
#include "app/startup/StartupBoxes.h"

#include "app/bridges/FacebookManager.h"
#include "app/root/MainControl.h"
#include "app/startup/UpdatePackage.h"
#include "assets/versions/ClientVersionManager.h"
#include "core/constants/NetConst.h"
#include "engine/device/Device.h"
#include "engine/storage/Store.h"
#include "net/api/HttpClient.h"
#include "net/config/AppConfig.h"
#include "ui/framework/Kit.h"
#include "ui/framework/base/ScreenTools.h"

namespace tarnhold::StartupBoxes {
namespace {

void startAgain() {
    MainControl::instance()->MoveToStartup();
}

// Only a client that is logged in can ask what a social account is linked to, so a new account is made for it. It stays
// if there is none. Until that is known the device keeps what it had, so that a failure leads back to the same choice.
void findLinkedAccount(const std::string& social_id) {
    const auto tellFailure = [] { showFailure(uiText("STARTUP_FAIL_LOGIN")); };
    HttpClient::LoginAnew([=](const MsgPackMessage& made) {
        if (made.failed()) return tellFailure();
        HttpClient::instance()->SetClientSession(made.get("user_id").get(0), made.get("session_id").get(0));
        HttpClient::BindAccount(social_id, [=](const MsgPackMessage& answer) {
            // This error is the answer looked for: the social id has an account, and the answer
            // carries its id and key. A plain success means there was none; the id is now bound to
            // the account just made, so that one is kept.
            const bool is_known = answer.error_code() == NetConst::ErrorCode::ALREADY_BINDED_ACCOUNT;
            if (answer.failed() && !is_known) return tellFailure();
            const MsgPackMessage& account = is_known ? answer : made;
            // The two answers name the id differently. If the account or its link can't be stored,
            // the player is told, and no new start-up begins on half of it.
            const bool is_kept = guarded("a linked account", [&] {
                HttpClient::keepAccount(account.get(is_known ? "facebook_bind" : "user_id").get(0),
                                        account.get("global_login_accesskey").get<std::string>(""));
                engine::store().setText(FacebookManager::link_key, social_id);
            });
            is_kept ? startAgain() : showFailure(uiText("STARTUP_FAIL_ACCOUNT_NOT_KEPT"));
        });
    });
}

void signIn() {
    FacebookManager::Instance()->Init([] {
        FacebookManager::Instance()->Login([](bool success) {
            // A failed sign-in returns to the account box, so the choice between the two ways
            // stays open.
            success ? findLinkedAccount(FacebookManager::Instance()->PlatformID) : showAccountLost();
        });
    });
}

void beginAnew() {
    // Runs only once the player has confirmed, since it drops the account that the device knows.
    // The other answer leads back to the choice.
    const auto forget = [] {
        HttpClient::forgetAccount();
        startAgain();
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("STARTUP_ACCOUNT_NEW"), uiText("STARTUP_ACCOUNT_NEW_DESC"),
                            forget, showAccountLost);
}

}  // namespace

void showFailure(const std::string& text) {
    UIPopupRoot::SpawnPopup(UIPopupRoot::ConnectionError, uiText("STARTUP_FAIL_TITLE"), text, startAgain);
}

void showAccountLost() {
    UIPopupRoot::SpawnPopup(
        UIPopupRoot::Custom, uiText("STARTUP_FAIL_TITLE"), uiText("STARTUP_ACCOUNT_LOST"), {}, startAgain,
        {.buttons = {{uiText("STARTUP_ACCOUNT_NEW"), beginAnew}, {uiText("STARTUP_ACCOUNT_SIGN_IN"), signIn}}});
}

void showUpdateNeeded(const std::string& market_url) {
    const auto update = [market_url] {
        if (UpdatePackage::mayComeFrom(AppConfig::direct_update_url)) {
            // Even after a success the same box returns, because this client still can't go on.
            const auto goOn = [market_url](bool success) {
                success ? showUpdateNeeded(market_url) : showFailure(uiText("STARTUP_FAIL_LOAD_CONFIG"));
            };
            // Runs on MainControl, as this callback returns at once while the download takes many
            // frames.
            start(MainControl::instance(), UpdatePackage::fetchAndInstall(AppConfig::direct_update_url, goOn));
            return;
        }
        engine::openAddress(market_url);
        showUpdateNeeded(market_url);
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::Custom, uiText("STARTUP_UPDATE_TITLE"), uiText("STARTUP_FAIL_NEED_UPDATE"), {},
                            startAgain, {.buttons = {{uiText("STARTUP_FAIL_NEED_UPDATE_BTN"), update}}});
}

void showMaintenance(const std::string& message, const std::string& address, DateTime end) {
    PopupExtras extras;
    if (!address.empty())
        extras.buttons.push_back({uiText("POPUP_MAINTENANCE_BUTTON_URL"), [=] {
                                      engine::openAddress(address);
                                      showMaintenance(message, address, end);
                                  }});
    extras.buttons.push_back({uiText("POPUP_COMMON_BUTTON_OK"), startAgain});
    std::string text = message.empty() ? uiText("ERROR_SERVER_MAINTENANCE_BREAK") : engine::literal(message);
    // Compared in UTC, like the end that CheckUpdate counts; only the text is turned into local
    // time.
    if (end > DateTime::utcNow())
        text += "\n" + uiText("STARTUP_MAINTENANCE_END", inLocalTime(end).ToString(uiText("DATE_TIME_FORMAT")));
    UIPopupRoot::SpawnPopup(UIPopupRoot::Custom, uiText("STARTUP_MAINTENANCE_TITLE"),
                            text + "\n\n" + ClientVersionManager::BuildVersionDetailString(), {}, startAgain, extras);
}

// Hands the popup back so that the waiting loop can hide it when downloads move again. Its button
// runs the caller's function and doesn't start the start-up again.
Ref<UIPopup> showNoConnection(std::function<void()> try_again) {
    return UIPopupRoot::SpawnPopup(UIPopupRoot::ConnectionError, uiText("ERROR_SERVER_TITLE"),
                                   uiText("INFO_INTERNET_CONNECTION_ERROR"), std::move(try_again));
}

}  // namespace tarnhold::StartupBoxes
