#pragma once

#include <vector>

#include "refdata/store/ConfigRow.h"

namespace tarnhold {

struct RefChallengeModeConfig : ConfigRow<RefChallengeModeConfig> {  // GameConst::ChallengeMode::Config
    FIELDS_OF(RefChallengeModeConfig, ConfigRow)
};

struct RefChallengeModeWave : RefDataItem {
    int wave_id = 0;       // from 1
    float start_time = 0;  // match time in seconds
    int ai_mana = 0;
    int boss = 0;
    int prev_unit_count = 0;  // how many choices leave out the kind of unit chosen here
    int mana_state = 0;       // 1: the player's passive refill ends at this wave's start at the latest
    int field_event = 0;      // GameConst::ChallengeMode::FieldEventType
    FIELDS(RefChallengeModeWave, wave_id, start_time, ai_mana, boss, prev_unit_count, mana_state, field_event)

    int GetKey() const override { return wave_id; }
    void PostLink_Static() override;

    bool isBossWave() const { return boss == 1; }
    // the waves that carry an event, ascending, or null
    static const std::vector<int>* getFieldEvent(int event_type);
    static bool checkFieldEvent(int event_type, int wave_id);

    static inline Rows<RefChallengeModeWave> list_wave;  // by wave_id
    static inline OrderedMap<int, std::vector<int>> _dic_field_event;
    static inline float mana_support_stop_time = -1;  // 0: the refill never stops
    LINKED(list_wave, _dic_field_event, mana_support_stop_time)
};

struct RefChallengeModeSeasonRewards : RefDataItem {
    int rate_id = 0;
    int type = 0;  // GameConst::ChallengeMode::RatingType
    float cutline = 0;
    int reward_type = 0;
    int reward_ref_id = 0;
    int reward_amount = 0;
    FIELDS(RefChallengeModeSeasonRewards, rate_id, type, cutline, reward_type, reward_ref_id, reward_amount)

    int GetKey() const override { return rate_id; }
};

struct RefChallengeModeAccTimeReward : RefDataItem {
    int key = 0;
    int season_year = 0;
    int season_seq = 0;
    int season_acc_play_time = 0;
    int reward_type_0 = 0;
    int reward_ref_id_0 = 0;
    int reward_amount_0 = 0;
    int reward_amount_view_option_0 = 0;
    FIELDS(RefChallengeModeAccTimeReward, key, season_year, season_seq, season_acc_play_time, reward_type_0,
           reward_ref_id_0, reward_amount_0, reward_amount_view_option_0)

    int GetKey() const override { return key; }

    static constexpr int seasonKey(int year, int seq) { return year * 1000 + seq; }
    int season() const { return seasonKey(season_year, season_seq); }
    // The season whose rewards count, out of those in the table: this one, or else the one before it. 0: none.
    static int seasonThatPays(const std::vector<int>& seasons, int season);
};

}  // namespace tarnhold
