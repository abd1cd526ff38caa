#pragma once

#include <vector>

#include "refdata/modes/RefCoopPvE.h"
#include "userdata/modes/CoopPvEManager.h"

namespace tarnhold {

struct CardItem;

// What the co-op screens and the set-up of a match derive from the rows. Lists that are handed in are appended to.
class CoopPvEManager_Client : public UserDataKeeper {
public:
    static constexpr int any_tier = -1;

    // ---- the card of the day, and those of the season

    Row<RefActor> getDailyCardActor() const;
    bool checkDailyCard(int ref_id) const;
    TimeSpan daily_card_reset_remain_time() const;
    static int daily_card_change_payment_type();
    static int daily_card_change_payment_ref_id();
    static int daily_card_change_payment_amount();

    Rows<RefCoopPvESeasonCard> getSeasonCards() const;
    bool checkSeasonCard(int ref_id) const;
    // without the banned ones
    void getSeasonCardActors(Rows<RefActor>& list) const;

    // At which the card fights for this player.
    int getCardLevel(int ref_id) const;
    // Those of the player's cards that may come along; the bosses that may appear.
    static void getPlayerActors(int tier, RowList<CardItem>& list);
    static void getPlayerActors(int tier, Rows<RefActor>& list);
    static void getBossList(Rows<RefActor>& list);

    // ---- decks

    int current_deck_id() const;
    void getCoopPveDecks(RowList<UserCoopPvEDeck>& list) const;
    void getCoopPveDeckSlots(int deck_id, RowList<UserCoopPvEDeckSlot>& list) const;
    // With empty slots in the places that have no row.
    void getCoopPveDeckSlots2(int deck_id, RowList<UserCoopPvEDeckSlot>& list) const;
    Shared<UserCoopPvEDeckSlot> getDeckSlot(int deck_id, int slot_id) const;
    static Shared<UserCoopPvEDeckSlot> makeEmptyCardSlot(int deck_id, int slot_id);
    static bool compare_deck(const Shared<UserCoopPvEDeck>& a, const Shared<UserCoopPvEDeck>& b);
    static bool compare_deck_slot(const Shared<UserCoopPvEDeckSlot>& a, const Shared<UserCoopPvEDeckSlot>& b);

    // ---- records

    Shared<UserCoopPvERecord> getBestRecord() const;
    // The cards beside the hero.
    void getBestDecks(int hero_id, std::vector<int>& list) const;
};

// One deck in the editor: its cards by place, as saved and as edited. 0 is an empty place.
class CoopSlotInfo {
public:
    explicit CoopSlotInfo(int id = -1) : deck_id(id) {}

    void resetSlot() { dic_prev_slot = dic_cur_slot = {}; }
    void addPrevSlot(int position, int card) { dic_prev_slot.set(position, card); }
    void addCurSlot(int position, int card) { dic_cur_slot.set(position, card); }
    // Both as the hub has the deck now, with as many places as before.
    void refreshSlot();
    // The edit was saved.
    void refreshPrevID();
    // What is neither the player's nor lent any more leaves the edit.
    void dropReturnedCards();

    bool isChangeSlotCard() const;
    // -1 without such a place
    int getSlotIndex(int card) const;
    int getCurFirstEmptySlot() const { return getSlotIndex(0); }

    int deck_id;
    OrderedMap<int, int> dic_prev_slot, dic_cur_slot;
};

}  // namespace tarnhold
