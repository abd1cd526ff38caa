/*
 * Lets the player fill the co-op decks from tabs of cards. Show() loads the decks into objects
 * that hold saved and current slots, opens a tab and then picks a deck. Taps change the current
 * slots and redraw the deck, the list and the apply button. A save sends the current slots and,
 * when it succeeds, makes them the saved ones. Changing the deck or closing goes through the same
 * save and goes on once the answer has come.
 */
#include "ui/modes/coop/UICoopEditSlot.h"

#include <algorithm>

#include "core/codec/MsgPackMessage.h"
#include "engine/loop/Clocks.h"
#include "net/api/HttpClient.h"
#include "refdata/battle/RefActor.h"
#include "refdata/modes/RefCoopPvE.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/CardStatBuilder.h"
#include "ui/modes/ModeKit.h"
#include "ui/modes/coop/UICoopCardItem.h"
#include "ui/modes/views/Item_UIBtn.h"
#include "ui/shared/Answers.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/modes/CoopPvEManager_Client.h"

namespace tarnhold {

namespace {

// Index of the tab with the lent cards. The indexes above it are used directly as tier numbers.
constexpr int lent_cards_tab = 0;

// The id breaks ties, so the order is the same at each refresh: (rarity 2, id 10), (1, 30), (2, 5)
// becomes 30, 5, 10.
void sortByRarity(Rows<RefActor>& cards) {
    std::ranges::sort(cards, {}, [](const Row<RefActor>& card) { return std::pair(card->rarity, card->id); });
}

// As the server gets them: by tier, rarity and id, the empty places last.
std::vector<int> cardsToSave(const CoopSlotInfo& deck) {
    std::vector<int> ids;
    for (const auto& [slot, id] : deck.dic_cur_slot) ids.push_back(id);
    // False sorts before true, so id 0 goes last: 0, 7, 3 with equal tier and rarity becomes 3, 7,
    // 0. An id without a RefActor row counts as tier 0 and rarity 0.
    std::ranges::sort(ids, {}, [](int id) {
        const auto card = RefActor::GetActor(id);
        return std::tuple(id == 0, card ? card->tier : 0, card ? card->rarity : 0, id);
    });
    return ids;
}

}  // namespace

void UICoopEditSlot_TierTap::OnBtnTap() {
    UICoopEditSlot::instance()->OnBtnTier(this);
}

// State 0 is the selected look and 1 the other; the arrow, texts and outline are all looked up by
// this number.
void UICoopEditSlot_TierTap::showState(int state) {
    Icons::GetCoopTierTapArrow(state, into(img_arrow));
    txt_title->upper = UIData::getCoopSelectCardTapTop(state);
    txt_title->lower = UIData::getCoopSelectCardTapBottom(state);
    txt_title->outline_color = UIData::getCoopSelectCardTapOutline(state);
    setShown(select_base, state == 0);
}

void UICoopEditSlot::InitSingleton() {
    UIWindow::InitSingleton();
    // The source views are patterns that the pooled rows take their copies from, so they stay
    // hidden themselves.
    setShown(source_deck_card, false);
    setShown(source_deck_button, false);
    setShown(source_basic_card, false);
    setShown(source_special_card, false);
    setShown(save_indicator, false);
}

void UICoopEditSlot::InitUserData() {
    _deck_buttons.clear();
    _deck_cards.clear();
    _basic_cards.clear();
    _special_cards.clear();
    _slot_count = CoopPvEManager::deckSize();
    // No tab has this index, so the next OnBtnTier() isn't taken for a tap on the open tab.
    _current_select_tier = -1;
    resetData_();
}

void UICoopEditSlot::resetData_() {
    _next_update_time_special_card = 0;
    _current_select_btn = nullptr;
    _current_slot_info = nullptr;
    _list_coop_slot_info.clear();
    _call_slot_change = false;
    setShown(save_indicator, false);
}

void UICoopEditSlot::Show() {
    background->SnapScreen();
    // loadDecks() appends to the list, so the old decks must be gone before it.
    resetData_();
    loadDecks();
    const int deck_count = static_cast<int>(_list_coop_slot_info.size());
    Item_UIBtn::fillDeckButtons(_deck_buttons, deck_count, source_deck_button, root_deck_buttons,
                                [this](Ref<Item_UIBtn> button) { OnBtnClickDeck(button); });
    // No deck is chosen yet, so this first fill treats no card as being in the deck; choosing the
    // deck below fills the list again.
    OnBtnTier(tier_taps.at(1));
    // Needs the buttons and decks from above. With a deck id beyond the count no deck is chosen,
    // and taps on cards do nothing.
    if (const int deck_id = userData().getCoopCurrentDeckID(); deck_id <= deck_count)
        OnBtnClickDeck(_deck_buttons.at(deck_id - 1));
    UIBase::Show();
}

void UICoopEditSlot::loadDecks() {
    for (int deck_id = 1; deck_id <= RefCoopPvEConfig::GetValueInt(GameConst::CoopPvE::Config::deck_count); ++deck_id) {
        const auto& deck = _list_coop_slot_info.emplace_back(makeShared<CoopSlotInfo>(deck_id));
        for (int slot = 1; slot <= _slot_count; ++slot) {
            const auto saved = userData().getCoopDeckSlot(deck_id, slot);
            // Both sides start equal, with 0 for an empty place, so that a later difference
            // between them is the player's change.
            deck->addPrevSlot(slot, saved ? saved->card_ref_id : 0);
            deck->addCurSlot(slot, saved ? saved->card_ref_id : 0);
        }
    }
}

void UICoopEditSlot::onFrame() {
    // Zero means that the lent cards aren't on view. Otherwise the times are redrawn about once a
    // second instead of each frame.
    if (_next_update_time_special_card == 0 || engine::now() <= _next_update_time_special_card) return;
    _next_update_time_special_card = engine::now() + 1;
    for (const auto& card : _special_cards)
        if (card->active()) card->refreshChangeTime();
}

void UICoopEditSlot::OnBtnClickDeck(Ref<Item_UIBtn> button) {
    afterSaving([this, button] { changeDeck_(button); });
}

void UICoopEditSlot::changeDeck_(Ref<Item_UIBtn> button) {
    if (_current_select_btn) _current_select_btn->showState(Item_UIBtn::state_deselect);
    _current_select_btn = button;
    button->showState(Item_UIBtn::state_select);
    // The deck that is left gets this call before the pointer moves on, whether its save succeeded
    // or there was nothing to save.
    if (_current_slot_info) _current_slot_info->refreshSlot();
    // Buttons count from 1 like the deck ids, the list from 0: button 3 opens element 2.
    _current_slot_info = _list_coop_slot_info.at(button->index() - 1);
    // Settles which toast the next successful save shows; an entirely empty deck gives false.
    _is_change_mode = std::ranges::any_of(cardsToSave(*_current_slot_info), [](int id) { return id != 0; });
    refreshDeckCard_();
    refreshTier_();
}

void UICoopEditSlot::refreshDeckCard_() {
    if (!_current_slot_info) return;
    const auto tapped = [this](Ref<UICoopCardItem> slot) { OnBtnClickCurrentDeckCard(slot); };
    for (const auto& [slot, card_id] : _current_slot_info->dic_cur_slot) {
        // Slots count from 1, views from 0. Taking the view by slot keeps a card in its place even
        // when the places before it are empty.
        const auto view = _deck_cards.take(slot - 1, source_deck_card, root_current_deck);
        // An id without a RefActor row is drawn as an empty place too.
        if (const auto card = card_id != 0 ? RefActor::GetActor(card_id) : nullptr)
            view->setup(card, tapped);
        else
            view->setupEmpty(slot, tapped);
    }
}

void UICoopEditSlot::OnBtnTier(Ref<UICoopEditSlot_TierTap> tab) {
    // A tap on the open tab leaves the waiting card and the scroll position alone.
    if (tab->index == _current_select_tier) return;
    _current_select_tier = tab->index;
    for (const auto& other : tier_taps) other->DeSelectTier();
    tab->SelectTier();
    refreshTier_();
}

void UICoopEditSlot::refreshTier_() {
    // The rows are about to be refilled, so the selected view may soon show another card; the
    // selection has to go first.
    _item_select_card = nullptr;
    refreshApplyButton();
    const bool lent = _current_select_tier == lent_cards_tab;
    root_special_list->setActive(lent);
    root_tier_list->setActive(!lent);
    // Starts the countdown of onFrame() for the lent cards and stops it for the tiers.
    _next_update_time_special_card = lent ? engine::now() + 1 : 0;
    if (lent)
        refreshTierTap_SpecialCard_();
    else if (_current_select_tier > 0)
        refreshTierTap_Card_(_current_select_tier);
    // The layout is rebuilt before scrolling, so the position applies to the new length of the
    // list.
    engine::rebuild(scroll_cards->content);
    scroll_cards->setVerticalPosition(1);
    setSlotLights(false);
}

// Lists the cards the player may use first, then the rest of the tier without a callback. Cards in
// the deck are left out of both. With 8 allowed, 2 of them in the deck, and 4 others, rows 0 to 9
// are filled.
void UICoopEditSlot::refreshTierTap_Card_(int tier) {
    Rows<RefActor> allowed, others;
    CoopPvEManager_Client::getPlayerActors(tier, allowed);
    RefData_Extention::getListActor_Tier(tier, others, true, false);
    // The second query can return allowed cards as well; without this they would be listed twice.
    std::erase_if(others, [&](const auto& card) { return std::ranges::count(allowed, card->id, &RefActor::id); });

    // Runs on through both calls of the lambda, so the second group follows the first in the same
    // pool.
    int shown = 0;
    const auto list = [&](Rows<RefActor>& cards, const UICoopCardItem::Callback& tapped) {
        sortByRarity(cards);
        for (const auto& card : cards)
            if (!isInDeck(card->id)) _basic_cards.take(shown++, source_basic_card, root_tier_list)->setup(card, tapped);
    };
    list(allowed, [this](Ref<UICoopCardItem> card) { OnBtnClickSelectableCard(card); });
    list(others, {});
    // Rows left over from a longer list would otherwise stay visible.
    _basic_cards.hideFrom(shown);
}

// Unlike in the tier lists, a lent card that is in the deck stays listed and is marked as used.
void UICoopEditSlot::refreshTierTap_SpecialCard_() {
    int shown = 0;
    const auto list = [&](int type, const Row<RefActor>& card) {
        const auto view = _special_cards.take(shown++, source_special_card, root_special_list);
        view->setup(type, card, [this](Ref<UICoopCardItem> tapped) { OnBtnClickSelectableCard(tapped); });
        view->refreshUseState(isInDeck(card->id));
    };
    if (const auto daily = userData().getCoopDailyCardActor()) list(UICoopCardItem_Special::item_type_daily, daily);
    Rows<RefActor> of_season;
    userData().getCoopSeasonCardActors(of_season);
    for (const auto& card : of_season) list(UICoopCardItem_Special::item_type_season, card);
    _special_cards.hideFrom(shown);
}

void UICoopEditSlot::refreshApplyButton() {
    setShown(apply_effect, hasChanges());
    setGrayEach({btn_save_deck->node()->get<Image>()}, !hasChanges());
}

void UICoopEditSlot::setSlotLights(bool on) {
    for (const auto& slot : _deck_cards) slot->refreshEffectLightState(on);
}

// With an empty place in the deck the card goes there at once. In a full deck it is marked and
// waits for a tap on the card to replace; a second tap on it takes the mark away.
void UICoopEditSlot::OnBtnClickSelectableCard(Ref<UICoopCardItem> card) {
    if (!_current_slot_info) return;
    if (const int empty = _current_slot_info->getCurFirstEmptySlot(); empty != -1)
        return addSelectCard(empty, card->ref_id());
    if (_item_select_card) _item_select_card->refreshSelectEffect(false);
    _item_select_card = _item_select_card == card ? nullptr : card;
    if (_item_select_card) card->refreshSelectEffect(true);
    // Lit slots tell the player that a tap on the deck will now replace a card.
    setSlotLights(static_cast<bool>(_item_select_card));
}

void UICoopEditSlot::OnBtnClickCurrentDeckCard(Ref<UICoopCardItem> slot) {
    // An empty place with no card waiting has nothing to put in or take out.
    if (!_current_slot_info || (!_item_select_card && !slot->ref_actor())) return;
    // A filled view is found by its card, an empty one by its own slot number. With no card
    // waiting, id 0 is put in, which removes the card from the deck.
    addSelectCard(slot->ref_actor() ? _current_slot_info->getSlotIndex(slot->ref_id()) : slot->slot_index,
                  _item_select_card ? _item_select_card->ref_id() : 0);
}

void UICoopEditSlot::addSelectCard(int slot, int card_id) {
    _current_slot_info->addCurSlot(slot, card_id);
    refreshDeckCard_();
    // Also ends the selection, and brings a removed card back into its tier list.
    refreshTier_();
}

void UICoopEditSlot::OnBtnChangeDCard(Ref<UICoopCardItem_Special> item) {
    if (item->item_type != UICoopCardItem_Special::item_type_daily) return;
    // Takes whatever arguments it is given, so it can serve as the callback and also be called
    // directly with none.
    const auto confirm = whileAlive(this, [this](auto&&...) { confirmDailyCardChange(); });
    if (PartialBuyItemManager_Client::CheckPurchasePossible(CoopPvEManager_Client::daily_card_change_payment_type(),
                                                            CoopPvEManager_Client::daily_card_change_payment_amount(),
                                                            confirm, {}))
        confirm();
}

void UICoopEditSlot::confirmDailyCardChange() {
    using Prices = CoopPvEManager_Client;
    // The icon may arrive later, so the popup is built in its callback; the request follows when
    // the player confirms there.
    Icons::GetPaymentIcon(Prices::daily_card_change_payment_type(), Prices::daily_card_change_payment_ref_id(),
                          whileAlive(this, [this](Shared<Sprite> icon) {
                              UIPopupRoot::SpawnPopup(
                                  UIPopupRoot::ConfirmPayment, uiText("CO_OP_DAILY_CARD_CHANGE_BTN"),
                                  uiText("CO_OP_DAILY_CARD_CHANGE_DESC", userData().getCoopDailyCardActor()->GetName()),
                                  whileAlive(this, [this] { callChangeDailyCard(); }), {},
                                  {.ruby_count = Prices::daily_card_change_payment_amount(), .payment_icon = icon});
                          }));
}

void UICoopEditSlot::callChangeDailyCard() {
    HttpClient::CoopPvE_DailyCardReset(underLock(this, {.then = [this] { showNewDailyCard(); }}));
}

void UICoopEditSlot::showNewDailyCard() {
    // All loaded decks are treated, not just the chosen one, because the former card may be in
    // several. This comes before the redraws, which read the slots.
    for (const auto& deck : _list_coop_slot_info)
        deck->isChangeSlotCard() ? deck->dropReturnedCards() : deck->refreshSlot();
    refreshTier_();
    refreshDeckCard_();
}

void UICoopEditSlot::OnBtnSaveDeck() {
    // Nothing is to follow the save; without changes no request is sent.
    afterSaving([] {});
}

void UICoopEditSlot::OnBtnClose() {
    afterSaving([this] { hideUI_(); });
}

// Runs the action at once when nothing has changed, otherwise after the server's answer, even if
// the save failed.
void UICoopEditSlot::afterSaving(std::function<void()> action) {
    if (hasChanges())
        callChangeSlot(std::move(action));
    else
        action();
}

void UICoopEditSlot::callChangeSlot(std::function<void()> callback) {
    // Sets the flag and tests its old value in one step, so a second tap can't send the deck
    // twice.
    if (std::exchange(_call_slot_change, true)) return;
    setShown(save_indicator, true);
    // Keeps hold of this deck for the answer, since _current_slot_info may be null or another deck
    // by then.
    const Shared<CoopSlotInfo> deck = _current_slot_info;
    // Must come before the slots are read, for both the request and the copy kept for the answer.
    deck->dropReturnedCards();
    HttpClient::CoopPvEDeckSave(
        deck->deck_id, cardsToSave(*deck),
        whileAlive(this, [this, deck, sent = deck->dic_cur_slot, callback](const MsgPackMessage& answer) {
            setShown(save_indicator, false);
            _call_slot_change = false;
            if (userData().PostProcess(answer)) {
                // What was sent counts as saved, not what is there now. If slot 2 was sent with
                // card 15 and has since got 18, the deck still counts as changed.
                deck->dic_prev_slot = sent;
                // The first save of a deck that was empty shows the second text; from then on it
                // is the first.
                inform(std::exchange(_is_change_mode, true) ? "COMMON_TOAST_DONE" : "COMMON_TOAST_SAVE");
            } else {
                tellFailure(answer);
            }
            refreshApplyButton();
            callback();
        }));
}

// Also when another tab or a match puts it away.
void UICoopEditSlot::onDisabled() {
    // The user data may already be gone when the screen is put away, so its existence is tested
    // before it is used.
    if (UserDataManager::is_instance_created() && userData().game_data() && hasChanges()) callChangeSlot([] {});
}

void UICoopEditSlot::hideUI_() {
    // Cleared before Hide(), so that hasChanges() is false and onDisabled() doesn't send the deck
    // again after a failed save.
    _current_slot_info = nullptr;
    Hide();
    TurnOnManager::Show_UI();
    _current_select_tier = -1;
}

}  // namespace tarnhold
