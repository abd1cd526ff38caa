#pragma once

#include <string>
#include <utility>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefVIP : RefDataItem {
    int level = 0;
    int point = 0;
    int icon_step = 0;
    std::string icon;
    FIELDS(RefVIP, level, point, icon_step, icon)

    int GetKey() const override { return level; }
};

struct RefVIPAttendance : RefDataItem {
    int day = 0;
    int vip_point = 0;
    FIELDS(RefVIPAttendance, day, vip_point)

    int GetKey() const override { return day; }
};

struct RefVIPBenefits : RefDataItem {
    int level = 0;
    float victory_gold_max = 0;
    float season_point = 0;
    float battlepass_mission = 0;
    float daily_product_slot = 0;
    float coop_token_max = 0;
    float coop_ticket_max = 0;
    float safebox_time_max = 0;
    float match_reward_gold_add = 0;
    float match_reward_token_add = 0;
    float daily_buy_ticket_limit = 0;
    FIELDS(RefVIPBenefits, level, victory_gold_max, season_point, battlepass_mission, daily_product_slot,
           coop_token_max, coop_ticket_max, safebox_time_max, match_reward_gold_add, match_reward_token_add,
           daily_buy_ticket_limit)

    int GetKey() const override { return level; }
};

struct RefVIPPackagePieceItem : RefDataItem {
    int key = 0;
    int id = 0;  // the piece
    int item_id = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefVIPPackagePieceItem, key, id, item_id, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }

    static Rows<RefVIPPackagePieceItem> getItems(int id);
};

struct RefVIPPackagePiece : RefDataItem {
    int id = 0;
    int expand_days = 0;
    int mail_string_type_title = 0;
    int mail_string_id_title = 0;
    int mail_string_type_body = 0;
    int mail_string_id_body = 0;
    std::string icon_image;
    FIELDS(RefVIPPackagePiece, id, expand_days, mail_string_type_title, mail_string_id_title, mail_string_type_body,
           mail_string_id_body, icon_image)

    int GetKey() const override { return id; }
    void PostLink() override { list_piece_item = RefVIPPackagePieceItem::getItems(id); }

    Rows<RefVIPPackagePieceItem> list_piece_item;
};

struct RefMemberShip : RefDataItem {
    int membership_id = 0;
    int max_days = 0;
    int max_count = 0;
    FIELDS(RefMemberShip, membership_id, max_days, max_count)

    int GetKey() const override { return membership_id; }
};

struct RefMemberShipSlot : RefDataItem {
    int key = 0;
    int membership_id = 0;
    int days = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefMemberShipSlot, key, membership_id, days, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return key; }

    // number of slots, sum of their rewards
    static std::pair<int, int> GetTotalDayAndAmountMemebership(int shop_id);
};

}  // namespace tarnhold
