/*
 * Fills the card items of the co-op deck screens: a plain one for a card or an empty slot, and a
 * special one for the daily or the season card. The plain setup ends in showSelectable, where
 * having a callback decides between a selectable card and a grey one with a lock. The special item
 * runs that setup first, then adds texts, price, colours and remaining time by its type.
 */
#include "ui/modes/coop/UICoopCardItem.h"

#include "refdata/battle/RefActor.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/coop/UICoopEditSlot.h"
#include "ui/modes/views/Item_Card.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/CoopPvEManager_Client.h"

namespace tarnhold {

// Accepts a null actor and then passes level 1. The special item's setup needs a real one, as it
// reads the actor's id.
void UICoopCardItem::setup(const Row<RefActor>& actor, Callback callback) {
    slot_index = -1;
    _callback = std::move(callback);
    item_mode_card->Setup(actor, actor ? userData().getCoopCardLevel(actor->id) : 1);
    refreshEffectLightState(false);
    refreshManaState(true, Item_Card::mana_coop);
    showSelectable(_callback != nullptr);
    // Comes after the card's Setup, so that the dash replaces the level passed there.
    if (!_callback) item_mode_card->item_Card->txt_level->text = "-";
}

void UICoopCardItem::setupEmpty(int slot, Callback callback) {
    slot_index = slot;
    _callback = std::move(callback);
    item_mode_card->SetupEmpty();
    showSelectable(true);
}

void UICoopCardItem::showSelectable(bool selectable) {
    refreshSelectEffect(false);
    setGray(item_mode_card->node(), !selectable);
    // Follows the greying of the card, so that a lock placed under that node keeps its colours.
    if (root_lock) setGray(root_lock, false);
    setShown(root_lock, !selectable);
    node()->setActive(true);
}

void UICoopCardItem::OnBtnSelectCard() {
    // Calls a copy, because the callback may set this item up again and so replace _callback while
    // it is running.
    if (const auto callback = _callback) callback(this);
}

void UICoopCardItem::refreshSelectEffect(bool active) {
    showAll(select_effects, active);
}

void UICoopCardItem::refreshEffectLightState(bool active) {
    setShown(effect_light, active);
}

void UICoopCardItem::refreshManaState(bool active, int mana_type) {
    item_mode_card->refreshManaState(active, mana_type);
}

const Row<RefActor>& UICoopCardItem::ref_actor() const {
    return item_mode_card->ref_actor();
}

int UICoopCardItem::ref_id() const {
    return item_mode_card->ref_id();
}

void UICoopCardItem_Special::setup(int type, const Row<RefActor>& actor, Callback callback) {
    // The type must be in place first: the setup called next picks texts, icons and colours by it.
    item_type = type;
    setup(actor, std::move(callback));
}

void UICoopCardItem_Special::setup(const Row<RefActor>& actor, Callback callback) {
    UICoopCardItem::setup(actor, std::move(callback));
    const bool daily = item_type == item_type_daily;
    const int payment_type = CoopPvEManager_Client::daily_card_change_payment_type();
    txt_card_name->text = StringManager::GetName(actor->id);
    txt_desc->text = uiText(daily ? "CO_OP_DECK_DAILY_CARD_DESC" : "CO_OP_SEASON_CARD_DESC");
    txt_type_name->text = uiText(daily ? "CO_OP_DECK_DAILY_CARD" : "CO_OP_SEASON_CARD_TITLE");
    // Only a daily card whose change has a payment type shows a price; the icon and amount are
    // filled in just for that case.
    setShown(root_change_price, daily && payment_type != 0);
    if (root_change_price->active()) {
        Icons::GetPaymentIcon(payment_type, CoopPvEManager_Client::daily_card_change_payment_ref_id(),
                              into(img_payment));
        txt_payment->text = numberText(CoopPvEManager_Client::daily_card_change_payment_amount());
    }
    Icons::GetCoopSpecialBase(item_type, into(img_base));
    Icons::GetCoopSpecialRibbon(item_type, into(img_ribbon));
    Icons::GetCoopSpecialNameBack(item_type, into(img_name_back));
    txt_type_name->lower = UIData::getCoopSpecialCardTypeName(item_type);
    txt_card_name->outline_color = UIData::getCoopSpecialCardNameOutline(item_type);
    txt_card_name->color = UIData::getCoopSpecialCarRightName(item_type);
    refreshChangeTime();
}

void UICoopCardItem_Special::OnBtnSelectCard() {
    if (!use) UICoopCardItem::OnBtnSelectCard();
}

void UICoopCardItem_Special::refreshSelectEffect(bool active) {
    // Lights the one effect that belongs to this type. With two effects, type 1 lights the second,
    // while type 2 is out of range and switches all of them off, as does an inactive call.
    if (active && item_type < std::ssize(select_effects))
        setShown(select_effects[item_type], true);
    else
        UICoopCardItem::refreshSelectEffect(false);
}

void UICoopCardItem_Special::refreshUseState(bool in_deck) {
    // Does more than show the mark: while set, OnBtnSelectCard ignores clicks.
    use = in_deck;
    setShown(root_use, use);
}

// Writes the time left at this moment, so it has to be called again for the text to count down.
void UICoopCardItem_Special::refreshChangeTime() {
    txt_change_time->text = StringManager::MakeTimeSpanString_DaysOrSimpleHMS(
        item_type == item_type_daily ? userData().getCoopDailyCardResetTime()
                                     : userData().RemainNextSeasonTime_CoopPve());
}

void UICoopCardItem_Special::OnBtnChange() {
    UICoopEditSlot::instance()->OnBtnChangeDCard(this);
}

}  // namespace tarnhold
