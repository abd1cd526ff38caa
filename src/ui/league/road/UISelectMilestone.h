/*
 * Declares the window for choosing a milestone reward and the items it shows. An item holds just
 * its index and a callback; the window keeps the current choice and decides which item is marked.
 */
#pragma once

#include <array>
#include <functional>

#include "ui/framework/base/UISingleton.h"
#include "ui/league/road/MilestoneRewardItem.h"

namespace tarnhold {

struct MilestoneReward;
struct MilestoneRewardInfo;

class UISelectMilestone_Item : public MilestoneRewardView {
public:
    Ref<Node> eff_outline, obj_selected;

    void Setup(int index, const MilestoneReward& milestoneReward, std::function<void(int)> callback_select);
    // Marks nothing itself; the window's OnBtnSelect clears all marks before setting this one.
    void OnBtnSelect() { _callback_select(_reward_selection); }
    void OnSelected();
    void OnDeselected();

    FIELDS(UISelectMilestone_Item, eff_outline, obj_selected)
    BUTTONS(UISelectMilestone_Item, OnBtnSelect)

private:
    std::function<void(int)> _callback_select;
    int _reward_selection = -1;
};

// Lets the player choose one of a milestone's rewards.
class UISelectMilestone : public UIWindow<UISelectMilestone> {
public:
    // An item's place here equals its reward's place in milestoneRewardList.
    std::array<Ref<UISelectMilestone_Item>, 3> items;
    Ref<Button> btn_confirm;
    Ref<Text> txt_confirm;

    using UIWindow::Show;
    // Only for two or more.
    void Show(const Shared<MilestoneRewardInfo>& rewardInfo, std::function<void(int index)> callback);
    void OnBtnSelect(int index);
    void OnBtnConfirm();
    void OnBtnClose() { Hide(); }

    FIELDS(UISelectMilestone, items, btn_confirm, txt_confirm)
    BUTTONS(UISelectMilestone, OnBtnConfirm, OnBtnClose)

private:
    std::function<void(int)> _callback;
    // -1 until an item is picked; Show with a reward resets it.
    int _reward_selection = -1;
};

}  // namespace tarnhold
