#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Redeems a code. What it brings comes by mail.
class UIInputCoupon : public UIWindow<UIInputCoupon> {
public:
    Ref<UIBlurredBackground> background;
    Ref<InputField> input_field;
    Ref<CanvasGroup> canvas_group;  // takes no taps while the server is asked

    void InitUserData() override;
    void Show() override;

    void OnOK();
    void OnCancel() { Hide(); }
    void OnBtnClose() { OnCancel(); }
    void QueryMailCallback(bool ok);

    FIELDS(UIInputCoupon, background, input_field, canvas_group)
    BUTTONS(UIInputCoupon, OnOK, OnBtnClose)
};

}  // namespace tarnhold
