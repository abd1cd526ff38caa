/*
 * Runs the settings screen: Setup copies the stored preferences into the widgets before the window
 * opens, and later changes are written back as they are made. Linking a login can succeed, fail,
 * or find that the login belongs to another account; then linkTo leads to offerOtherAccount, back
 * to linkTo and on to changeTo. Changing, leaving and deleting an account all end in
 * leaveForStartup. What the screen shows of the link comes from a key in the local store, which
 * RefreshBtn reads.
 */
#include "ui/lobby/settings/UIOption2.h"

#include "app/bridges/FacebookManager.h"
#include "app/root/MainControl.h"
#include "assets/versions/ClientVersionManager.h"
#include "core/constants/Const.h"
#include "core/constants/NetConst.h"
#include "core/services/LocalPref.h"
#include "engine/device/Device.h"
#include "engine/network/Http.h"
#include "engine/storage/Store.h"
#include "net/config/ServerConfig.h"
#include "refdata/store/RefConfig.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIMain.h"
#include "ui/lobby/main/UIMenu.h"
#include "ui/lobby/main/UIMenuPage.h"
#include "ui/lobby/settings/UIChooseAccount.h"
#include "ui/lobby/settings/UIInputCoupon.h"
#include "ui/lobby/settings/UISelectLanguage.h"
#include "ui/shared/Answers.h"
#include "ui/startup/UIAgreementOption.h"
#include "ui/tutorial/director/UITutorial_TEST.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {
namespace {

// Works on the parents of the two buttons, so what surrounds a button goes with it. Exactly one
// half is shown.
void showSwitch(const UIOption2::Switch& halves, bool on) {
    setShown(halves[0]->node()->parent(), on);
    setShown(halves[1]->node()->parent(), !on);
}

// Builds a web address whose mailtourl parameter holds a whole mail link. The subject reads
// [AOS][version][user id][model][system], and the body gives the player's name, the model and the
// notice. The ampersand before body is written as %26, since a plain one would end the mailtourl
// parameter and make body a parameter of the outer address.
std::string supportLink() {
    using engine::escape;
    const engine::Device& device = engine::device();
    return uiText("OPTION_HYPERLINK_02") +
           "?mailtourl=mailto:" + escape(RefClientConfig::GetString("support_mail_address")) +
           formatText(
               "?subject=%5B{0}%5D%5B{1}%5D%5B{2}%5D%5B{3}%5D%5B{4}%5D%26body=1%29%5B{6}%5D%3Cbr%3E2%29%5B{3}%5D%3Cbr%"
               "3E{5}%3Cbr%3E",
               "AOS", escape(ClientVersionManager::BuildVersionDetailString()), userData().game_data()->user_id,
               escape(device.model), escape(device.system), escape("Do not delete or edit above title."),
               escape(userData().game_data()->name));
}

}  // namespace

void UIOption2::InitUserData() {
    // Without a server configuration nobody can withdraw, and the debug root is hidden along with
    // the button.
    const bool can_withdraw = ServerConfig::current && ServerConfig::current->can_withdraw;
    setShown(root_debug, can_withdraw);
    setShown(btn_withdraw, can_withdraw);
    setShown(root_SeleectLanguage, false);
    setShown(btn_facebook, !userData().IsReviewServer());
    setShown(btn_service_center, !userData().IsReviewServer());
    RefreshBtn();
}

void UIOption2::Show() {
    // A call while the window is still closing goes on and opens it again.
    if (isOpen() && !isClosing()) return;
    Setup();
    UIWindow::Show();
    scrollRect->setVerticalPosition(1);
}

void UIOption2::Setup() {
    background->SnapScreen();
    setShown(background, true);
    txt_gameVersion->text = uiText("OPTION_VERSION", engine::device().app_version);
    // Set silently, as these are the volumes already in use and nothing has to be saved.
    slider_bgm->setSilently(SoundControl::bgm_volume());
    slider_sfx->setSilently(SoundControl::sfx_volume());
    // The setters also write the preference they were given, so a first opening stores the
    // defaults: alarm on, battery saver off, vibration on.
    SetPushAlam(LocalPref::getInt(Const::PrefID_Alarm, 1) == 1);
    SetBatterySaver(LocalPref::getInt(Const::PrefID_BatteryOption, 2) == 0);
    SetMatchStartVibrate(LocalPref::getInt(Const::PrefID_Match_Vibrate, 1) == 1);
    // A device without a vibrate function does not get the switch.
    setShown(root_vibrate, engine::device().vibrate != nullptr);
    setShown(root_tutorialskip, false);
    UpdateAccount();
    RefreshBtn();
    setShown(btn_coupon, !userData().IsReviewServer());
}

void UIOption2::Hide() {
    TurnOnManager::Show_UI();
    UIWindow::Hide();
}

// Besides saving, this clears both stored mute flags, so the volumes alone decide what is kept
// from here.
void UIOption2::OnBtnClose() {
    UpdateSetting();
    LocalPref::setInt(Const::PrefID_Sound_BgmMute, 0);
    LocalPref::setInt(Const::PrefID_Sound_EffectMute, 0);
    Hide();
}

void UIOption2::ShowOptimazations(bool shown) {
    showAll(optimazations, shown);
}

// ---- the device

void UIOption2::OnValueChanged() {
    // Slider events that come while the screen is closed must not overwrite the stored values.
    if (isOpen()) UpdateSetting();
}

void UIOption2::nudge(Ref<Slider> slider, int steps) {
    // One step is a tenth: from 0.5, plus gives 0.6 and minus 0.4. The slider is set silently, so
    // the saving is done by the call below, which reads the value back from it.
    slider->setSilently(slider->get() + 0.1f * steps);
    UpdateSetting();
}

void UIOption2::UpdateSetting() {
    SoundControl::SetMaxBGMVolume(slider_bgm->get());
    SoundControl::SetMaxSfxVolume(slider_sfx->get());
    LocalPref::setFloat(Const::PrefID_Sound_BgmVolume, slider_bgm->get());
    LocalPref::setFloat(Const::PrefID_Sound_EffectVolume, slider_sfx->get());
    LocalPref::setInt(Const::PrefID_Language, StringManager::cur_language_type());
}

void UIOption2::SetPushAlam(bool on) {
    showSwitch(btn_pushAlam, on);
    LocalPref::setInt(Const::PrefID_Alarm, on);
}

void UIOption2::SetBatterySaver(bool on) {
    showSwitch(btn_battery, on);
    // Stored as 0 for on and 2 for off. Setup takes any value but 0 as off, so a stored 1 becomes
    // 2 at the next opening.
    LocalPref::setInt(Const::PrefID_BatteryOption, on ? 0 : 2);
    MainControl::setupTargetFrameRate();
}

// Kept at once: a tap on a tab closes the screen without its button.
void UIOption2::SetMatchStartVibrate(bool on) {
    showSwitch(btn_matchVibrate, on);
    LocalPref::setInt(Const::PrefID_Match_Vibrate, on);
}

void UIOption2::OnBtnSelectLanguage() {
    UISelectLanguage::instance()->Show();
}

void UIOption2::OnSelectLanguage(int language) {
    // Comes first, because the locale id sent to the server and the texts that the screens write
    // again are read after it.
    StringManager::set_cur_language_type(language);
    LocalPref::setInt(Const::PrefID_Language, language);
    ++DText::RefString_Revision;
    // The answer is ignored: the language stays changed here even if the server never hears of it.
    HttpClient::LCIDChanged(StringManager::cur_lcid(), [](const MsgPackMessage&) {});

    // Keys follow the language by themselves. What else the screens have written is written anew.
    UISingletonFactory::forEach([](UISingletonBase& screen) { screen.onRefDataReloaded(); });
    TurnOnManager::StackClear();
    UIMenuPage::instance()->MoveToPage(UIMenu::instance()->CurrentSelectedMenu(), false);
    Show();
}

// ---- the account

void UIOption2::UpdateAccount() {
    setShown(trConnectPopup, false);
    setShown(trConnectNoti, false);
    txt_btnConnect->setKey("UI_OPTION_LINKDEVICE");
}

// Until the player has a name, all three are hidden. After that an unlinked account gets the
// connect button, and a linked one gets the connected mark and the logout. Call it again after the
// link key changes, as nothing here watches the store.
void UIOption2::RefreshBtn() {
    const bool has_name = !UITutorial_TEST::instance()->isRemainNickNameChange();
    const bool is_linked = !engine::store().getText(FacebookManager::link_key).empty();
    setShown(btn_connect, has_name && !is_linked);
    setShown(btn_connected, has_name && is_linked);
    setShown(btn_logout, has_name && is_linked);
}

void UIOption2::OnBtnConnectFacebook() {
    FacebookManager::Instance()->Login(whileAlive(this, [this](bool success) {
        if (success) linkTo(FacebookManager::Instance()->PlatformID);
    }));
}

// Say account 50 is played and the login belongs to 70. The first call has chosen 0, is refused
// with owner 70 and offers that account. If the player takes it, the second call has chosen 70, is
// refused with the same owner, and so changes to it. Had 70 been deleted in between, the second
// call would succeed, link the login to 50 and tell the player that the other account is gone.
void UIOption2::linkTo(const std::string& social_id, int chosen) {
    const auto showLinked = [this, social_id, chosen] {
        // Stored before RefreshBtn, which reads this key to pick the buttons.
        engine::store().setText(FacebookManager::link_key, social_id);
        RefreshBtn();
        if (chosen != 0) UIPopupRoot::SpawnOk(uiText("CHOOSE_ACCOUNT_GONE"));
    };
    const auto refused = [this, social_id, chosen](const MsgPackMessage& answer) {
        // Just this error carries the owner's data; the rest are reported as plain failures.
        if (answer.error_code() != NetConst::ErrorCode::ALREADY_BINDED_ACCOUNT) return tellFailure(answer);
        if (answer.get("facebook_bind").get(0) == chosen) return changeTo(social_id, answer);
        // The question is dropped if this screen is no longer active when the answer comes.
        if (active()) offerOtherAccount(social_id, answer);
    };
    HttpClient::BindAccount(social_id, underLock(this, {.refused = refused, .then = showLinked}));
}

void UIOption2::offerOtherAccount(const std::string& social_id, const MsgPackMessage& answer) {
    UserGameData other;
    other.name = answer.get("nickname").get<std::string>("");
    other.castle_level = answer.get("castlelevel").get(0);
    other.user_id = answer.get("facebook_bind").get(0);
    // Asked again, since another device may have deleted it meanwhile, and there is no way back to this one.
    const auto onChosen = [this, social_id, other_id = other.user_id](int choice) {
        if (choice == UIChooseAccount::keep_other) linkTo(social_id, other_id);
    };
    FacebookManager::Instance()->AskAnew();  // who stays may have another login
    start(this, UIChooseAccount::instance()->Show(other, *userData().game_data(), onChosen));
}

void UIOption2::changeTo(const std::string& social_id, const MsgPackMessage& account) {
    // Done before the link key and the client are touched. If the new account cannot be kept, the
    // player is told and stays in the present one.
    const bool is_kept = guarded("the other account", [&] {
        HttpClient::keepAccount(account.get("facebook_bind").get(0),
                                account.get("global_login_accesskey").get<std::string>(""));
    });
    if (!is_kept) return void(UIPopupRoot::SpawnOk(uiText("STARTUP_FAIL_ACCOUNT_NOT_KEPT")));
    engine::store().setText(FacebookManager::link_key, social_id);
    UIMain::instance()->ResetClient_Account(false);
    leaveForStartup();
}

void UIOption2::OnBtnLogout() {
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, uiText("LOGOUT_POPUP_TITLE"), uiText("OPTION_LOGOUT_DEV_DESC"), [this] {
        HttpClient::forgetAccount();
        // Empties the whole store, and with it the link key, so the next account starts out as
        // unlinked.
        engine::store().removeAll();
        UIMain::instance()->ResetClient_Account(true);
        leaveForStartup();
    });
}

void UIOption2::OnBtnWithdraw() {
    const std::string title = uiText("OPTION_DELETE_ACCOUNT");
    // Told when the server refuses the deletion; the account and the session stay as they are.
    const auto onKept = [title] {
        UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, title, uiText("OPTION_WITHDRAW_DEV_DESC3"));
    };
    const auto onDeleted = [this, title] {
        // The account is forgotten before the message appears, so closing the app instead of
        // answering cannot bring the deleted account back. Leaving for the startup waits for the
        // player's tap.
        HttpClient::forgetAccount();
        UIMain::instance()->ResetClient_Account(true);
        HttpClient::instance()->SetClientSession(0, 0);
        UIPopupRoot::SpawnPopup(UIPopupRoot::Ok, title, uiText("OPTION_WITHDRAW_DEV_DESC2"),
                                [this] { leaveForStartup(); });
    };
    UIPopupRoot::SpawnPopup(UIPopupRoot::YesNo, title, uiText("OPTION_WITHDRAW_DEV_DESC1"), [=, this] {
        HttpClient::Withdraw(underLock(this, {.refused = onKept, .then = onDeleted}));
    });
}

void UIOption2::leaveForStartup() {
    Hide();
    MainControl::instance()->MoveToStartup();
}

// ---- links

void UIOption2::OnBtnCoupon() {
    UIInputCoupon::instance()->Show();
}

void UIOption2::OnBtnFacebook() {
    engine::openAddress(uiText("OPTION_HYPERLINK_01"));
}

void UIOption2::OnBtnServiceCenter() {
    engine::openAddress(supportLink());
}

void UIOption2::OnBtnTermsService() {
    UIAgreementOption::instance()->Play(0);
}

void UIOption2::OnBtnPrivacyPolicy() {
    UIAgreementOption::instance()->Play(1);
}

}  // namespace tarnhold
