/*
 * Adds up the rubies of the days granted to a running membership and shows them in a window. Show
 * opens it at once, while Check_N_Show fills the texts first and leaves the opening to
 * showWhenFree, a routine that polls until no other lobby window is in the way.
 */
#include "ui/shop/vip/UIMembershipReward.h"

#include "refdata/shop/RefVIP.h"
#include "ui/events/attendance/UIEventReward2.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/lobby/mail/UILoginNotice.h"
#include "ui/shop/ShopKit.h"
#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

Shared<UserShopMemberShip> UIMembershipReward::runningMembership() {
    return findRow(shop::rows().dic_user_shop_member_ship, [](const auto& row) { return !row.isExpired(); });
}

// The membership must not be null, as it is dereferenced unchecked.
void UIMembershipReward::Show(const Shared<UserShopMemberShip>& membership) {
    if (showGranted(*membership)) Show();
}

void UIMembershipReward::Check_N_Show() {
    const auto membership = runningMembership();
    if (UITutorial_TEST::instance()->isRemainNickNameChange() || !membership) return;
    if (const auto item = RefShop::GetRefShopFromType(Product::Membership_Ruby))
        text_title->text = StringManager::GetPacakgeName(item->id);
    if (membership->days_get.empty()) return;
    showGranted(*membership);
    // The routine runs on the engine's root, not on this window, which is yet to be shown.
    start(engine::root(), showWhenFree());
}

bool UIMembershipReward::showGranted(const UserShopMemberShip& membership) {
    const auto days = rowsWhere<RefMemberShipSlot>([&](const auto& day) {
        return day.membership_id == membership.membership_id && std::ranges::count(membership.days_get, day.days) > 0;
    });
    std::int64_t rubies = 0;
    // With days_get {1, 2, 1}, 50 rubies for day 1 and 60 for day 2, the sum is 50 * 2 + 60 * 1 =
    // 160.
    for (const auto& day : days)  // a longer absence brings the same day of several periods
        rubies += day->reward_amount * std::ranges::count(membership.days_get, day->days);
    text_day_ruby->text = grouped(rubies);
    return !days.empty();
}

Routine UIMembershipReward::showWhenFree() {
    while (!UIMain::isShown() || UIMain::instance()->IsTimeLineProcessig()) co_await Seconds{0.1};
    // Half a second goes by before the other windows are checked, so one that opens just after the
    // timeline is still waited for.
    co_await Seconds{0.5};
    while (UISeasonEnd::isShown() || UISeasonEnd::instance()->is_product || UIRankUp::isShown() ||
           UILoginNotice::isShown() || UIEventReward2::isShown())
        co_await Seconds{0.1};
    Show();
}

}  // namespace tarnhold
