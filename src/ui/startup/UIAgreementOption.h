/*
 * Declares one window that serves both legal texts, with the same title, body and scroll view
 * refilled according to the kind passed to Play.
 */
#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// One of the legal texts.
class UIAgreementOption : public UIWindow<UIAgreementOption> {
public:
    static constexpr int terms_of_service = 0, privacy_policy = 1;

    Ref<Text> txt_title, txt_content;
    Ref<ScrollView> scroll;

    void Play(int kind);
    void OnBtnClose() { Hide(); }

    FIELDS(UIAgreementOption, txt_title, txt_content, scroll)
    BUTTONS(UIAgreementOption, OnBtnClose)
};

}  // namespace tarnhold
