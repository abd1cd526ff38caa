/*
 * Declares the purchase reward window together with its rows and gauge marks. The window owns both
 * pooled lists and fills each row through Reset and then AddReward. A row keeps its own gacha id
 * and purchase count, so it can claim and refresh without asking the window.
 */
#pragma once

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class MsgPackMessage;
class UIItem;
struct RefCardPackGachaACCBuyReward;

// The rewards for one number of purchases.
class UICardboxReward_Item : public Component {
public:
    Ref<Image> img_cardpack;
    Ref<Text> text_reward_index, txt_button;
    Ref<Button> btn_get;
    Ref<Node> items_root, effect_rewardable;
    Ref<UIItem> item_source;
    Ref<Animator> animator;

    // Must come before AddReward, because it empties the item list.
    void Reset(int gacha_id, int acc_buy, Shared<Sprite> sprite_box);
    void AddReward(const RefCardPackGachaACCBuyReward& ref_acc_reward);
    void RemoveAllItems();
    void UpdateRewardItemState();
    int acc_buy() const { return _acc_buy; }

    void OnBtnGet();

    FIELDS(UICardboxReward_Item, img_cardpack, text_reward_index, txt_button, btn_get, items_root, effect_rewardable,
           item_source, animator)
    BUTTONS(UICardboxReward_Item, OnBtnGet)

private:
    void onClaimed(const MsgPackMessage& answer);

    int _ref_gacha_id = 0, _acc_buy = 0;
    // Written by UpdateRewardItemState and read by OnBtnGet, so it is as fresh as the last update.
    bool rewardable = false;
    PooledRows<UIItem> _list_items;
};

// A mark on the gauge. They stand evenly apart, whatever their numbers.
class UICardboxReward_MilestoneItem : public Component {
public:
    Ref<Text> uiCountText;

    void Setup(int currentIndex, int totalCount, int currentPoint);

    FIELDS(UICardboxReward_MilestoneItem, uiCountText)
};

// What buying one chest of the shop again and again brings.
class UICardboxReward : public UIWindow<UICardboxReward> {
public:
    Ref<Image> img_cardpack;
    Ref<Text> txt_cardpack, txt_acc_count, txt_empty;
    Ref<Slider> gauge_acc_count;
    Ref<Node> contents_root, milestone_root;
    Ref<UICardboxReward_Item> item_source;
    Ref<UICardboxReward_MilestoneItem> milestoneItem_source;

    using UIWindow::Show;
    // The using line keeps the base Show() visible, which this overload would otherwise hide.
    void Show(int gacha_id);
    void OnBtnClose();

    FIELDS(UICardboxReward, img_cardpack, txt_cardpack, txt_acc_count, txt_empty, gauge_acc_count, contents_root,
           milestone_root, item_source, milestoneItem_source)
    BUTTONS(UICardboxReward, OnBtnClose)

private:
    void Setup(int gacha_id);
    // Counted in rows, from 0 to the size of _list_item, which must be filled first.
    float marksReached(int purchases) const;
    void clear();

    PooledRows<UICardboxReward_Item> _list_item;
    PooledRows<UICardboxReward_MilestoneItem> _lsit_milestoneItem;
};

}  // namespace tarnhold
