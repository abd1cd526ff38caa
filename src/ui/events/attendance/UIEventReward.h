/*
 * Holds the state for announcing login rewards and for timing local pushes. Due rewards lie in a
 * map until CheckCompleteShow moves them out to the routine, and the flags and a count decide
 * whether that may happen. The push rewards are handed out by reference, so a caller that keeps
 * one sees it emptied by InitLocalPushReward.
 */
#pragma once

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIEventReward_Item;
struct RefAttendanceRewards;

// The popup of login rewards that the boards have superseded: it announces each due reward with a banner.
class UIEventReward : public UIWindow<UIEventReward> {
public:
    using DueRewards = OrderedMap<int, Row<RefAttendanceRewards>>;  // by the banner's product type

    Ref<Node> item_root, tr_vertical_root;
    Ref<UIEventReward_Item> item_source;
    DateTime push_comeback_time;

    void InitSingleton() override;
    void InitUserData() override;
    void HideNLockAni() override;
    void Setup(int show_type) {}
    Ref<UIEventReward_Item> prepareItem(int index, int parent_index);
    void OnBtnClose();

    void CheckComplete();
    void CheckCompleteShow();
    int show_noti_count() const { return _show_noti_count; }

    void InitLocalPushReward();
    double PushUseTurnOffLocalSecond(int days) const;
    const Row<RefAttendanceRewards>& push_newbie_reward() const { return _push_newbie_reward; }
    const Rows<RefAttendanceRewards>& list_push_sequence_reward() const { return _list_push_sequence_reward; }
    const Rows<RefAttendanceRewards>& list_push_comback_reward() const { return _list_push_comback_reward; }

    FIELDS(UIEventReward, item_root, tr_vertical_root, item_source)
    BUTTONS(UIEventReward, OnBtnClose)

private:
    Routine ShowReward_(DueRewards product_slot);

    bool _is_product = true;  // banners are running, or none is wanted
    // While raised, CheckComplete returns at once.
    bool _not_check = false;
    // Banners still to come; below 1 CheckCompleteShow starts none.
    int _show_noti_count = 0;
    DueRewards _dic_att_product;
    PooledRows<UIEventReward_Item> _list_item;
    // Rows made so far; prepareItem reuses them by index and appends one when needed.
    std::vector<Ref<Node>> _list_tr_vertical;
    Row<RefAttendanceRewards> _push_newbie_reward;
    Rows<RefAttendanceRewards> _list_push_sequence_reward, _list_push_comback_reward;
};

}  // namespace tarnhold
