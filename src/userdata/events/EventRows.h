#pragma once

#include <cstdint>

#include "core/util/Util.h"
#include "userdata/sync/SlotRow.h"

// The player's part in timed events. A "tick" is the milliseconds that were left when the row came.

namespace tarnhold {

struct RefEventPanelRuby;

struct EventRow : SlotRow {
    int event_id = 0;

    bool isEmpty() const { return event_id == 0; }
};

// ---- events with a currency: it drops in one window of time, and is spent in another

struct EventCurrencyRow : EventRow {
    int count = 0;
    std::int64_t event_shop_remain_time_tick_beg = 0;
    std::int64_t event_shop_remain_time_tick_end = 0;
    std::int64_t event_drop_remain_time_tick_beg = 0;
    std::int64_t event_drop_remain_time_tick_end = 0;

    TimeSpan remain_begin_time() const { return timeUntil(_begin_time); }
    TimeSpan remain_end_time() const { return timeUntil(_end_time); }
    bool isShopOpen() const { return remain_begin_time() <= TimeSpan() && remain_end_time() > TimeSpan(); }

protected:
    void fixWindows() {
        _begin_time = Util::FutureFromNow(event_shop_remain_time_tick_beg);
        _end_time = Util::FutureFromNow(event_shop_remain_time_tick_end);
        _begin_drop_time = Util::FutureFromNow(event_drop_remain_time_tick_beg);
        _end_drop_time = Util::FutureFromNow(event_drop_remain_time_tick_end);
    }

    DateTime _begin_time, _end_time, _begin_drop_time, _end_drop_time;
};

struct UserEventCoin : EventCurrencyRow {
    COLUMNS(UserEventCoin, slot_id, event_id, count, event_shop_remain_time_tick_beg, event_shop_remain_time_tick_end,
            event_drop_remain_time_tick_beg, event_drop_remain_time_tick_end)

    void UpdateRenewTime() { fixWindows(); }
    DateTime RemainEndTime() const { return _end_time; }
    TimeSpan remain_end_drop_time() const { return timeUntil(_end_drop_time); }
};

// Tokens open the cells of a board.
struct UserEventToken : EventCurrencyRow {
    int pick_reward_ref_id = 0;  // the prize that the player has chosen
    int pick_sequence = 0;
    int status = 0;
    int count_today = 0;
    std::int64_t next_update_remain_time_tick = 0;
    COLUMNS(UserEventToken, slot_id, event_id, pick_reward_ref_id, pick_sequence, status, count, count_today,
            event_shop_remain_time_tick_beg, event_shop_remain_time_tick_end, event_drop_remain_time_tick_beg,
            event_drop_remain_time_tick_end, next_update_remain_time_tick)

    void UpdateTime() {
        fixWindows();
        _next_update_remain_time = Util::FutureFromNow(next_update_remain_time_tick);
    }
    TimeSpan remain_begin_time_drop() const { return timeUntil(_begin_drop_time); }
    TimeSpan remain_end_time_drop() const { return timeUntil(_end_drop_time); }
    TimeSpan remain_next_update_time() const { return timeUntil(_next_update_remain_time); }

private:
    DateTime _next_update_remain_time;
};

// A cell of the board.
struct UserEventTokenMetrix : EventRow {
    int pos_x = 0;
    int pos_y = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    COLUMNS(UserEventTokenMetrix, slot_id, event_id, pos_x, pos_y, reward_type, reward_ref_id, reward_amount)
};

// What the board of a level hides, and how often it was found.
struct UserEventTokenReward : EventRow {
    int level_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int reward_count_cur = 0;
    int reward_count_max = 0;
    COLUMNS(UserEventTokenReward, slot_id, event_id, level_id, reward_type, reward_ref_id, reward_amount,
            reward_count_cur, reward_count_max)
};

struct UserEventTokenRewardPick : EventRow {
    int pick_reward_ref_id = 0;
    int pick_reward_count = 0;
    COLUMNS(UserEventTokenRewardPick, slot_id, event_id, pick_reward_ref_id, pick_reward_count)
};

// ---- events around purchases

// The first purchases of each ruby product bring more rubies.
struct UserEventRuby : EventRow {
    int purchase_count_1 = 0, purchase_count_2 = 0, purchase_count_3 = 0;
    int purchase_count_4 = 0, purchase_count_5 = 0, purchase_count_6 = 0;
    std::int64_t event_remain_time_tick_beg = 0;
    std::int64_t event_remain_time_tick_end = 0;
    COLUMNS(UserEventRuby, slot_id, event_id, purchase_count_1, purchase_count_2, purchase_count_3, purchase_count_4,
            purchase_count_5, purchase_count_6, event_remain_time_tick_beg, event_remain_time_tick_end)

    void UpdateDateTime() {
        _event_start_datetime = Util::FutureFromNow(event_remain_time_tick_beg);
        _event_end_datetime = Util::FutureFromNow(event_remain_time_tick_end);
    }
    TimeSpan Remain() const { return timeUntil(_event_end_datetime); }
    bool is_run() const { return _event_start_datetime <= DateTime::utcNow() && Remain() > TimeSpan(); }
    // Returns none unless it runs.
    Row<RefEventPanelRuby> GetValidRefEventPanelRuby() const;
    // Whether it runs, and a pack still brings the player more.
    bool hasBonus() const;

private:
    DateTime _event_start_datetime, _event_end_datetime;
};

struct UserEventIAPFirst : EventRow {
    int complete = 0;  // the player has made a first purchase
    int received = 0;  // and taken its reward
    std::int64_t event_begin_remain_time_tick = 0;
    std::int64_t event_end_remain_time_tick = 0;
    COLUMNS(UserEventIAPFirst, slot_id, event_id, complete, received, event_begin_remain_time_tick,
            event_end_remain_time_tick)

    DateTime end_remain_time;

    void UpdateRefreshTime() { end_remain_time = Util::FutureFromNow(event_end_remain_time_tick); }
    TimeSpan refresh_remain_time() const { return timeUntil(end_remain_time); }
};

struct UserEventIAPACC : EventRow {
    float acc_price = 0;  // the money spent during it
    std::int64_t event_begin_remain_time_tick = 0;
    std::int64_t event_end_remain_time_tick = 0;
    COLUMNS(UserEventIAPACC, slot_id, event_id, acc_price, event_begin_remain_time_tick, event_end_remain_time_tick)
};

// The reward for that sum was taken.
struct UserEventIAPACCReward : EventRow {
    float acc_price = 0;
    COLUMNS(UserEventIAPACCReward, slot_id, event_id, acc_price)
};

// A chain of packages that are sold one after the other.
struct UserEventSequalPackage : SlotRow {
    int package_id = 0;
    int product_sequence = 0;
    int bonus_recevied = 0;
    std::int64_t sales_time_remain_tick = 0;
    COLUMNS(UserEventSequalPackage, slot_id, package_id, product_sequence, bonus_recevied, sales_time_remain_tick)

    DateTime next_remain_time;

    void UpdateRefreshTime() { next_remain_time = Util::FutureFromNow(sales_time_remain_tick); }
    TimeSpan refresh_remain_time() const { return timeUntil(next_remain_time); }
    bool isEmpty() const { return package_id == 0; }
};

}  // namespace tarnhold
