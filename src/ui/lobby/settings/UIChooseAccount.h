#pragma once

#include <functional>

#include "ui/framework/base/UISingleton.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

// Asks which of two accounts the player wants to go on with.
class UIChooseAccount : public UIWindow<UIChooseAccount> {
public:
    static constexpr int keep_other = 1, keep_current = 2;

    Ref<UIBlurredBackground> background;
    Ref<Button> btn_old, btn_current;
    Ref<Text> old_player_name, old_player_level, current_player_name, current_player_level;

    using UIWindow::Show;
    // The callback comes once it has closed, unless nothing was chosen.
    Routine Show(UserGameData other, UserGameData current, std::function<void(int choice)> callback);

    void onBtnOld() { ask(btn_old, "CHOOSE_ACCOUNT_CONFIRM_OLD", keep_other); }
    void onBtnCurrent() { ask(btn_current, "CHOOSE_ACCOUNT_CONFIRM_CURRENT", keep_current); }
    void OnBtnClose() { Hide(); }

    FIELDS(UIChooseAccount, background, btn_old, btn_current, old_player_name, old_player_level, current_player_name,
           current_player_level)
    BUTTONS(UIChooseAccount, onBtnOld, onBtnCurrent, OnBtnClose)

private:
    void ask(Ref<Button> button, std::string_view question, int choice);

    int choose_result = 0;  // none yet
};

}  // namespace tarnhold
