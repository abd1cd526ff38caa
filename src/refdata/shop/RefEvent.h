/*
 * Declares the rows behind timed events: coin, token, burning and ruby events, the lobby banners,
 * purchase rewards and package sales. Panels share a base with the banner's own showing time, and
 * most kinds add the windows of the event itself. Schedules hold a begin and an end, while
 * rewards, products and bonuses name them by event or package id. For packages, linking also fills
 * lists inside the schedule row.
 */
#pragma once

#include <string>

#include "refdata/store/RefDataItem.h"
#include "refdata/store/RuntimeDataItem.h"

namespace tarnhold {

// Time-limited events. kr and en are an event's title.

struct RefEventCoin : RuntimeDataItem {
    int event_id = 0;
    std::string kr;
    std::string en;
    int main_reward_type = 0;
    int main_reward_ref_id = 0;
    int main_payment_type = 0;
    int main_payment_ref_id = 0;
    std::string icon_coin;
    std::string icon_title;
    std::string icon_card;
    FIELDS(RefEventCoin, event_id, kr, en, main_reward_type, main_reward_ref_id, main_payment_type, main_payment_ref_id,
           icon_coin, icon_title, icon_card)

    int GetKey() const override { return event_id; }
};

// One article of a coin event's shop: the payment columns are its price, the reward columns what
// the buyer gets. The key is separate from event_id because an event can have many articles.
struct RefEventCoinShop : RuntimeDataItem {
    int key = 0;
    int event_id = 0;
    int view_sequence = 0;
    std::string icon;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefEventCoinShop, key, event_id, view_sequence, icon, payment_type, payment_ref_id, payment_amount,
           reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// Keyed by event_id, so an event has one row here, while it can have many in RefEventTokenPick.
struct RefEventToken : RuntimeDataItem {
    int event_id = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int daily_gain_limit = 0;
    FIELDS(RefEventToken, event_id, payment_type, payment_ref_id, payment_amount, daily_gain_limit)

    int GetKey() const override { return event_id; }
};

struct RefEventTokenPick : RuntimeDataItem {
    int key = 0;
    int event_id = 0;
    int pick_sequence = 0;
    int pick_reward_ref_id = 0;
    int pick_reward_count = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefEventTokenPick, key, event_id, pick_sequence, pick_reward_ref_id, pick_reward_count, reward_type,
           reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// Files of design tables may hold it too; lookups read the pushed table.
struct RefEventBurning : RuntimeDataItem {
    // refEventBurning looks this up with a panel's id, so it has to equal the id of the
    // RefEventPanelBurning row.
    int event_id = 0;
    std::string kr;
    std::string en;
    int burn_type = 0;  // GameConst::EventBurning::BurnType
    FIELDS(RefEventBurning, event_id, kr, en, burn_type)

    int GetKey() const override { return event_id; }
};

struct RefEventRuby : RuntimeDataItem {
    int event_id = 0;
    std::string kr;
    std::string en;
    FIELDS(RefEventRuby, event_id, kr, en)

    int GetKey() const override { return event_id; }
};

// The banner that announces an event in the lobby; each kind adds its own times.
struct RefEventPanel : RuntimeDataItem {
    // The derived panels inherit GetKey, so this is the key for each of them. For burning and ruby
    // panels it must also be the event_id of the event's row.
    int id = 0;
    int sequence = 0;
    int onclick_type = 0;
    std::string onclick_link;
    int time_show_type = 0;
    DateTime time_show_beg;
    // getActiveTokenList compares this with the current UTC time, so it has to be a UTC moment as
    // well.
    DateTime time_show_end;
    std::string banner_styles;
    FIELDS(RefEventPanel, id, sequence, onclick_type, onclick_link, time_show_type, time_show_beg, time_show_end,
           banner_styles)

    int GetKey() const override { return id; }
};

// Adds no column: the showing time and click action of the base are all it has.
struct RefEventPanelAttendance : RefEventPanel {
    FIELDS_OF(RefEventPanelAttendance, RefEventPanel)
};

struct RefEventPanelBurning : RefEventPanel {
    // The event's own window, apart from time_show_beg and time_show_end, which belong to the
    // banner; the two need not coincide.
    DateTime time_event_beg;
    DateTime time_event_end;
    float bonus_gold_ratio = 0;
    float bonus_token_ratio = 0;
    FIELDS_OF(RefEventPanelBurning, RefEventPanel, time_event_beg, time_event_end, bonus_gold_ratio, bonus_token_ratio)

    Row<RefEventBurning> refEventBurning() const;
};

struct RefEventPanelCoin : RefEventPanel {
    // Shop and drop have separate windows, so the shop can stay open after the coins stop
    // dropping.
    DateTime time_shop_beg;
    DateTime time_shop_end;
    DateTime time_drop_beg;
    DateTime time_drop_end;
    FIELDS_OF(RefEventPanelCoin, RefEventPanel, time_shop_beg, time_shop_end, time_drop_beg, time_drop_end)
};

struct RefEventPanelOnly : RefEventPanel {
    int time_event_type = 0;
    DateTime time_event_beg;
    DateTime time_event_end;
    FIELDS_OF(RefEventPanelOnly, RefEventPanel, time_event_type, time_event_beg, time_event_end)
};

struct RefEventPanelToken : RefEventPanel {
    DateTime time_shop_beg;
    DateTime time_shop_end;
    DateTime time_drop_beg;
    DateTime time_drop_end;
    FIELDS_OF(RefEventPanelToken, RefEventPanel, time_shop_beg, time_shop_end, time_drop_beg, time_drop_end)

    // those that are still shown
    static void getActiveTokenList(Rows<RefEventPanelToken>& list_token);
    // Builds the whole list to see whether it is empty; a caller that needs the panels too can
    // call getActiveTokenList alone.
    static bool checkValidPanelEvent();
};

struct RefEventPanelRuby : RefEventPanel {
    int version = 0;
    DateTime time_event_beg;
    DateTime time_event_end;
    float bonus_ruby_ratio_1 = 0;  // one a ruby product
    float bonus_ruby_ratio_2 = 0;
    float bonus_ruby_ratio_3 = 0;
    float bonus_ruby_ratio_4 = 0;
    float bonus_ruby_ratio_5 = 0;
    float bonus_ruby_ratio_6 = 0;
    // The numbered columns come in sets of six. A seventh would need a member in each set and a
    // place in the FIELDS_OF list.
    int purchase_limit_1 = 0;
    int purchase_limit_2 = 0;
    int purchase_limit_3 = 0;
    int purchase_limit_4 = 0;
    int purchase_limit_5 = 0;
    int purchase_limit_6 = 0;
    int is_ratio_1 = 0;
    int is_ratio_2 = 0;
    int is_ratio_3 = 0;
    int is_ratio_4 = 0;
    int is_ratio_5 = 0;
    int is_ratio_6 = 0;
    FIELDS_OF(RefEventPanelRuby, RefEventPanel, version, time_event_beg, time_event_end, bonus_ruby_ratio_1,
              bonus_ruby_ratio_2, bonus_ruby_ratio_3, bonus_ruby_ratio_4, bonus_ruby_ratio_5, bonus_ruby_ratio_6,
              purchase_limit_1, purchase_limit_2, purchase_limit_3, purchase_limit_4, purchase_limit_5,
              purchase_limit_6, is_ratio_1, is_ratio_2, is_ratio_3, is_ratio_4, is_ratio_5, is_ratio_6)

    Row<RefEventRuby> refEventRuby() const;
};

// Keyed by event. Rows of RefEventIAPACCReward name it through event_id, and several can do so,
// each with its own acc_price.
struct RefEventIAPACCSchedule : RefDataItem {
    int event_id = 0;
    DateTime event_begin;
    DateTime event_end;
    FIELDS(RefEventIAPACCSchedule, event_id, event_begin, event_end)

    int GetKey() const override { return event_id; }
};

// A reward for the sum of purchases during the event.
struct RefEventIAPACCReward : RefDataItem {
    int key = 0;
    int event_id = 0;
    float acc_price = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefEventIAPACCReward, key, event_id, acc_price, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// Has the same columns as RefEventIAPACCSchedule, but its rewards in RefEventIAPFirstReward carry
// no sum to reach.
struct RefEventIAPFirstSchedule : RefDataItem {
    int event_id = 0;
    DateTime event_begin;
    DateTime event_end;
    FIELDS(RefEventIAPFirstSchedule, event_id, event_begin, event_end)

    int GetKey() const override { return event_id; }
};

struct RefEventIAPFirstReward : RefDataItem {
    int key = 0;
    int event_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefEventIAPFirstReward, key, event_id, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
};

// One product of a package. PostLink_Static adds the row to the schedule with the same package_id.
struct RefEventSequalPackageProduct : RefDataItem {
    int key = 0;
    int package_id = 0;
    int product_sequence = 0;
    int product_ref_id = 0;
    FIELDS(RefEventSequalPackageProduct, key, package_id, product_sequence, product_ref_id)

    int GetKey() const override { return key; }
    void PostLink_Static() override;
};

// Joins its schedule as a product does, but goes into the bonus list.
struct RefEventSequalPackageBonus : RefDataItem {
    int key = 0;
    int package_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefEventSequalPackageBonus, key, package_id, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }
    void PostLink_Static() override;
};

struct RefEventSequalPackageSchedule : RefDataItem {
    int package_id = 0;
    DateTime event_begin;
    DateTime event_end;
    int view_sequence = 0;
    int sales_time = 0;
    FIELDS(RefEventSequalPackageSchedule, package_id, event_begin, event_end, view_sequence, sales_time)

    int GetKey() const override { return package_id; }

    // These lists are no columns, so FIELDS leaves them out. They start empty and fill up while
    // products and bonuses are linked; linking twice into the same schedule rows would list each
    // entry twice.
    Rows<RefEventSequalPackageProduct> list_ref_sequal_product;
    Rows<RefEventSequalPackageBonus> list_ref_sequal_bonus;
    void addProduct(Row<RefEventSequalPackageProduct> product) {
        list_ref_sequal_product.push_back(std::move(product));
    }
    void addBonus(Row<RefEventSequalPackageBonus> bonus) { list_ref_sequal_bonus.push_back(std::move(bonus)); }
};

}  // namespace tarnhold
