/*
 * Declares the slot that sells one of the day's wares, built on what WareSlot shares between
 * shops, and a plain line for one content of a daily package. The slot keeps no flag for being
 * locked but reads it back from the scene.
 */
#pragma once

#include "ui/shop/daily/WareSlot.h"

namespace tarnhold {

// An offer of the day.
class UICashShop_DailyItem : public WareSlot {
public:
    Ref<Image> _img_icon_dummy, lock_icon;
    Ref<Node> _lock_out, _pivot_info_ui;
    Ref<Text> _lock_condition;
    float _board_scale = 1;

    void Setup(const Shared<UserShopDailyProductSlot>& row, float delay);
    void SetupPayment() { showPayment(); }
    void SetupItemInfo();
    void RefreshState();
    void OnChangeLanguage();
    // Reads the ware directly, so it needs a Setup with a row before it.
    int slot_idx() const { return _ware->slot_id; }
    // The overlay's own state is the answer: hiding that node for looks would also make the slot
    // count as unlocked.
    bool is_lock() const { return _lock_out->active(); }

    void OnBtnBuyItem();
    void BuyItemRequest();
    // Unlocks the screen and the account bar at its end.
    Routine ShowObtainEffect(int icon_count, UserShopDailyProductSlot bought);

    FIELDS(UICashShop_DailyItem, _img_icon_dummy, lock_icon, _lock_out, _pivot_info_ui, _lock_condition)
    BUTTONS(UICashShop_DailyItem, OnBtnBuyItem)

private:
    void onBought(const UserShopDailyProductSlot& bought, bool had_card, const RewardSet& rewards);
    float spread() const;

    Shared<UserShopDailyProductSlot> user_show_daily_product_slot;
};

// A line for one content of a daily package.
class UICashShop_DailyPackageSubItem : public Component {
public:
    Ref<Text> _item_title, _txt_amount;
    Ref<Image> _img_icon;
    Row<RefShop> sub_item_data;

    void Setup(const Row<RefShop>& row);

    FIELDS(UICashShop_DailyPackageSubItem, _item_title, _txt_amount, _img_icon)
};

}  // namespace tarnhold
