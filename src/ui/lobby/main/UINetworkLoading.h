#pragma once

#include <functional>
#include <string>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Tells that the client is waiting. It doesn't count: one Hide takes it away.
class UINetworkLoading : public UIWindow<UINetworkLoading> {};

// The same with words, which stay long enough to be read.
class UINetworkLoading2 : public UIWindow<UINetworkLoading2> {
public:
    Ref<Node> tr_bottom_root;
    Ref<Text> txt_center, txt_bottom;

    using UIWindow::Show;
    void Show(const std::string& center, const std::string& bottom, float end_delay,
              std::function<void()> end_callback);
    void Hide() override;
    void ResetHideDelay() { _hide_delay = 0; }

    FIELDS(UINetworkLoading2, tr_bottom_root, txt_center, txt_bottom)

private:
    Routine hideWhenRead();

    double _hide_delay = 0;  // game time
    std::function<void()> _end_callback;
};

}  // namespace tarnhold
