#pragma once

#include <utility>

#include "core/base/OrderedMap.h"
#include "refdata/store/RefDataItem.h"

namespace tarnhold {

// Gold for a match, and how much of it a day.
struct RefMatchRewardByDaily : RefDataItem {
    int key = 0;
    int match_type = 0;
    int league_id = 0;
    int daily_reward_gold_limit = 0;
    float reward_gold_amount = 0;
    FIELDS(RefMatchRewardByDaily, key, match_type, league_id, daily_reward_gold_limit, reward_gold_amount)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    static constexpr int SubFindKey(int match_type, int league_id) { return league_id + match_type * 100; }
    static Row<RefMatchRewardByDaily> get(int match_type, int league_id);
    // 0 without a row
    static float getRewardAmount(int match_type, int league_id);
    static float getCooPRewardAmountFromWaveID(int league_id, int wave_id);
    static float getCooPRewardMinAmountFromWaveID(int league_id) { return getCooPRewardAmountFromWaveID(league_id, 1); }

    static inline OrderedMap<int, Row<RefMatchRewardByDaily>> hashed_daily_rewards;
    LINKED(hashed_daily_rewards)
};

// Card-pack points for each wave, from this row's wave up to the next row's.
struct RefMatchRewardByWave : RefDataItem {
    int key = 0;
    int match_type = 0;
    int league_id = 0;
    int wave = 0;
    float reward_cardpack_point = 0;
    FIELDS(RefMatchRewardByWave, key, match_type, league_id, wave, reward_cardpack_point)

    int GetKey() const override { return key; }
    void PostLink_Static() override;

    // The next row of the same match type, or null.
    Ptr<const RefMatchRewardByWave> _next_ref;
    int _pre_acc_point = 0;  // what all waves before this row's earn

    // Waves past the last row, and before the first one, have the last.
    static Row<RefMatchRewardByWave> FindMatchRewardInfo(int match_type, int current_wave);
    static int GetPointFromWave(int match_type, int current_wave);
    // after so many waves: the points so far, and those of the next wave
    static std::pair<int, int> CalculateWaveReward_AccAndNextPoint_FromRunWave(int match_type, int current_wave);

    static inline OrderedMap<int, Rows<RefMatchRewardByWave>> _dic_reward_by_wave;  // by match type, then wave
    LINKED(_dic_reward_by_wave)
};

struct RefMatchRewardByStreak : RefDataItem {
    int key = 0;
    int match_type = 0;
    int streak = 0;
    float reward_gold_bonus_ratio = 0;
    FIELDS(RefMatchRewardByStreak, key, match_type, streak, reward_gold_bonus_ratio)

    int GetKey() const override { return key; }
};

}  // namespace tarnhold
