/*
 * Draws the tiles of the login board and sends their claims. The three kinds of tile share a base
 * that places the reward item, its name and the pack whose contents a touch opens, and each kind
 * adds its own states on top. A tile keeps the row it was set up with, because its button later
 * sends that row's ids to the server. The answer to a claim makes the board refresh, which sets
 * the tiles up again.
 */
#include "ui/events/attendance/UIEventAttendanceReward_Item.h"

#include "ui/events/attendance/AttendanceKit.h"
#include "ui/events/attendance/UIEventAttendanceReward.h"
#include "ui/shared/UIItem.h"
#include "userdata/player/UserGameData.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

void UIEventAttendanceReward_Item::showReward(int type, int ref_id, int amount, const std::string& name) {
    // A tile can be set up many times, so the item of the last setup goes first. A type of none
    // then leaves the place empty.
    _list_items.clear();
    setShown(item_source, false);
    if (type != events::Reward::none) _list_items.add(item_source, items_root)->Setup(type, ref_id, amount);
    _reward_card_pack_id = events::packIdOf(type, ref_id);
    txt_reward_name->text = name;
    setShown(txt_reward_name, !name.empty());
}

// Card packs and card tickets get a name. For other types it stays empty, and showReward hides the
// label.
void UIEventAttendanceReward_Item::showGoods(const UserShopAttendanceReward& goods) {
    constexpr int ticket_names = 89;
    std::string name;
    if (goods.reward_type == events::Reward::unpack_card_pack)
        name = StringManager::GetCardPackName(goods.reward_ref_id);
    if (goods.reward_type == events::Reward::card_ticket)
        name = StringManager::FindString(ticket_names, goods.reward_ref_id);
    showReward(goods.reward_type, goods.reward_ref_id, goods.reward_amount, name);
}

AnswerCallback UIEventAttendanceReward_Item::claiming() {
    return events::claiming(this, _list_items, [] { UIEventAttendanceReward::instance()->RefreshRewards(); });
}

void UIEventAttendanceReward_Item::OnDownCardPack() {
    // -1 stands for no pack. at(0) is the item that showReward placed along with the pack id.
    if (_reward_card_pack_id != -1)
        events::togglePackContents(_reward_card_pack_id, _list_items.at(0)->img_icon->node());
}

// ---- a day

void UIEventAttendanceReward_Item_Day::Setup(const Shared<UserAttendanceSlot>& slot, int day) {
    attendance_slot = slot;
    if (!slot) return showReward(events::Reward::none, 0, 0, "");
    const int type = slot->reward_type;
    const bool waits = slot->reward_status == events::DayStatus::reserve;  // a button takes the place of the name
    const bool needs_name = !waits && type != events::Reward::gold && type != events::Reward::cash;
    showReward(type, slot->reward_ref_id, slot->reward_amount,
               needs_name ? StringManager::GetRewardString(type, slot->reward_ref_id) : "");
    txt_day->text = uiText("ATTENDANCE_ROOKIE_DATE", day);

    setShown(tr_effect, waits);
    setShown(btn_get, waits);  // over the whole tile
    // Off while the claim button lies above it, so that a touch claims the gift.
    items_root->get<Button>()->setEnabled(!waits);
    setShown(tr_complete, slot->reward_status == events::DayStatus::complete);
    // Tiles are pooled, so a trigger still set from an earlier day is dropped on one that does not
    // wait.
    waits ? fire(animator, "activate") : animator->resetTrigger("activate");
}

void UIEventAttendanceReward_Item_Day::OnBtnGet() {
    HttpClient::AttendanceRewards(attendance_slot->attend_id, attendance_slot->attend_step, claiming());
}

// ---- the goods of a week

void UIEventAttendanceReward_Item_Week::Setup(const Shared<UserShopAttendanceReward>& row, float discount, int board_id,
                                              int day) {
    // Stored even without a row, as the captions need no goods.
    attendance_id = board_id;
    day_count = day;
    txt_day->text = uiText("ATTANDANCE_FINISH_GOODS_DATE", day);
    txt_hidden_notice->text = uiText("ATTANDANCE_FINISH_GOODS_DESC", day);
    if (!row) return;

    attendance_slot = row;
    showGoods(*row);
    if (isMoney(row->payment_type)) Icons::GetPaymentIcon(row->payment_type, 0, into(img_price));
    txt_price->text = grouped(row->payment_amount);
    setShown(tr_discount, discount > 0);
    // The discount is a fraction: 0.3 gives 30 in the text, and 0 hides the tag.
    txt_discount->text = uiText("SHOP_PACKAGE_SALE_VALUE", discount * 100);

    // A reward type of none means the goods are still covered: the cover shows and the button is
    // off. Once revealed, sold_out 0 means on sale, and another value brings up the mark for sold
    // out.
    const bool is_revealed = row->reward_type != events::Reward::none, is_on_sale = is_revealed && row->sold_out == 0;
    Show(!is_revealed, is_revealed, is_revealed && !is_on_sale);
    setShown(tr_effect, is_on_sale);
    btn_get->interactable = is_on_sale;
}

void UIEventAttendanceReward_Item_Week::Show(bool hidden, bool reward, bool sold_out) {
    setShown(tr_hidden, hidden);
    setShown(tr_reward, reward);
    setShown(tr_complete, sold_out);
}

// The session is checked, the player confirms, and then Send_ItemBuy_Req tests the balance.
// whileAlive guards the last callback, because the tile may be gone by the time the question is
// answered.
void UIEventAttendanceReward_Item_Week::OnBtnBuyItem() {
    HttpClient::CheckSession(underLock(this, {.then = [this] {
                                           UIPopupRoot::SpawnYesNo(uiText("ATTANDANCE_GOODS_BUY_ALARM_DESC", day_count),
                                                                   whileAlive(this, [this] { Send_ItemBuy_Req(); }));
                                       }}));
}

// A balance equal to the price is enough. Payment types other than cash and gold give false.
bool UIEventAttendanceReward_Item_Week::CheckPaymentCondition() const {
    const int type = attendance_slot->payment_type, price = attendance_slot->payment_amount;
    return (type == events::Reward::cash && userData().game_data()->Cash() >= price) ||
           (type == events::Reward::gold && userData().game_data()->gold >= price);
}

void UIEventAttendanceReward_Item_Week::Send_ItemBuy_Req() {
    // Tested before sending, so a player who is short of cash or gold sees the popup for it and no
    // request goes out.
    if (CheckPaymentCondition())
        return HttpClient::AttendanceWeeklyFinishedReward(attendance_id, static_cast<int>(attendance_slot->slot_id),
                                                          claiming());
    if (attendance_slot->payment_type == events::Reward::cash) UIPopupRoot::SpawnNotEnoughRuby();
    if (attendance_slot->payment_type == events::Reward::gold) UIPopupRoot::SpawnnotEnoughGold();
}

// ---- the last gift

void UIEventAttendanceReward_Item_Week_Last::Setup(const Shared<UserShopAttendanceReward>& row, int board_id, int day) {
    attendance_slot = row;
    attendance_id = board_id;
    // The row is dereferenced at once, so it must not be null here, unlike for the weekly goods.
    showGoods(*row);
    txt_day->text = uiText("ATTANDANCE_FINISH_GOODS_DATE", day);
    txt_payment->text = uiText("BATTLEPASS_REWARD_TITLE_FREE");

    // sold_out counts only once the gift is revealed. The effect runs until the gift is taken, but
    // the button waits for the reveal.
    const bool is_revealed = row->reward_type != events::Reward::none, is_taken = is_revealed && row->sold_out != 0;
    setShown(tr_effect, !is_taken);
    setShown(btn_get, is_revealed && !is_taken);
    setShown(tr_complete, is_taken);
}

void UIEventAttendanceReward_Item_Week_Last::OnBtnGetItem() {
    // Takes 4 * 7 = 28 claimed days. With 27 the player gets a message and nothing is sent, even
    // if the last day is waiting.
    if (UIEventAttendanceReward::instance()->getAttendanceCount() != 4 * events::days_of_a_week)
        return inform("ATTANDANCE_PURCHASE_ERROR");
    HttpClient::AttendanceWeeklyFinishedReward(attendance_id, static_cast<int>(attendance_slot->slot_id), claiming());
}

}  // namespace tarnhold
