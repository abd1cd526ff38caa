/*
 * Declares the editor for co-op decks and the tabs above its card list. A tab passes its tap to
 * the window, which redraws the list for that tab. Edits stay in the chosen CoopSlotInfo until
 * callChangeSlot() sends them, and one flag keeps a second save from starting meanwhile.
 * InitUserData() has to run before Show(), as it sets the number of slots to load.
 */
#pragma once

#include <functional>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "userdata/modes/CoopPvEManager_Client.h"

namespace tarnhold {

class Item_UIBtn;
class UICoopCardItem;
class UICoopCardItem_Special;

// One tab of the card list. It knows its look and its index; which tab is open is kept by the
// window.
class UICoopEditSlot_TierTap : public Component {
public:
    // Compared with _current_select_tier: 0 opens the lent cards, a higher number is the tier
    // itself.
    int index = 0;
    Ref<Node> select_base;
    Ref<Text> txt_title;
    Ref<Image> img_arrow;

    void SelectTier() { showState(0); }
    void DeSelectTier() { showState(1); }
    void OnBtnTap();

    FIELDS(UICoopEditSlot_TierTap, index, select_base, txt_title, img_arrow)
    BUTTONS(UICoopEditSlot_TierTap, OnBtnTap)

private:
    void showState(int state);
};

// Fills the co-op decks. A changed deck is saved when the player applies it, takes another deck or leaves.
class UICoopEditSlot : public UIWindow<UICoopEditSlot> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Node> root_deck_buttons, root_current_deck, root_tier_list, root_special_list;
    Ref<Item_UIBtn> source_deck_button;
    // Patterns for the places of the deck and for the rows of a tier.
    Ref<UICoopCardItem> source_deck_card, source_basic_card;
    Ref<UICoopCardItem_Special> source_special_card;
    Ref<ScrollView> scroll_cards;
    std::vector<Ref<UICoopEditSlot_TierTap>> tier_taps;  // the lent cards, then the tiers
    Ref<Button> btn_save_deck;
    Ref<Node> apply_effect, save_indicator;

    void InitSingleton() override;
    void InitUserData() override;
    void Show() override;
    void onFrame() override;
    void onDisabled() override;

    void OnBtnClickDeck(Ref<Item_UIBtn> button);
    void OnBtnTier(Ref<UICoopEditSlot_TierTap> tab);
    void OnBtnClickSelectableCard(Ref<UICoopCardItem> card);
    void OnBtnClickCurrentDeckCard(Ref<UICoopCardItem> slot);
    // Puts out the lights but leaves the waiting card selected.
    void OnBtnHideSelectRoot() { setSlotLights(false); }
    void OnBtnChangeDCard(Ref<UICoopCardItem_Special> item);
    void OnBtnSaveDeck();
    void OnBtnClose();

    // Nothing, and no callback, while another save is under way.
    void callChangeSlot(std::function<void()> callback);
    // Called once the player has confirmed the price; a successful change leads to
    // showNewDailyCard().
    void callChangeDailyCard();
    // The server has taken the former one out of the decks.
    void showNewDailyCard();

    FIELDS(UICoopEditSlot, background, root_deck_buttons, root_current_deck, root_tier_list, root_special_list,
           source_deck_button, source_deck_card, source_basic_card, source_special_card, scroll_cards, tier_taps,
           btn_save_deck, apply_effect, save_indicator)
    BUTTONS(UICoopEditSlot, OnBtnHideSelectRoot, OnBtnSaveDeck, OnBtnClose)

private:
    void resetData_();
    void loadDecks();
    void changeDeck_(Ref<Item_UIBtn> button);
    void refreshDeckCard_();
    // Ends the selection and refills the open tab, so it must follow each change of the deck's
    // cards.
    void refreshTier_();
    void refreshTierTap_Card_(int tier);
    void refreshTierTap_SpecialCard_();
    void refreshApplyButton();
    void setSlotLights(bool on);
    void addSelectCard(int slot, int card_id);
    void confirmDailyCardChange();
    // The action may run much later, or not at all if a save is already under way.
    void afterSaving(std::function<void()> action);
    void hideUI_();
    // False without a chosen deck, which is how hideUI_() prevents another save.
    bool hasChanges() const { return _current_slot_info && _current_slot_info->isChangeSlotCard(); }
    bool isInDeck(int card_id) const { return _current_slot_info && _current_slot_info->getSlotIndex(card_id) != -1; }

    // A default until InitUserData() reads the real size.
    int _slot_count = 6;
    std::vector<Shared<CoopSlotInfo>> _list_coop_slot_info;  // by deck id - 1
    // Shared with the list, so edits made here are still there when the list is gone through.
    Shared<CoopSlotInfo> _current_slot_info;
    Ref<Item_UIBtn> _current_select_btn;
    // -1 while no tab is open.
    int _current_select_tier = -1;
    Ref<UICoopCardItem> _item_select_card;  // waits for the card that it replaces
    // True from the request until its answer, whatever the result.
    bool _call_slot_change = false;
    bool _is_change_mode = false;  // the deck had a card already
    // Compared with engine::now(); 0 turns the updates off.
    double _next_update_time_special_card = 0;
    PooledRows<Item_UIBtn> _deck_buttons;
    PooledRows<UICoopCardItem> _deck_cards, _basic_cards;
    PooledRows<UICoopCardItem_Special> _special_cards;
};

}  // namespace tarnhold
