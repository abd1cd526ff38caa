/*
 * Defines the rows of the shop's packages as plain data, grouped by how a package is sold. Rows
 * with a time limit share one pattern: an update method turns the span that came into a moment,
 * and later reads measure against that moment, so the tick itself never counts down.
 * PremiumShopManager names the update method when it binds the row's path, which makes it run on
 * arrival. In tables with slots, isEmpty tells a slot that names no package from one in use.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/util/Util.h"
#include "userdata/sync/SlotRow.h"

// How the player stands with each kind of package. A "tick" is the milliseconds that were left when the row came.

namespace tarnhold {

// Declared by name only: ref_shop returns a Row of it and has its body in the .cpp, so this header
// needs no reference data.
struct RefShop;

// ---- sold once

struct UserCrownPackage : UserDataBase {
    int status = 0;
    int step_seq = 0;
    std::int64_t package_end_remain_tick = 0;
    std::vector<int> package_product_ref_id;  // RefShop, one a step
    COLUMNS(UserCrownPackage, status, step_seq, package_end_remain_tick, package_product_ref_id)

    void UpdateEndTime() { _sell_end_time = Util::FutureFromNow(package_end_remain_tick); }
    // The span that is left and not a moment, in spite of the name. It is negative once the sale
    // is over.
    TimeSpan sell_end_time() const { return timeUntil(_sell_end_time); }

private:
    DateTime _sell_end_time;
};

struct UserShopBeginnerPackage : UserDataBase {
    // Fixed here because the row has no column for the package's id.
    static constexpr int package_id = 220;

    int status = 0;
    int step_sequence = 0;
    std::int64_t package_end_remain_tick = 0;
    COLUMNS(UserShopBeginnerPackage, status, step_sequence, package_end_remain_tick)

    void UpdateRenewTime() { _sell_end_time = Util::FutureFromNow(package_end_remain_tick); }
    TimeSpan sell_end_time() const { return timeUntil(_sell_end_time); }

private:
    DateTime _sell_end_time;
};

struct UserShopLegendStarterPackage : UserDataBase {
    static constexpr int packageID = 2015;

    int status = 0;
    std::int64_t package_sales_end_remain_tick = 0;
    COLUMNS(UserShopLegendStarterPackage, status, package_sales_end_remain_tick)

    DateTime endTime;

    void SetEndTime() { endTime = Util::FutureFromNow(package_sales_end_remain_tick); }
    TimeSpan remainTime() const { return timeUntil(endTime); }
};

// ---- by the shop's season

struct UserShopSeason : UserDataBase {
    int season_year = 0;
    int season_seq = 0;
    int season_point = 0;
    int total_season_point = 0;
    COLUMNS(UserShopSeason, season_year, season_seq, season_point, total_season_point)
};

// A group has a count and a limit of its own, apart from those in the product rows. Nothing here
// adds up or compares the two.
struct UserShopSeasonPackageGroup : MultiRowDataBase {
    int group_id = 0;
    int purchase_count = 0;
    int max_purchase_count = 0;
    COLUMNS(UserShopSeasonPackageGroup, group_id, purchase_count, max_purchase_count)

    int GetSlotId() const override { return group_id; }
};

struct UserShopSeasonPackageProduct : MultiRowDataBase {
    int group_id = 0;
    int product_id = 0;
    int purchase_count = 0;
    int max_purchase_count = 0;
    COLUMNS(UserShopSeasonPackageProduct, group_id, product_id, purchase_count, max_purchase_count)

    static int makeKey(int group, int product) { return static_cast<int>(group * 100'000LL + product); }
    // Group 12 and product 345 give slot 1200345. The product must stay below 100,000, or it runs
    // into the next group's keys: group 1 with product 100,000 and group 2 with product 0 both
    // give 200,000. Groups up to 21,473 fit into an int with each product in that range.
    int GetSlotId() const override { return makeKey(group_id, product_id); }
    Row<RefShop> ref_shop() const;
};

// ---- by a schedule

// What the four tables of scheduled packages begin with.
struct SchedulePackageRow : SlotRow {
    int package_id = 0;
    int step_id = 0;
    int group_id = 0;

    // The three ids name a step's group only together, so one zero among them is enough to make
    // the slot empty.
    bool isEmpty() const { return package_id == 0 || step_id == 0 || group_id == 0; }
};

struct UserShopSchedulePackageGroup : SchedulePackageRow {
    int purchase_count = 0;
    COLUMNS(UserShopSchedulePackageGroup, slot_id, package_id, step_id, group_id, purchase_count)
};

struct UserShopSchedulePackage : SchedulePackageRow {
    std::int64_t package_sale_remain_time_tick = 0;
    std::int64_t package_update_remain_time_tick = 0;
    bool future_expired = false;
    COLUMNS(UserShopSchedulePackage, slot_id, package_id, step_id, group_id, package_sale_remain_time_tick,
            package_update_remain_time_tick, future_expired)

    void UpdateTimeData() {
        _package_sale_time = Util::FutureFromNow(package_sale_remain_time_tick);
        _package_update_time = Util::FutureFromNow(package_update_remain_time_tick);
    }
    TimeSpan remain_package_sale_time() const { return timeUntil(_package_sale_time); }
    TimeSpan remain_package_udpate_time() const { return timeUntil(_package_update_time); }
    // Strictly above zero, so the package is no longer active at the very moment its sale ends.
    // Before UpdateTimeData has run, the sale time is the earliest moment and the answer is false.
    // future_expired plays no part in it.
    bool IsActivePackage() const { return remain_package_sale_time() > TimeSpan(); }
    Shared<UserShopSchedulePackageGroup> PackageGroup() const;

private:
    DateTime _package_sale_time, _package_update_time;
};

struct UserShopSchedulePackageProduct : SchedulePackageRow {
    int product_id = 0;
    int purchase_count = 0;
    COLUMNS(UserShopSchedulePackageProduct, slot_id, package_id, step_id, group_id, product_id, purchase_count)

    bool isEmpty() const { return SchedulePackageRow::isEmpty() || product_id == 0; }
};

// The card that a product holds for this player.
struct UserShopSchedulePackageRandCard : SchedulePackageRow {
    // The slot counts as filled only with both a product and a card besides the three ids.
    // card_amount isn't looked at.
    int product_id = 0;
    int card_id = 0;
    int card_amount = 0;
    COLUMNS(UserShopSchedulePackageRandCard, slot_id, package_id, step_id, group_id, product_id, card_id, card_amount)

    bool isEmpty() const { return SchedulePackageRow::isEmpty() || product_id == 0 || card_id == 0; }
};

// ---- by the day

struct UserShopDailyPackage : UserDataBase {
    int package_id = 0;
    int product_id = 0;
    bool sold_out = false;
    std::string banner_cdn_key;
    std::int64_t next_update_remain_time_tick = 0;
    COLUMNS(UserShopDailyPackage, package_id, product_id, sold_out, banner_cdn_key, next_update_remain_time_tick)

    DateTime next_update_time;

    void UpdateUpdateRemainTime() { next_update_time = Util::FutureFromNow(next_update_remain_time_tick); }
    // The row can have come and still name no package, so a caller needs this check as well as the
    // one for null.
    bool isEmpty() const { return package_id == 0; }
};

struct UserShopDailyPackagePack : SlotRow {
    int pack_id = 0;
    int card_slot_id = 0;
    int card_ref_id = 0;
    int card_amount = 0;
    bool picked = false;
    COLUMNS(UserShopDailyPackagePack, slot_id, pack_id, card_slot_id, card_ref_id, card_amount, picked)

    bool isEmpty() const { return pack_id == 0; }
};

// ---- memberships, which pay a reward every day

struct UserShopMemberShip : SlotRow {
    int membership_id = 0;  // RefShop
    int expired = 0;
    int days = 0;               // that have passed
    std::vector<int> days_get;  // whose rewards were granted
    int count = 0;              // periods bought
    std::int64_t next_event_time_remain_tick = 0;
    COLUMNS(UserShopMemberShip, slot_id, membership_id, expired, days, days_get, count, next_event_time_remain_tick)

    DateTime next_refresh_time;

    void UpdateRefreshTime() { next_refresh_time = Util::FutureFromNow(next_event_time_remain_tick); }
    TimeSpan refresh_remain_time() const { return timeUntil(next_refresh_time); }
    // Rests on the flag in the row alone. When next_refresh_time passes, the membership doesn't
    // turn expired here until a row with the flag set comes.
    bool isExpired() const { return expired != 0; }
    bool isEmpty() const { return membership_id == 0; }
};

// One reward on one day of a membership. Whether it was granted is found in days_get of the
// UserShopMemberShip with the same membership_id, by looking for this row's days there.
struct UserShopMemberShipSlot : SlotRow {
    int membership_id = 0;
    int days = 0;  // on which this reward is paid
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    COLUMNS(UserShopMemberShipSlot, slot_id, membership_id, days, reward_type, reward_ref_id, reward_amount)

    bool isEmpty() const { return membership_id == 0; }
};

// ---- for a limited time

struct LimitedPackageRow : SlotRow {
    int package_id = 0;
    int package_sales_count = 0;
    std::int64_t package_sales_remain_time_tick = 0;

    DateTime next_remain_time;

    // Serves both the common and the seasonal table, which are bound with this one method. The
    // moment is the end of the sale.
    void UpdateRefreshTime() { next_remain_time = Util::FutureFromNow(package_sales_remain_time_tick); }
    TimeSpan refresh_remain_time() const { return timeUntil(next_remain_time); }
    bool isEmpty() const { return package_id == 0; }
};

// The base has no column list of its own, so its fields are named again in each of the two derived
// rows.
struct UserShopCommonPackage : LimitedPackageRow {
    COLUMNS(UserShopCommonPackage, slot_id, package_id, package_sales_count, package_sales_remain_time_tick)
};

struct UserShopSeasonalPackage : LimitedPackageRow {
    int product_sequence = 0;
    bool bonus_received = false;
    COLUMNS(UserShopSeasonalPackage, slot_id, package_id, package_sales_count, product_sequence, bonus_received,
            package_sales_remain_time_tick)
};

}  // namespace tarnhold
