/*
 * Keeps the player's co-op state: the main row with the season, the chosen deck and the daily
 * offers, then the decks, their slots, the records by hero and the best decks. Decks and slots are
 * separate tables joined by deck_id, and CheckRedayDeck counts a deck's filled slots to see
 * whether it can be played. Empty rows are marked by a zero id, so code that walks the maps has to
 * test for them.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/util/Util.h"
#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserCoopPvE : UserDataBase {
    // The deck in use, matching deck_id in the deck and slot rows.
    int deck_id = 0;
    int season_year = 0;
    int season_seq = 0;
    int daily_free_play_count = 0;
    int daily_free_play_card = 0;    // may be played today without owning it; 0: none
    int daily_buy_ticket_count = 0;  // purchases left today
    std::int64_t daily_free_card_next_update_remain_time_tick = 0;
    std::int64_t daily_ticket_next_update_remain_time_tick = 0;
    COLUMNS(UserCoopPvE, deck_id, season_year, season_seq, daily_free_play_count, daily_free_play_card,
            daily_buy_ticket_count, daily_free_card_next_update_remain_time_tick,
            daily_ticket_next_update_remain_time_tick)

    DateTime daily_free_card_next_update_remain_time;
    // Both points in time are derived and so left out of COLUMNS. They mean nothing until
    // RefreshNextUpdateTime has run.
    DateTime daily_ticket_next_update_remain_time;

    // Belongs right after new ticks have come. With one hour left at 10:00 it gives 11:00; run
    // again at 10:30 on the same ticks, it would give 11:30.
    void RefreshNextUpdateTime() {
        daily_free_card_next_update_remain_time = Util::FutureFromNow(daily_free_card_next_update_remain_time_tick);
        daily_ticket_next_update_remain_time = Util::FutureFromNow(daily_ticket_next_update_remain_time_tick);
    }
};

struct UserCoopPvEDeck : SlotRow {
    // Names the deck, while slot_id names the row; 0 marks a row without a deck.
    int deck_id = 0;
    std::string deck_name;
    int deck_force_change_notice = 0;  // GameConst::CoopPvE::DeckChangesNoticeType
    COLUMNS(UserCoopPvEDeck, slot_id, deck_id, deck_name, deck_force_change_notice)

    bool isEmptySlot() const { return deck_id == 0; }
};

// One place of one deck. The inherited slot_id tells the rows apart, and deck_slot_id is the place
// within the deck.
struct UserCoopPvEDeckSlot : SlotRow {
    int deck_id = 0;
    int deck_slot_id = 0;  // its place in the deck, from 1
    int card_ref_id = 0;
    COLUMNS(UserCoopPvEDeckSlot, slot_id, deck_id, deck_slot_id, card_ref_id)

    bool isEmptySlot() const { return deck_id == 0; }
    // Differs from isEmptySlot: a row may belong to a deck while its place still has no card.
    bool isEmptyCard() const { return card_ref_id == 0; }
};

// Totals and best result with one hero. CoopPvEManager_Client compares best_wave to find the
// player's best record.
struct UserCoopPvERecord : SlotRow {
    int hero_ref_id = 0;
    std::int64_t play_count_acc = 0;
    std::int64_t play_time_acc = 0;
    std::int64_t play_wave_acc = 0;
    std::int64_t best_match_id = 0;
    std::int64_t best_wave = 0;
    COLUMNS(UserCoopPvERecord, slot_id, hero_ref_id, play_count_acc, play_time_acc, play_wave_acc, best_match_id,
            best_wave)

    bool isEmptySlot() const { return hero_ref_id == 0; }
};

// One card of the best deck that the player has used with a hero.
struct UserCoopPvERecordBestDeck : SlotRow {
    // Hero and card must both be set for the row to count; level and skin play no part in that.
    int hero_ref_id = 0;
    int card_ref_id = 0;
    int card_level = 0;
    int skin_ref_id = 0;
    COLUMNS(UserCoopPvERecordBestDeck, slot_id, hero_ref_id, card_ref_id, card_level, skin_ref_id)

    bool isEmptySlot() const { return hero_ref_id == 0 || card_ref_id == 0; }
};

// Co-op: two players against waves, with decks of their own.
class CoopPvEManager : public SyncHandler {
public:
    CoopPvEManager();

    // Whether all its places have a card.
    bool CheckRedayDeck(int deck_id) const;
    // Read from the reference config at each call, so callers shouldn't assume a fixed number.
    static int deckSize();

    // CoopPvEManager_Client reads through this without a test, so the row must have come before
    // its methods are used.
    Shared<UserCoopPvE> user_coop_pve;
    RowMap<UserCoopPvEDeck> dic_user_coop_pve_deck;
    RowMap<UserCoopPvEDeckSlot> dic_user_coop_pve_deck_slot;
    RowMap<UserCoopPvERecord> dic_user_coop_pve_record;
    RowMap<UserCoopPvERecordBestDeck> dic_user_coop_pve_record_best_deck;

    const auto& CoopPvE() const { return user_coop_pve; }
    const auto& CoopPvEDeck() const { return dic_user_coop_pve_deck; }
    const auto& CoopPvEDeckSlot() const { return dic_user_coop_pve_deck_slot; }
    const auto& CoopPvERecord() const { return dic_user_coop_pve_record; }
    const auto& CoopPvERecordBestDeck() const { return dic_user_coop_pve_record_best_deck; }
};

}  // namespace tarnhold
