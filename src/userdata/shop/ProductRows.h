#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "userdata/player/CommonDiscountInfo.h"
#include "userdata/sync/SlotRow.h"

// The rows of the shop that are no packages.

namespace tarnhold {

struct UserShop : UserDataBase {
    int shop_level = 0;
    int shop_exp = 0;
    int next_shop_level = 0;
    int next_shop_exp = 0;
    std::vector<Shared<CommonDiscountInfo>> list_common_discount_info;
    COLUMNS(UserShop, shop_level, shop_exp, next_shop_level, next_shop_exp, list_common_discount_info)
};

// ---- the daily shop and the guild's

// When its wares are replaced.
struct WareShopRow : UserDataBase {
    std::int64_t remain_next_event_tick = 0;

    DateTime next_event_time;

    void PostRecevie() { next_event_time = Util::FutureFromNow(remain_next_event_tick); }
};

struct UserShopDailyProduct : WareShopRow {
    COLUMNS(UserShopDailyProduct, remain_next_event_tick)
};

struct UserShopGuildProduct : WareShopRow {
    COLUMNS(UserShopGuildProduct, remain_next_event_tick)
};

struct WareRow : SlotRow {
    int payment_type = 0;
    int payment_amount = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
};

struct UserShopDailyProductSlot : WareRow {
    int pid = 0;
    bool sold_out = false;
    bool is_unlock = false;
    COLUMNS(UserShopDailyProductSlot, slot_id, pid, payment_type, payment_amount, reward_type, reward_ref_id,
            reward_amount, sold_out, is_unlock)
};

struct UserShopGuildProductSlot : WareRow {
    int pid = 0;
    int remain_purchase_count = 0;
    int purchase_count = 0;  // allowed in all
    COLUMNS(UserShopGuildProductSlot, slot_id, pid, payment_type, payment_amount, reward_type, reward_ref_id,
            reward_amount, remain_purchase_count, purchase_count)
};

// A place on the shop's attendance board.
struct UserShopAttendanceReward : WareRow {
    int id = 0;
    int type = 0;
    int payment_ref_id = 0;
    int sold_out = 0;
    COLUMNS(UserShopAttendanceReward, slot_id, id, type, payment_type, payment_ref_id, payment_amount, reward_type,
            reward_ref_id, reward_amount, sold_out)
};

// ---- purchases in the store

// A ruby product that still has its bonus for the first purchase.
struct UserShopRubyBonus : SlotRow {
    int product_id = 0;
    COLUMNS(UserShopRubyBonus, slot_id, product_id)

    bool isEmpty() const { return product_id == 0; }
};

// A receipt.
struct UserPurchaseRecv : SlotRow {
    std::string purchase_key;  // the store's name of the product
    int client_seq = 0;        // the step of the purchase that the client has reported last
    bool callback = false;     // the store has reported it
    bool recv = false;         // the goods were received
    COLUMNS(UserPurchaseRecv, slot_id, purchase_key, client_seq, callback, recv)
};

}  // namespace tarnhold
