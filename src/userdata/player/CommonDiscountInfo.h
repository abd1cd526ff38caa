/*
 * Carries a discount's rates and remaining ticks, and turns the ticks until its end into a fixed
 * time from which a countdown can be read.
 */
#pragma once

#include <cstdint>

#include "core/base/Fields.h"
#include "core/util/Util.h"

namespace tarnhold {

// A discount inside a row of the premium shop.
struct CommonDiscountInfo {
    int discount_id = 0;
    int discount_type = 0;
    int discount_category = 0;
    int discount_target = 0;
    float gold_discount_rate = 0;
    float cash_discount_rate = 0;
    float next_gold_discount_rate = 0;
    float next_cash_discount_rate = 0;
    std::int64_t discount_begin_remain_tick = 0;
    std::int64_t discount_end_remain_tick = 0;
    FIELDS(CommonDiscountInfo, discount_id, discount_type, discount_category, discount_target, gold_discount_rate,
           cash_discount_rate, next_gold_discount_rate, next_cash_discount_rate, discount_begin_remain_tick,
           discount_end_remain_tick)

    DateTime end_time;

    // Call this once the fields are filled and before reading the remaining time. The ticks count
    // from now, so repeating it later with the same value would move the end further away.
    void UpdateEndTime() { end_time = Util::FutureFromNow(discount_end_remain_tick); }
    TimeSpan discount_end_remain_time() const { return timeUntil(end_time); }
};

}  // namespace tarnhold
