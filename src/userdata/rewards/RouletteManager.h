/*
 * Holds the player's roulettes and the rewards on their wheels, as the server syncs them. The
 * constructor ties both maps to their sync paths, and a reward belongs to the roulette with the
 * same roulette_id. UpdateRemainTime is handed over with the first map to turn the remaining ticks
 * into a moment on the client's clock.
 */
#pragma once

#include "core/util/Util.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserRoulette : MultiRowDataBase {
    int slot_id = 0;
    int roulette_id = 0;
    int seed_id = 0;
    int board_id = 0;
    int daily_free_roulette_count = 0;
    int daily_roulette_count = 0;
    int times_roulette_count = 0;
    int bonus_roulette_count = 0;
    int bonus_roulette_sequence = 0;
    // Relative to the answer it came with; available_remain_time() gives what is left now.
    std::int64_t roulette_available_remain_time_tick = 0;
    COLUMNS(UserRoulette, slot_id, roulette_id, seed_id, board_id, daily_free_roulette_count, daily_roulette_count,
            times_roulette_count, bonus_roulette_count, bonus_roulette_sequence, roulette_available_remain_time_tick)

    int GetSlotId() const override { return slot_id; }
    void UpdateRemainTime() { _available_time = Util::FutureFromNow(roulette_available_remain_time_tick); }
    TimeSpan available_remain_time() const { return timeUntil(_available_time); }

private:
    // Not a column: it is set by UpdateRemainTime alone.
    DateTime _available_time;
};

// A reward on the wheel.
struct UserRouletteSlot : MultiRowDataBase {
    // The key in the map. roulette_slot_id and view_sequence are separate numbers and can't be
    // used to look up a row.
    int slot_id = 0;
    int roulette_id = 0;
    int roulette_slot_id = 0;
    int view_sequence = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    COLUMNS(UserRouletteSlot, slot_id, roulette_id, roulette_slot_id, view_sequence, reward_type, reward_ref_id,
            reward_amount)

    int GetSlotId() const override { return slot_id; }
};

class RouletteManager : public SyncHandler {
public:
    RouletteManager() {
        hold("/user/roulette", dic_user_roulette, &UserRoulette::UpdateRemainTime);
        hold("/user/roulette/slot", dic_user_roulette_slot);
    }

    const RowMap<UserRoulette>& dic_roulette() const { return dic_user_roulette; }
    const RowMap<UserRouletteSlot>& dic_roulette_slot() const { return dic_user_roulette_slot; }

    RowMap<UserRoulette> dic_user_roulette;
    RowMap<UserRouletteSlot> dic_user_roulette_slot;
};

}  // namespace tarnhold
