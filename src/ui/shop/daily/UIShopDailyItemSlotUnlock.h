#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// Opens a slot of the daily shop before the keep is high enough. Slots open in their order.
class UIShopDailyItemSlotUnlock : public UIWindow<UIShopDailyItemSlotUnlock> {
public:
    Ref<Text> txt_title, txt_payment_cost;
    Ref<Text> pre_condition;  // this and the next lie in holders of their own
    std::array<Ref<Text>, 4> unlock_infos;
    Ref<Image> icon_payment, img_slot, lock_icon;
    Ref<Button> btn_unlock_now;

    using UIWindow::Show;
    void Show(const Shared<UserShopDailyProductSlot>& row);
    int target_slot_idx() const { return user_daily_slot->slot_id; }
    bool is_preslot_lock() const;

    void OnBtnUnlockNow();
    void OnBtnClose() { Hide(); }

    FIELDS(UIShopDailyItemSlotUnlock, txt_title, txt_payment_cost, pre_condition, unlock_infos, icon_payment, img_slot,
           lock_icon, btn_unlock_now)
    BUTTONS(UIShopDailyItemSlotUnlock, OnBtnUnlockNow, OnBtnClose)

private:
    void set_is_preslot_lock(bool locked);
    void UpdateInfoDesc();

    Shared<UserShopDailyProductSlot> user_daily_slot;
    int unlock_payment_type = 0, unlock_payment_ref_id = 0, unlock_payment_amount = 0;
};

}  // namespace tarnhold
