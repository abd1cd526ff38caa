/*
 * Shows the price and the benefits of opening a slot of the daily shop early, and sends the
 * request for it. Show keeps the row and fetches the payment, on which the later tap relies. Slot
 * ids count from 0 while the texts count from 1. The lock of the slot before is kept in the scene
 * and read from there at the tap.
 */
#include "ui/shop/daily/UIShopDailyItemSlotUnlock.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"

namespace tarnhold {

void UIShopDailyItemSlotUnlock::Show(const Shared<UserShopDailyProductSlot>& row) {
    user_daily_slot = row;
    txt_title->text = uiText("SHOP_SALE_SLOT_UNLOCK_TITLE", row->slot_id + 1);
    // Without payment data for the slot the window doesn't open.
    if (!UICashShop_DailyCorner::GetUnlockPaymentInfo(row->slot_id, unlock_payment_type, unlock_payment_ref_id,
                                                      unlock_payment_amount))
        return;
    shop::showPaymentIcon(icon_payment, unlock_payment_type, unlock_payment_ref_id);
    txt_payment_cost->text = grouped(unlock_payment_amount);
    Show();
    set_is_preslot_lock(UICashShop_DailyCorner::instance()->IsLockDailySlot(row->slot_id - 1));
    UpdateInfoDesc();
}

bool UIShopDailyItemSlotUnlock::is_preslot_lock() const {
    return pre_condition->node()->parent()->active();
}

void UIShopDailyItemSlotUnlock::set_is_preslot_lock(bool locked) {
    setShown(pre_condition->node()->parent(), locked);
    setGray(btn_unlock_now->node(), locked);
    // The slot before has the id one lower, but its number for the player is this slot's id. For
    // id 3 the title says 4 and this text says 3.
    pre_condition->text = uiText("SHOP_SALE_SLOT_UNLOCK_NEED_DESC", target_slot_idx());
}

void UIShopDailyItemSlotUnlock::UpdateInfoDesc() {
    using Corner = UICashShop_DailyCorner;
    const int slot_id = target_slot_idx();
    Icons::GetDailyShopLvBoard(Corner::GetDailyBoardIndex(slot_id), into(img_slot));
    lock_icon->color = Corner::lockColor(slot_id);
    const std::array lines{Corner::GetInformLevel1(slot_id), Corner::GetInformLevel2(slot_id),
                           Corner::GetInformLevel3(slot_id), Corner::GetInformLevel4(slot_id)};
    // Hides the whole holder of an empty line and not just its text. The number of lines must not
    // exceed the size of unlock_infos, which is 4.
    for (std::size_t index = 0; index < lines.size(); ++index) {
        unlock_infos[index]->text = lines[index];
        setShown(unlock_infos[index]->node()->parent(), !lines[index].empty());
    }
}

void UIShopDailyItemSlotUnlock::OnBtnUnlockNow() {
    if (isClosing()) return;
    // The tap is refused here too, with a message, so the rule doesn't rest on the grey look of
    // the button.
    if (is_preslot_lock()) return inform("SHOP_SALE_SLOT_UNLOCK_TOAST_02", target_slot_idx());
    // Only gold and cash are compared with what the player has before asking. Other payments are
    // left to the server's answer.
    const bool is_checked = unlock_payment_type == Reward::gold || unlock_payment_type == Reward::cash;
    if (is_checked && !shop::canPayOrTell(unlock_payment_type, unlock_payment_amount)) return Hide();
    HttpClient::ProductShop_SlotUnlock(target_slot_idx(),
                                       underLock(this, {.then = [this] {
                                                     // Reached once the server has answered: the shop is
                                                     // refreshed first, so the opened slot can show up as
                                                     // the window closes.
                                                     UICashShop_DailyCorner::instance()->ForceRefreshDailySingle();
                                                     Hide();
                                                     inform("SHOP_SALE_SLOT_UNLOCK_TOAST_01");
                                                 }}));
}

}  // namespace tarnhold
