/*
 * Declares the window of spending gifts with its two kinds of parts, the reward rows and the marks
 * on the gauge. The window owns both lists and rebuilds them together in Setup. Each row holds the
 * tiles of its own gifts and claims them itself, while the marks only show where the sums lie.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UIItem;
struct RefEventIAPACCReward;

// The gifts for one sum.
class UIAccPaymentReward_Item : public Component {
public:
    Ref<Image> img_point;
    Ref<Text> text_reward_index, txt_button;
    Ref<Button> btn_get;
    Ref<Node> items_root;
    Ref<UIItem> item_source;

    // Call it before AddReward: it empties the row and sets the event that AddReward checks
    // against.
    void Reset(int event_id, int reward_point, const Shared<engine::Sprite>& sprite_box);
    // Ignores a gift that belongs to another event.
    void AddReward(const RefEventIAPACCReward& row);
    void RemoveAllItems();
    void UpdateRewardItemState();
    int reward_point() const { return _reward_point; }
    void OnBtnGet();

    FIELDS(UIAccPaymentReward_Item, img_point, text_reward_index, txt_button, btn_get, items_root, item_source)
    BUTTONS(UIAccPaymentReward_Item, OnBtnGet)

private:
    PooledRows<UIItem> _list_items;
    int _event_id = 0, _reward_point = 0;
};

// Where a sum lies on the gauge. Its parent is as wide as that.
class UIAccPaymentReward_MilestoneItem : public Component {
public:
    Ref<Text> uiCountText;

    void Setup(int currentIndex, int totalCount, int currentPoint);

    FIELDS(UIAccPaymentReward_MilestoneItem, uiCountText)
};

// Gifts for all that the player has bought during an event.
class UIAccPaymentReward : public UIWindow<UIAccPaymentReward> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_refresh_remain_time, txt_acc_count;
    // Its sprite is also handed to each row.
    Ref<Image> img_point;
    Ref<Slider> gauge_acc_count;
    Ref<Node> contents_root, milestone_root;
    // A hidden template that the rows are made from, as is the one for milestones.
    Ref<UIAccPaymentReward_Item> item_source;
    Ref<UIAccPaymentReward_MilestoneItem> milestoneItem_source;

    // Static and drawn from data alone, so it can be asked while the window is closed.
    static bool hasGift();

    void InitUserData() override;
    using UIWindow::Show;
    void Show(int event_id);
    void Setup(int event_id);
    void RemoveItemList();
    void Hide() override;
    void OnBtnClose();
    void OnOpenProfile();

    void onFrame() override;

    FIELDS(UIAccPaymentReward, background, txt_refresh_remain_time, txt_acc_count, img_point, gauge_acc_count,
           contents_root, milestone_root, item_source, milestoneItem_source)
    BUTTONS(UIAccPaymentReward, OnBtnClose)
    CALLS(UIAccPaymentReward, OnOpenProfile)

private:
    void SetRemainTime();
    void RefreshRemainTime();

    PooledRows<UIAccPaymentReward_Item> _list_item;
    PooledRows<UIAccPaymentReward_MilestoneItem> _list_milestoneItem;
    // Kept between updates, so the countdown doesn't search for the schedule each second.
    DateTime _event_end_time;
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
