/*
 * Declares the settings screen, which joins the switches and sliders of the device with the
 * linking, leaving and deleting of an account. Button handlers are thin: they pass their value to
 * a private setter that changes both the widget and the stored preference. The account methods
 * form a chain that begins with a login and may end in another account and a restart from the
 * startup.
 */
#pragma once

#include <array>
#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;

// The settings of the device, and what the player can do with their account.
class UIOption2 : public UIWindow<UIOption2> {
public:
    using Switch = std::array<Ref<Button>, 2>;  // shown while it is on, and while it is off

    Ref<UIBlurredBackground> background;
    Ref<ScrollView> scrollRect;
    Ref<Slider> slider_bgm, slider_sfx;
    // The two buttons of a switch stand for its two states, and the setters show one and hide the
    // other.
    Switch btn_matchVibrate, btn_pushAlam, btn_battery;
    // Shown and hidden together by ShowOptimazations.
    std::vector<Ref<Node>> optimazations;
    Ref<Text> txt_gameVersion;
    // root_debug follows the right to withdraw. Setup hides root_tutorialskip, and UpdateAccount
    // hides the two nodes for connecting.
    Ref<Node> root_debug, root_vibrate, root_tutorialskip, root_SeleectLanguage, trConnectPopup, trConnectNoti,
        btn_connected;
    // RefreshBtn decides on connect and logout. The coupon, facebook and service center buttons
    // are hidden on a review server.
    Ref<Button> btn_connect, btn_logout, btn_withdraw, btn_coupon, btn_facebook, btn_service_center;
    Ref<Text> txt_btnConnect;

    void InitUserData() override;

    void Show() override;
    // Call it before the window opens: while it is closed, OnValueChanged ignores the sliders.
    void Setup();
    void Hide() override;
    void OnBtnClose();
    void ShowOptimazations(bool shown);

    // ---- the device; a switch gets its new state, 1 or 0
    void OnValueChanged();
    void OnBtnBGMPlus() { nudge(slider_bgm, 1); }
    void OnBtnBGMMinus() { nudge(slider_bgm, -1); }
    void OnBtnSfxPlus() { nudge(slider_sfx, 1); }
    void OnBtnSfxMinus() { nudge(slider_sfx, -1); }
    void OnBtnPushAlram(int on) { SetPushAlam(on != 0); }
    void OnBtnBatterySaver(int on) { SetBatterySaver(on != 0); }
    void OnBtnMatchStartVibrate(int on) { SetMatchStartVibrate(on != 0); }
    void OnBtnSelectLanguage();
    void OnSelectLanguage(int language);

    // ---- the account
    void RefreshBtn();
    void CheckEnableDeviceSocialBindable() { RefreshBtn(); }
    void OnBtnConnectFacebook();
    // Each setup hides the popup, so the first tap after opening shows it.
    void OnBtnShowConnectPopup() { trConnectPopup->setActive(!trConnectPopup->active()); }
    void OnBtnLogout();
    void OnBtnWithdraw();

    // ---- links
    void OnBtnCoupon();
    void OnBtnFacebook();
    void OnBtnServiceCenter();
    void OnBtnTermsService();
    void OnBtnPrivacyPolicy();

    FIELDS(UIOption2, background, scrollRect, slider_bgm, slider_sfx, btn_matchVibrate, btn_pushAlam, btn_battery,
           optimazations, txt_gameVersion, root_debug, root_vibrate, root_tutorialskip, root_SeleectLanguage,
           trConnectPopup, trConnectNoti, btn_connected, btn_connect, btn_logout, btn_withdraw, btn_coupon,
           btn_facebook, btn_service_center, txt_btnConnect)
    BUTTONS(UIOption2, OnBtnClose, OnValueChanged, OnBtnBGMPlus, OnBtnBGMMinus, OnBtnSfxPlus, OnBtnSfxMinus,
            OnBtnPushAlram, OnBtnBatterySaver, OnBtnMatchStartVibrate, OnBtnSelectLanguage, OnBtnConnectFacebook,
            OnBtnShowConnectPopup, OnBtnLogout, OnBtnWithdraw, OnBtnCoupon, OnBtnFacebook, OnBtnServiceCenter,
            OnBtnTermsService, OnBtnPrivacyPolicy)

private:
    void nudge(Ref<Slider> slider, int steps);
    void UpdateSetting();
    void SetPushAlam(bool on);
    void SetBatterySaver(bool on);
    void SetMatchStartVibrate(bool on);

    void UpdateAccount();
    // `chosen` is the account that the player has agreed to change to, should the login belong to it.
    void linkTo(const std::string& social_id, int chosen = 0);
    // Takes the other account's name, level and id from the refused answer and asks which one to
    // keep.
    void offerOtherAccount(const std::string& social_id, const MsgPackMessage& answer);
    // Needs the answer that names the owner, since the id and the access key of the new account
    // come from it.
    void changeTo(const std::string& social_id, const MsgPackMessage& account);
    void leaveForStartup();
};

}  // namespace tarnhold
