/*
 * Keeps the player's arena state as it is synced: the current run, its drafted deck, the match
 * rule, the totals and the best deck. The constructor ties these to their paths, as three single
 * rows and two maps of slots. Nothing is calculated here; the accessors give read access to the
 * same members that the sync paths are tied to.
 */
#pragma once

#include <cstdint>

#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// The player's run.
struct UserArena : UserDataBase {
    int status = 0;
    int win_id = 0;     // its wins
    int fee_type = 0;   // RefArenaFee
    int credit = 0;     // lives
    int reroll_id = 0;  // the next RefArenaReroll
    int daily_free_count = 0;
    // A remaining time as it was received. It ages from then on, and this row doesn't turn it into
    // a point in time.
    std::int64_t daily_free_count_update_remain_time_tick = 0;
    COLUMNS(UserArena, status, win_id, fee_type, credit, reroll_id, daily_free_count,
            daily_free_count_update_remain_time_tick)
};

// Carries just the card, while the rows of the best deck below also name a hero.
struct UserArenaDeck : SlotRow {
    int card_ref_id = 0;
    COLUMNS(UserArenaDeck, slot_id, card_ref_id)
};

struct UserArenaMatchRule : UserDataBase {
    int rule_type = 0;
    int base_range_lo = 0;
    int base_range_hi = 0;
    COLUMNS(UserArenaMatchRule, rule_type, base_range_lo, base_range_hi)
};

// Totals over the runs. 24 wins in 6 runs make 4 a run, but play_count_acc starts at 0, so test it
// before dividing.
struct UserArenaRecord : UserDataBase {
    int win_acc = 0;
    int play_count_acc = 0;  // runs
    int best_win = 0;
    COLUMNS(UserArenaRecord, win_acc, play_count_acc, best_win)
};

struct UserArenaRecordBestDeck : SlotRow {
    int hero_ref_id = 0;
    int card_ref_id = 0;
    COLUMNS(UserArenaRecordBestDeck, slot_id, hero_ref_id, card_ref_id)
};

// The arena: runs of matches with a drafted deck, until the lives are gone.
class ArenaManager : public SyncHandler {
public:
    // A new kind of row needs its own line here besides its member, or no path leads to it.
    ArenaManager() {
        hold("/user/arena", user_arena);
        hold("/user/arena/deck", dic_user_arena_deck);
        hold("/user/arena/match/rule", user_arena_match_rule);
        hold("/user/arena/record", user_arena_record);
        hold("/user/arena/record/best/deck", dic_user_arena_record_best_deck);
    }

    // The single rows are shared pointers that can be empty, so test them before reading through
    // them.
    Shared<UserArena> user_arena;
    RowMap<UserArenaDeck> dic_user_arena_deck;
    Shared<UserArenaMatchRule> user_arena_match_rule;
    Shared<UserArenaRecord> user_arena_record;
    RowMap<UserArenaRecordBestDeck> dic_user_arena_record_best_deck;

    // The return type is written as a reference because plain auto would copy the pointer or the
    // whole map.
    const auto& arena() const { return user_arena; }
    const auto& dic_arena_deck() const { return dic_user_arena_deck; }
    const auto& arena_match_rule() const { return user_arena_match_rule; }
    const auto& arena_record() const { return user_arena_record; }
    const auto& dic_arena_record_best_deck() const { return dic_user_arena_record_best_deck; }
};

}  // namespace tarnhold
