/*
 * Holds the tables for quests, attendance events and the rewards for returning players. Most of
 * the rows are plain columns with an id as key; attendance rewards combine the event's id with the
 * step. A quest does more: once its columns are read, PostLink derives match_type_mask from
 * cli_match_type, and code that checks match types can use the mask instead of parsing the text.
 */
#pragma once

#include <cstdint>
#include <string>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefQuest : RefDataItem {
    int id = 0;
    int quest_type = 0;  // GameConst::NewQuest::QuestType
    int goal = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    int cli_type = 0;
    // Spaces around a number are accepted, but an empty part, as in "1,,2", makes PostLink throw.
    std::string cli_match_type;  // "1,2"; empty: every match type
    int cond1 = 0;
    int cond2 = 0;
    int cond3 = 0;
    int cond4 = 0;
    int cond5 = 0;
    std::string icon;
    // match_type_mask is left out because it is computed and not read from the table.
    FIELDS(RefQuest, id, quest_type, goal, reward_type, reward_ref_id, reward_amount, cli_type, cli_match_type, cond1,
           cond2, cond3, cond4, cond5, icon)

    int GetKey() const override { return id; }
    // Has to run again if cli_match_type changes, since the mask doesn't follow the text by
    // itself.
    void PostLink() override;

    // the match types that count, as GameConst::MatchType::BitMask
    std::uint32_t match_type_mask = 0xffffffff;
};

struct RefAttendance : RefDataItem {
    int id = 0;  // GameConst::Attendance::ID
    // Not part of the key: there is one row for an id, whatever its revision.
    int revision = 0;
    int type = 0;  // GameConst::Attendance::Type
    DateTime begin_time;
    DateTime end_time;
    int max_step = 0;
    int option_condition = 0;  // GameConst::Attendance::OptCondition
    int option_stepping = 0;
    int option_repeat = 0;
    int option_payment = 0;
    int mail_type = 0;
    int mail_expire_offset_day = 0;
    FIELDS(RefAttendance, id, revision, type, begin_time, end_time, max_step, option_condition, option_stepping,
           option_repeat, option_payment, mail_type, mail_expire_offset_day)

    int GetKey() const override { return id; }
};

// The key is step + id * 10000, so step 7 of event 3 gives 30007. Steps must stay below 10000, or
// they would run into the keys of the next event. MakeKey calls its second argument cnt, but
// GetKey passes step there and not need_cnt.
struct RefAttendanceRewards : RefDataItem {
    int id = 0;
    int step = 0;
    int need_cnt = 0;
    int reward_type = 0;
    int reward_id = 0;
    int reward_amount = 0;
    FIELDS(RefAttendanceRewards, id, step, need_cnt, reward_type, reward_id, reward_amount)

    static constexpr int MakeKey(int id, int cnt) { return cnt + id * 10000; }
    int GetKey() const override { return MakeKey(id, step); }
};

struct RefAttendanceFinishedReward : RefDataItem {
    int id = 0;
    int league_id = 0;
    int type = 0;
    int payment_type = 0;
    int payment_ref_id = 0;
    int payment_amount = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    float discount = 0;
    FIELDS(RefAttendanceFinishedReward, id, league_id, type, payment_type, payment_ref_id, payment_amount, reward_type,
           reward_ref_id, reward_amount, discount)

    int GetKey() const override { return id; }
};

// For players who return after so many days.
struct RefComeback : RefDataItem {
    int id = 0;
    int absence_day = 0;
    int reward_type = 0;
    int reward_id = 0;
    int reward_amount = 0;
    int mail_expire_day_offset = 0;
    FIELDS(RefComeback, id, absence_day, reward_type, reward_id, reward_amount, mail_expire_day_offset)

    int GetKey() const override { return id; }
};

}  // namespace tarnhold
