#pragma once

#include <string_view>

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

// The arena: a run of matches with a deck picked for the run, rewarded by its wins.

struct RefArenaCard : RefDataItem {
    int card_ref_id = 0;
    bool player_ban = false;
    bool ai_ban = false;
    FIELDS(RefArenaCard, card_ref_id, player_ban, ai_ban)

    int GetKey() const override { return card_ref_id; }
};

struct RefArenaConfig : ConfigRow<RefArenaConfig> {
    FIELDS_OF(RefArenaConfig, ConfigRow)

    static float GetFloat(std::string_view name) { return GetValue(name); }
};

struct RefArenaFee : RefDataItem {
    int fee_type = 0;  // 0 is the free entry
    int fee_value = 0;
    int limit_league_id = 0;
    FIELDS(RefArenaFee, fee_type, fee_value, limit_league_id)

    int GetKey() const override { return fee_type; }
};

struct RefArenaReroll : RefDataItem {
    int id = 0;
    int reroll_payment_type = 0;  // GameConst::PaymentType
    int reroll_payment_ref_id = 0;
    int reroll_payment_amount = 0;
    FIELDS(RefArenaReroll, id, reroll_payment_type, reroll_payment_ref_id, reroll_payment_amount)

    int GetKey() const override { return id; }
};

struct RefArenaReward : RefDataItem {
    int id = 0;
    int win_id = 0;  // number of wins
    int fee_type = 0;
    int reward_type = 0;  // GameConst::RewardType
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefArenaReward, id, win_id, fee_type, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold
