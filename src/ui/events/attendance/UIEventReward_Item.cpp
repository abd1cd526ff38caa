/*
 * Draws one day of an attendance board and answers touches on it. Setup stores the day's slot,
 * picks the card or the icon layout, and lets SetupState derive the check mark, effects, grey tint
 * and animation from the slot's status. Claims and the press popup go through the UIEventReward2
 * singleton, and a claim hands control back to GetComplete, which draws the state again. A second
 * Setup fills the same view with event coins and needs no slot.
 */
#include "ui/events/attendance/UIEventReward_Item.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/cards/UICard.h"
#include "ui/collection/pack_info/UINewCardPackInfo.h"
#include "ui/events/attendance/AttendanceKit.h"
#include "ui/framework/views/Tooltips.h"
#include "ui/framework/widgets/UITouchManager.h"
#include "ui/shared/UINotiBanner.h"
#include "userdata/cards/CardItem.h"

namespace tarnhold {

// The slot and flags are stored first because the steps below read them. Their order matters:
// SetupSkin overwrites the amount that SetupReward wrote, and SetupState asks whether SetupReward
// left the card shown. With no slot the item keeps its former content.
void UIEventReward_Item::Setup(const Shared<UserAttendanceSlot>& att_slot, bool last_reward, bool cameback) {
    if (!att_slot) return;
    attendance_slot = att_slot;
    is_last_reward = last_reward;
    _came_back = cameback;
    _reward_card_pack_id = events::packIdOf(att_slot->reward_type, att_slot->reward_ref_id);
    // Cleared before SetupReward, which shows the name again for some packs.
    setShown(txt_reward_name, false);
    setShown(tr_refresh_effect, false);
    btn_get_reward->pressed.set({this, 0, [this] { OnPointDown(); }});
    btn_get_reward->released.set({this, 0, [this] { OnPointUp(); }});

    SetupReward(att_slot->reward_type, att_slot->reward_ref_id, att_slot->reward_amount);
    if (att_slot->reward_type == events::Reward::skin) SetupSkin();
    RefreshIconSize();
    SetupState();
    setText(text_day, uiText("ATTENDANCE_CHAIN_DATE", att_slot->attend_step));
}

void UIEventReward_Item::Setup(const Shared<engine::Sprite>& icon_coin, int reward_amount) {
    setShown(tr_check, false);
    setShown(txt_reward_name, false);
    icon_reward->sprite = icon_coin;
    setText(text_amount, times(reward_amount));
    setText(text_day, uiText("EVENT_COIN_NOTI"));
}

void UIEventReward_Item::SetupReward(int type, int ref_id, int amount) {
    const bool is_card = type == events::Reward::card || type == events::Reward::card_by_league;
    setShown(tr_basic_reward_root, !is_card);
    setShown(ui_reward_card, is_card);
    setShown(txt_card_amount, is_card);
    setText(txt_card_rarity, "");
    if (is_card) return showCard(ref_id, amount);

    // On the last day a pack is named only if the board is monthly.
    if (type == events::Reward::unpack_card_pack &&
        (!is_last_reward || UIEventReward2::isMonthly(attendance_slot->attend_id))) {
        setShown(txt_reward_name, true);
        setText(txt_reward_name, StringManager::GetCardPackName(ref_id));
    }
    // Money is looked up with 1 in place of its ref_id.
    Icons::GetPaymentIcon(type, isMoney(type) ? 1 : ref_id, into(icon_reward));
    setText(text_amount, times(amount));
}

void UIEventReward_Item::showCard(int ref_id, int amount) {
    if (ui_reward_card) ui_reward_card->Setup(makeShared<CardItem>(ref_id, 1), false);
    setText(txt_card_amount, times(amount));
    if (!txt_card_rarity) return;
    // Without a card view the rarity falls back to 1. On the last day only the colour is set, so
    // the label stays empty as SetupReward left it.
    const int rarity = ui_reward_card ? ui_reward_card->refActor()->rarity : 1;
    txt_card_rarity->color = UIData::getCardRarity(rarity);
    if (!is_last_reward) txt_card_rarity->text = StringManager::GetRarityCard(rarity);
}

void UIEventReward_Item::SetupSkin() {
    setText(text_amount, uiText("ATTENDANCE_SKIN_NAME", UIEventReward2::getRewardString(attendance_slot)));
}

void UIEventReward_Item::RefreshIconSize() {
    using namespace GameConst::RewardType;
    const int type = attendance_slot->reward_type;
    float side = 80;
    if (type == unpack_card_pack || type == vip_package_piece || type == vip_package_piece_mail) side = 70;
    // Overrides the line above: a card pack measures 70 on an ordinary day but 100 on the last. A
    // type that neither test names keeps 80.
    if (type == gold || type == cash || (type == unpack_card_pack && is_last_reward)) side = 100;
    icon_reward->node()->setSize({side, side});
}

void UIEventReward_Item::SetupState() {
    const int status = attendance_slot->reward_status;
    is_rewardabe = status == events::DayStatus::reserve;
    setShown(tr_selected, false);
    setShown(tr_check, status == events::DayStatus::complete);
    setShown(tr_effect, is_rewardabe);
    // For a skin this label holds its name, which is hidden while the day can be claimed.
    setShown(text_amount, !is_rewardabe || attendance_slot->reward_type != events::Reward::skin);
    setShown(txt_card_rarity, !is_rewardabe || UIEventReward2::isMonthly(attendance_slot->attend_id));
    setShown(tr_hero_effect,
             ui_reward_card && ui_reward_card->node()->active() && status < events::DayStatus::complete);
    SetupMaterial(status == events::DayStatus::skip);
    // Rebinding puts the animator back to its start, so a day that has just been claimed doesn't
    // stay in its claimable pose. The last day's trigger wins over the one for a comeback.
    animator->rebind();
    if (is_rewardabe) fire(animator, is_last_reward ? "enable_last" : _came_back ? "enable_cameback" : "enable");
}

void UIEventReward_Item::SetupMaterial(bool grey) {
    for (const Ref<Image>& image : img_childs) image->material = grey ? Const::Material_Grayscale : nullptr;
    // Inactive labels are included, so one that is shown later already has the right material.
    for (const Ref<Text>& label : node()->below<Text>(Inactive::count))
        label->material = grey ? Const::Material_GrayscaleText : nullptr;
}

// Reads the status from the same slot object again, so the check mark appears only if the claim
// has updated that slot.
void UIEventReward_Item::GetComplete() {
    UIEventReward2::instance()->RefreshNotiState();
    SetupState();
}

// ---- touches

void UIEventReward_Item::OnBtnClickItem() {
    if (is_rewardabe) {
        SoundControl::PlayUISound(Const::UISound_UI_Challenge_Select_Deck_Select);
        return UIEventReward2::instance()->OnBtnReward(this, whileAlive(this, [this] { GetComplete(); }));
    }
    constexpr int first_pack_of_a_rarity = 500;
    const bool is_by_rarity = attendance_slot->reward_type == events::Reward::card_by_rarity;
    // An id of -1 means there is no pack to open. For card_by_rarity the id is raised by 500, so 3
    // opens 503.
    if (_reward_card_pack_id != -1)
        UINewCardPackInfo::instance()->Show(_reward_card_pack_id + (is_by_rarity ? first_pack_of_a_rarity : 0), 0,
                                            icon_reward->node(), true, 0);
    else if (ui_reward_card && ui_reward_card->node()->active())
        toggleCardTooltip();
}

void UIEventReward_Item::toggleCardTooltip() {
    const Ref<UIActorTooltip> tooltip = UIActorTooltip::instance();
    // The tooltip is shared, so a tap while it is open closes it, even if another day's card
    // opened it.
    if (tooltip->isOpen()) return tooltip->OnClose();
    UITouchManager::AddObject(UITouchManager::down, tooltip->node());
    tooltip->Setup(attendance_slot->reward_ref_id, ui_reward_card->node(), false);
}

// Only a pack that can't be claimed now gets the popup. The tail is chosen by the item's place
// among its siblings, while the last reward takes tail 1.
void UIEventReward_Item::OnPointDown() {
    if (!is_rewardabe && _reward_card_pack_id != -1)
        UIEventReward2::instance()->OnPointRewardItem(this, is_last_reward ? 1 : node()->siblingIndex());
}

void UIEventReward_Item::OnPointUp() {
    UIEventReward2::instance()->OnPointReleaseRewardItem();
}

void UIEventReward_Item::OnDownCardPack() {
    if (_reward_card_pack_id != -1) events::togglePackContents(_reward_card_pack_id, icon_reward->node());
}

// Called from the animation with a step number: 0 closes the banner if the item lies in one, 1
// plays the sound, 2 shows the refresh effect that Setup had hidden.
void UIEventReward_Item::OnAnimationProcess(int index) {
    if (const auto banner = node()->above<UINotiBanner>(); banner && index == 0) banner->Hide();
    if (index == 1) SoundControl::PlayUISound(Const::UISound_UI_Confirmation_03);
    if (index == 2) setShown(tr_refresh_effect, true);
}

}  // namespace tarnhold
