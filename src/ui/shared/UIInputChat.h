#pragma once

#include <functional>
#include <string>

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// Asks for a line that the guild will read.
class UIInputChat : public UIWindow<UIInputChat> {
public:
    using Written = std::function<void(const std::string& text)>;

    Ref<InputField> input_field;

    using UIWindow::Show;
    void Show(Written written);
    void OnBtnConfirm();
    void OnBtnClose() { Hide(); }

    FIELDS(UIInputChat, input_field)
    BUTTONS(UIInputChat, OnBtnConfirm, OnBtnClose)

private:
    Written _written;
};

}  // namespace tarnhold
