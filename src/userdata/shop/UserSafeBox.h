#pragma once

#include <cstdint>

#include "core/util/Util.h"
#include "userdata/sync/UserDataBase.h"

namespace tarnhold {

// A box that fills with gold as time passes.
struct UserSafeBox : UserDataBase {
    int level = 0;
    DateTime latest_gold_get_time;
    float decimal_point_acc = 0;              // fractions of gold that were left over
    std::int64_t remain_next_event_tick = 0;  // until it can be emptied
    std::int64_t elpased_event_tick = 0;      // since it began to fill
    COLUMNS(UserSafeBox, level, latest_gold_get_time, decimal_point_acc, remain_next_event_tick, elpased_event_tick)

    void UpdateClientSyncTime() {
        _redable_time_remain = Util::FutureFromNow(remain_next_event_tick);
        _synced_mine_begin_time = Util::FutureFromNow(toInt64(-1.0 * elpased_event_tick));
    }
    TimeSpan remain_reward_time() const { return timeUntil(_redable_time_remain); }
    DateTime synced_mine_begin_time() const { return _synced_mine_begin_time; }
    TimeSpan mining_time() const { return -timeUntil(_synced_mine_begin_time); }

private:
    DateTime _redable_time_remain, _synced_mine_begin_time;
};

}  // namespace tarnhold
