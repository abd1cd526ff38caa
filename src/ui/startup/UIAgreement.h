/*
 * Declares the consent window, whose state is two toggles and one pending callback.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// What a player agrees to before their first game.
class UIAgreement : public UIWindow<UIAgreement> {
public:
    Ref<Toggle> toggle_under_sixteen, toggle_targeting;

    void InitSingleton() override;
    void Ask(std::function<void()> accepted);

    void OnBtnTerms();
    void OnBtnPrivacy();
    void OnBtnAccept();
    void OnBtnQuit();

    FIELDS(UIAgreement, toggle_under_sixteen, toggle_targeting)
    BUTTONS(UIAgreement, OnBtnTerms, OnBtnPrivacy, OnBtnAccept, OnBtnQuit)

private:
    // Keeps targeting off and locked while the age toggle is on.
    void onAgeChanged(bool is_under_sixteen);

    // Set by Ask and emptied on acceptance, so it runs at most once.
    std::function<void()> _accepted;
};

}  // namespace tarnhold
