/*
 * Switches the badge for accumulated purchases on or off, writes its amount, and tells whether
 * such an event is running.
 */
#include "ui/events/panel/UIEventPackageReward.h"

#include "ui/events/EventKit.h"
#include "ui/events/panel/UIEventTooltipTouch.h"

namespace tarnhold {

bool UIEventPackageReward::IsEventTime_AccPaymentReward() {
    return events::runningSchedule<RefEventIAPACCSchedule>() != nullptr;
}

void UIEventPackageReward::SetActive(bool value) {
    rtEventRewardRoot->setActive(value);
    // Inactive nodes are searched too, so the tooltip is found even when the badge has just been
    // switched off.
    const auto tooltips = rtEventRewardRoot->below<UIEventTooltipTouch>(Inactive::count);
    if (!tooltips.empty()) tooltips.front()->SetText(UIEventTooltipTouch::purchase_points, -1);
}

void UIEventPackageReward::SetAmount(const std::string& txt) {
    txt_amount->text = "+" + txt;
}

}  // namespace tarnhold
