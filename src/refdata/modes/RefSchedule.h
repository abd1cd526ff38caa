/*
 * Holds the table rows for schedules, scheduled packages and the daily shop, plus the price scale
 * for skipping a wait. The rows are plain data that refer to others by number, and nothing here
 * resolves or checks those references. The one calculation, CalcCost, searches the whole price
 * table at each call.
 */
#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// When a content is open, and how that repeats.
struct RefSchedule : RefDataItem {
    int id = 0;
    int content_type = 0;  // GameConst::Schedule::ContentType
    DateTime begin_time;
    DateTime end_time;
    std::string repeat_type;
    // 0 is also a real hour and minute, so a 0 there does not show whether the table gave a value.
    int begin_month = 0;
    int begin_day = 0;
    int begin_week = 0;
    int begin_hour = 0;
    int begin_minute = 0;
    std::string period_type;
    int period_value = 0;
    FIELDS(RefSchedule, id, content_type, begin_time, end_time, repeat_type, begin_month, begin_day, begin_week,
           begin_hour, begin_minute, period_type, period_value)

    int GetKey() const override { return id; }
};

struct RefScheduledPackage : RefDataItem {
    int product_ref_id = 0;
    int group_ref_id = 0;
    int min_require_league_ref_id = 0;
    // Separate from the purchase_limit of the group; nothing here combines the two.
    int purchase_limit = 0;
    std::string icon;
    // Text, not a number, as is discount in the daily shop.
    std::string bonus_rate;
    std::string str_param1;
    FIELDS(RefScheduledPackage, product_ref_id, group_ref_id, min_require_league_ref_id, purchase_limit, icon,
           bonus_rate, str_param1)

    int GetKey() const override { return product_ref_id; }
};

struct RefScheduledPackageGroup : RefDataItem {
    int id = 0;
    int schedule_content_type = 0;
    int purchase_limit = 0;
    int view_sequence = 0;
    FIELDS(RefScheduledPackageGroup, id, schedule_content_type, purchase_limit, view_sequence)

    int GetKey() const override { return id; }
};

// Has an id of its own, so several products can name the same package.
struct RefScheduledPackageProduct : RefDataItem {
    int id = 0;
    int scheduled_package_ref_id = 0;
    std::string icon;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_value = 0;
    FIELDS(RefScheduledPackageProduct, id, scheduled_package_ref_id, icon, reward_type, reward_ref_id, reward_value)

    int GetKey() const override { return id; }
};

// Keyed by pid, so a product_id may occur in several rows.
struct RefDailyProductShop : RefDataItem {
    int pid = 0;
    int product_id = 0;
    float tier_limit = 0;
    float product_limit = 0;
    int league_ref_id = 0;
    int price_tier = 0;
    float weight_value = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    std::string discount;
    int card_type_logic = 0;
    FIELDS(RefDailyProductShop, pid, product_id, tier_limit, product_limit, league_ref_id, price_tier, weight_value,
           payment_type, payment_ref_id, payment_amount, reward_type, reward_ref_id, reward_amount, discount,
           card_type_logic)

    int GetKey() const override { return pid; }
};

struct RefDailyProductShopUnlockSlot : RefDataItem {
    int slot_id = 0;
    int castle_level = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int max_card_count = 0;
    FIELDS(RefDailyProductShopUnlockSlot, slot_id, castle_level, payment_type, payment_ref_id, payment_amount,
           max_card_count)

    int GetKey() const override { return slot_id; }
};

// One band of the price scale: it grows from base_cost by cost up to this row's minute.
struct RefTime2Cash : RefDataItem {
    int key = 0;
    // The band's upper end; its lower end is the nearest smaller minute in the table, or 0. Bands
    // are found by this value, so the order of the rows and their keys does not matter.
    float minute = 0;  // a share of the whole wait, at most 1
    int cost = 0;
    // The price at the band's lower end. With base_cost 10 and cost 20 between 0.25 and 0.5, a
    // rest of 0.375 costs 10 + 0.5 * 20 = 20, and 0.5 costs 30. The next band carries on without a
    // jump if its base_cost is 30. Fractions are rounded up.
    int base_cost = 0;
    FIELDS(RefTime2Cash, key, minute, cost, base_cost)

    int GetKey() const override { return key; }

    // The price of skipping what remains of a wait, as a share of 1.
    static int CalcCost(double remain_rate);
};

}  // namespace tarnhold
