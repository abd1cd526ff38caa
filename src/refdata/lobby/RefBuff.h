#pragma once

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Time-limited advantages of an account.
struct RefBuff : RefDataItem {
    int id = 0;
    int type = 0;  // GameConst::Buff::Type
    bool activate = false;
    int role = 0;  // GameConst::Buff::Role
    int role_period_duration_time_minutes = 0;
    int role_semi_permanent_group_id = 0;
    FIELDS(RefBuff, id, type, activate, role, role_period_duration_time_minutes, role_semi_permanent_group_id)

    int GetKey() const override { return id; }
};

struct RefBuff_MatchRewardBonus : RefDataItem {
    int id = 0;
    float ranked_gold_bonus_win = 0;
    float casual_gold_bonus_win = 0;
    float team3v3_gold_bonus_win = 0;
    FIELDS(RefBuff_MatchRewardBonus, id, ranked_gold_bonus_win, casual_gold_bonus_win, team3v3_gold_bonus_win)

    int GetKey() const override { return id; }
};

struct RefBuff_PreventLeagueDegrade : RefDataItem {
    int id = 0;
    int ranked_prevent_league = 0;
    FIELDS(RefBuff_PreventLeagueDegrade, id, ranked_prevent_league)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold
