#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// The support desk's own page, over a part of the screen.
class UIMail_KelmoraHelp : public UIWindow<UIMail_KelmoraHelp> {
public:
    Ref<Node> _webViewRect;

    void Show() override;

    void onDisabled() override { destroy(_webViewObject); }

    FIELDS(UIMail_KelmoraHelp, _webViewRect)

private:
    Ref<Node> _webViewObject;
};

// The frame around it.
class UIServiceCenter : public UIWindow<UIServiceCenter> {
public:
    Ref<UIBlurredBackground> background;

    void Show() override;
    void OnBtnClose() { Hide(); }

    FIELDS(UIServiceCenter, background)
    BUTTONS(UIServiceCenter, OnBtnClose)

private:
    Routine showHelpSoon();
};

}  // namespace tarnhold
