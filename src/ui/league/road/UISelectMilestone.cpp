/*
 * Runs the choice among a milestone's rewards. Show hands each item its list index and a way to
 * call back; a tapped item reports that index, the window marks it alone, and confirming passes it
 * to the caller.
 */
#include "ui/league/road/UISelectMilestone.h"

#include "ui/league/LeagueKit.h"
#include "userdata/progress/MilestoneManager_Client.h"

namespace tarnhold {

void UISelectMilestone_Item::Setup(int index, const MilestoneReward& milestoneReward,
                                   std::function<void(int)> callback_select) {
    _reward_selection = index;
    _callback_select = std::move(callback_select);
    OnDeselected();
    show(milestoneReward);
}

void UISelectMilestone_Item::OnSelected() {
    showAll(std::array{eff_outline, obj_selected}, true);
}

void UISelectMilestone_Item::OnDeselected() {
    showAll(std::array{eff_outline, obj_selected}, false);
}

void UISelectMilestone::Show(const Shared<MilestoneRewardInfo>& rewardInfo, std::function<void(int index)> callback) {
    _reward_selection = -1;
    _callback = std::move(callback);
    if (rewardInfo->rewardCount < 2) return;
    // Hides all first, so items beyond this list don't keep an earlier reward in view. A list
    // longer than the three items makes at() throw.
    showAll(items, false);
    for (int at = 0; at < std::ssize(rewardInfo->milestoneRewardList); ++at)
        items.at(at)->Setup(at, rewardInfo->milestoneRewardList[at], [this](int index) { OnBtnSelect(index); });
    setInteractable(btn_confirm, false);
    Show();
}

void UISelectMilestone::OnBtnSelect(int index) {
    _reward_selection = index;
    for (const auto& item : items) item->OnDeselected();
    items.at(index)->OnSelected();
    setInteractable(btn_confirm, true);
}

void UISelectMilestone::OnBtnConfirm() {
    // The button is enabled only after a pick, so the index is no longer -1 here.
    _callback(_reward_selection);
    Hide();
}

}  // namespace tarnhold
