#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// A button over another screen that shares a picture of it.
class UIShared : public UIWindow<UIShared> {
public:
    Ref<Button> btn_share;

    using UIWindow::Show;
    // All types look alike. It goes when its target does.
    void Show(int show_type, Ref<Component> target);
    void OnBtnShare();

    void onFrame() override;

    FIELDS(UIShared, btn_share)
    BUTTONS(UIShared, OnBtnShare)

private:
    Routine share();

    Ref<Component> _target;
};

}  // namespace tarnhold
