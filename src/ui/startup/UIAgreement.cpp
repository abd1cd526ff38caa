/*
 * Asks the player for consent and stores the answers. Ask keeps a callback and shows the window;
 * accepting writes the choices to the engine's store and to LocalPref, hides the window and runs
 * the callback. Quitting ends the loop and stores nothing.
 */
#include "ui/startup/UIAgreement.h"

#include "core/constants/Const.h"
#include "core/services/LocalPref.h"
#include "engine/loop/Loop.h"
#include "engine/storage/Store.h"
#include "ui/framework/Kit.h"
#include "ui/startup/UIAgreementOption.h"

namespace tarnhold {

void UIAgreement::InitSingleton() {
    UIWindow::InitSingleton();
    toggle_under_sixteen->changed.set({this, 0, [this](bool on) { onAgeChanged(on); }});
}

void UIAgreement::Ask(std::function<void()> accepted) {
    _accepted = std::move(accepted);
    Show();
}

void UIAgreement::onAgeChanged(bool is_under_sixteen) {
    // Switched off before it is locked, so that an earlier consent to targeting does not survive.
    // Clearing the age toggle unlocks this one but does not bring the old choice back.
    if (is_under_sixteen) toggle_targeting->set(false);
    toggle_targeting->interactable = !is_under_sixteen;
}

void UIAgreement::OnBtnTerms() {
    UIAgreementOption::instance()->Play(UIAgreementOption::terms_of_service);
}

void UIAgreement::OnBtnPrivacy() {
    UIAgreementOption::instance()->Play(UIAgreementOption::privacy_policy);
}

// The next login tells the server.
void UIAgreement::OnBtnAccept() {
    const bool under_sixteen = toggle_under_sixteen->isOn(), targeting = toggle_targeting->isOn();
    engine::store().setInt("keyagreement", 1);
    engine::store().setInt("IsUnder16", under_sixteen);
    engine::store().setInt("TargetAllow", targeting);
    LocalPref::setBool(Const::PrefID_GDPR_PrivacyPolicy_UnderSixteen, under_sixteen);
    LocalPref::setBool(Const::PrefID_GDPR_TargetingAD, targeting);
    Hide();
    // Emptied before the call, so the callback may use Ask again without losing its new callback.
    if (const auto accepted = std::exchange(_accepted, {})) accepted();
}

void UIAgreement::OnBtnQuit() {
    engine::Loop::current().quit();
}

}  // namespace tarnhold
