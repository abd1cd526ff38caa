#pragma once

#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;

// Where the player chooses their name.
class UIRename : public UIWindow<UIRename> {
public:
    static constexpr int phase_tutorial = 0, phase_free = 1, phase_common = 2, phase_count = 3;

    Ref<UIBlurredBackground> background;
    Ref<InputField> input_field;
    Ref<CanvasGroup> canvas_group;
    Ref<Button> btn_change, btn_change_with_cash, btn_cancle;
    Ref<Text> txt_change_cost;
    std::array<Ref<Node>, phase_count> phase_contents;

    void InitSingleton() override;
    using UIWindow::Show;
    void Show(const std::string& init_name, bool bTutorial, std::function<void()> on_hidden);
    int CurShowPhase() const { return _showPhase; }

    void OnChangeNormal();
    void OnCancel() { close(); }
    void OnValueChange(const std::string& text) {}

    // The rules of a name, also for the profile's page.
    static int renameCost();
    static int longestName();
    // A message says why a name can't be taken.
    static bool Check_n_Inform(const std::string& new_name);

    // Offers the beginner's package behind the attendance board, and the starter package after it.
    void CheckNShowBeginnerPackage();

    FIELDS(UIRename, background, input_field, canvas_group, btn_change, btn_change_with_cash, btn_cancle,
           txt_change_cost, phase_contents)
    BUTTONS(UIRename, OnChangeNormal, OnCancel)
    CALLS(UIRename, CheckNShowBeginnerPackage)

private:
    void setPhase(int phase);
    void keepName();
    void onRenamed();
    void onRefused();
    void close();

    std::function<void()> hide_callback;
    int _showPhase = phase_tutorial;
};

}  // namespace tarnhold
