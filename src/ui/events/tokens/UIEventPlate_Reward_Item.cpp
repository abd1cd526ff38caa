/*
 * Fills the slots that show one reward apiece, and the rows that hold such slots. Both Setup
 * overloads turn their record into a Shown, which show() draws and keeps; a press on btn_select
 * reads it from there later. A tap hands the slot's pick to item_selected_reward of the
 * UIEventPlate instance and then has that board refresh its marks. Whether a slot can be chosen is
 * kept nowhere but in the active state of tr_lock_selectable.
 */
#include "ui/events/tokens/UIEventPlate_Reward_Item.h"

#include "ui/events/EventKit.h"
#include "ui/events/tokens/UIEventPlate.h"
#include "userdata/events/EventManager.h"

namespace tarnhold {

std::string UIEventPlate_Reward_Item::amountText(int type, int amount, const char* format) {
    using namespace GameConst::RewardType;
    if (type == card_by_rarity) return "x1";
    // With "N0", 1200 of a card reads "x1,200", while 1200 of a type not named here reads "1,200".
    return (type == card || type == unpack_card_pack || type == card_by_league ? "x" : "") + numberText(amount, format);
}

void UIEventPlate_Reward_Item::onCreated() {
    setShown(tr_selected_eff, false);
    if (!btn_select) return;
    // The action reads _shown at the moment of the press, so it is set once and still fits after a
    // later Setup.
    btn_select->pressed.set(
        {this, 0,
         [this] { events::showPackContents(_shown.type, _shown.ref_id, _shown.amount, icon_reward->node()); }});
    btn_select->released.set({this, 0, events::hidePackContents});
}

void UIEventPlate_Reward_Item::show(Shown reward) {
    _shown = reward;
    const bool is_card = reward.type == events::Reward::card, is_any = reward.type != events::Reward::none;
    node()->setActive(true);
    setShown(icon_reward_unit, is_card);
    setShown(icon_reward, is_any && !is_card);
    setShown(txt_amount, is_any);
    // An empty slot keeps its node active; only its pictures and its amount are hidden.
    if (!is_any) return;
    Icons::GetPaymentIcon(reward.type, reward.ref_id, into(is_card ? icon_reward_unit : icon_reward));
    txt_amount->text = amountText(reward.type, reward.amount, "N0");
}

void UIEventPlate_Reward_Item::Setup(const Row<RefEventTokenPick>& pick) {
    _ref_pick = pick;
    if (btn_select) btn_select->interactable = true;
    if (!pick) return show({});
    show({pick->reward_type, pick->reward_ref_id, pick->reward_amount});

    const auto had = findRow(
        userData().event_manager()->event_token_reward_pick_map,
        [&](const UserEventTokenRewardPick& row) { return row.pick_reward_ref_id == pick->pick_reward_ref_id; });
    // Without a row of the player's, nothing counts as used up. With a limit of 5 and 3 had, left
    // is 2 and the text "2/5"; with 5 had, is_pickable turns false and the 0 is red.
    const int most = pick->pick_reward_count, left = most - (had ? had->pick_reward_count : 0);
    is_pickable = left > 0;
    setText(txt_pick_count,
            most == 0 ? " - " : formatText(is_pickable ? "{0}/{1}" : "<color=red>{0}</color>/{1}", left, most));
}

void UIEventPlate_Reward_Item::Setup(const UserEventTokenReward& reward) {
    _ref_pick = nullptr;
    // This type is drawn from what the main slot shows, so item_selected_reward_main must be
    // filled first.
    if (reward.reward_type == UIEventPlate::picked_top_reward_type)
        show(UIEventPlate::instance()->item_selected_reward_main->_shown);
    else
        show({reward.reward_type, reward.reward_ref_id, reward.reward_amount});
    const int left = reward.reward_count_max - reward.reward_count_cur;
    setText(txt_pick_count,
            formatText("<color={2}>{0}</color>/{1}", left, reward.reward_count_max, left < 1 ? "#FD4131" : "#26FF00"));
}

void UIEventPlate_Reward_Item::SetMainSlotState(int status) {
    // A hidden_on_board slot shows neither mark, and a status outside 1 to 3 leaves both as they
    // were.
    if (status < unchosen || status > found) return;
    setShown(img_lock, status == unchosen);
    setShown(img_complete, status == found);
}

void UIEventPlate_Reward_Item::SetSelectState(bool selected) {
    setShown(tr_selected_eff, selected);
    setShown(effect_arrow, false);
}

void UIEventPlate_Reward_Item::set_is_selectable(bool selectable) {
    setShown(tr_lock_selectable, !selectable);
    setShown(effect_arrow, selectable);
}

void UIEventPlate_Reward_Item::OnBtnClick() {
    if (!is_selectable()) return warn("EVENT_TOKEN_PLATE_TOAST_05");
    if (!is_pickable) return warn("EVENT_TOKEN_PLATE_TOAST_04");
    UIEventPlate::instance()->item_selected_reward->Setup(_ref_pick);
    UIEventPlate::instance()->RefreshSelectPickListItemState();
}

// ---- a row of them

bool UIEventPlate_Reward_Row::AddItem(const Row<RefEventTokenPick>& ref_pick, bool selectable) {
    if (!is_addable()) return false;
    const auto item = list_items.add(item_source_reward, node());
    item->Setup(ref_pick);
    item->set_is_selectable(selectable);
    return true;
}

bool UIEventPlate_Reward_Row::AddItem(const UserEventTokenReward& user_reward) {
    if (!is_addable()) return false;
    list_items.add(item_source_reward, node())->Setup(user_reward);
    return true;
}

void UIEventPlate_Reward_Row::SetSelectSTate(const Row<RefEventTokenPick>& ref_pick) {
    for (const auto& item : list_items) {
        item->SetSelectState(ref_pick && item->ref_pick() && item->ref_pick()->key == ref_pick->key);
        // SetSelectState has just hidden the arrow, so this has to come after it.
        if (!ref_pick) setShown(item->effect_arrow, item->is_selectable());
    }
}

}  // namespace tarnhold
