/*
 * Announces due login rewards with banners, one after the other. CheckComplete works out whether
 * banners are wanted, and CheckCompleteShow hands the collected rewards to a routine that shows
 * them. Both flags are raised before the routine starts; until they are lowered, no second routine
 * starts and CheckComplete leaves the state alone.
 */
#include "ui/events/attendance/UIEventReward.h"

#include "ui/battle/search/UISearchOpponent.h"
#include "ui/collection/pack_info/UICardPackInfo.h"
#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventReward_Item.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/lobby/main/UIMain.h"
#include "userdata/UserDataHost.h"

namespace tarnhold {

namespace {

void forgetOldPackTooltip() {
    if (const auto tooltip = UICardPackInfo::instance())
        UITouchManager::RemoveObject(UITouchManager::down, tooltip->node());
}

}  // namespace

void UIEventReward::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(item_source, false);
    setShown(tr_vertical_root, false);
    ++DText::RefString_Revision;
}

void UIEventReward::InitUserData() {
    _is_product = true;
    CheckComplete();
}

Ref<UIEventReward_Item> UIEventReward::prepareItem(int index, int parent_index) {
    // Adds at most one row per call, so rows must be asked for in order; after a skipped one at()
    // throws.
    if (parent_index >= std::ssize(_list_tr_vertical))
        _list_tr_vertical.push_back(
            SceneObjectCache::Make(tr_vertical_root->get<HorizontalGroup>(), item_root)->node());
    return _list_item.take(index, item_source, _list_tr_vertical.at(parent_index));
}

void UIEventReward::OnBtnClose() {
    forgetOldPackTooltip();
    Hide();
}

void UIEventReward::HideNLockAni() {
    forgetOldPackTooltip();
    UIWindow::HideNLockAni();
}

void UIEventReward::CheckComplete() {
    if (_not_check) return;
    _is_product = _show_noti_count < 1;
    InitLocalPushReward();
}

void UIEventReward::CheckCompleteShow() {
    if (_show_noti_count < 1 || _is_product) return;
    _is_product = _not_check = true;
    // exchange leaves an empty map behind, so these rewards are not announced twice.
    start(UIMain::instance(), ShowReward_(std::exchange(_dic_att_product, {})));
}

Routine UIEventReward::ShowReward_(DueRewards product_slot) {
    for (const auto& [product_type, reward] : product_slot) {
        if (UISearchOpponent::isShown()) {
            _is_product = _not_check = false;
            co_await NextFrame{};
        }
        // Looks again every half second, so that no banner starts during a ceremony or a change of
        // season.
        while (userDataHost().isCeremonyShown() || userData().IsChangeSeason || userData().IsChangeSeasonChellenge)
            co_await Seconds{0.5};
        --_show_noti_count;
        UIPopupRoot::SpawnNotiBanner(reward, product_type, 1.0f);
        co_await Seconds{2};
    }
    // The count drops once per reward: a count of 1 with two rewards would end at -1.
    _show_noti_count = std::max(0, _show_noti_count);
    _is_product = _not_check = false;
}

void UIEventReward::InitLocalPushReward() {
    _list_push_sequence_reward.clear();
    _list_push_comback_reward.clear();
    _push_newbie_reward = nullptr;
}

double UIEventReward::PushUseTurnOffLocalSecond(int days) const {
    // A day has 86400 seconds, so 3 days add 259200 to push_comeback_time.
    return UIEventReward2::secondsUntilPush(push_comeback_time + TimeSpan::fromSeconds(days * 86400.0));
}

}  // namespace tarnhold
