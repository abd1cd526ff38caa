/*
 * Finds the play-time rewards that apply to a season and tells how the player stands with each. A
 * season becomes one integer key, is matched against the keys of the reward rows, and is split
 * back into the pair that filters them. Play times are counted in frames throughout.
 */
#include "ui/modes/challenge/Challenge_Extention.h"

#include <algorithm>

#include "core/time/FrameTime.h"
#include "refdata/store/RefDataManager.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"

namespace tarnhold {

int Challenge_Extention::MakeCheckKey(const RefChallengeModeAccTimeReward& row) {
    return row.season();
}

Challenge_Extention::Season Challenge_Extention::getCheckSeasonSeq(int season_year, int season_seq) {
    std::vector<int> keys;
    // Takes one key per row, so a season with several rewards is listed several times.
    for (const auto& [id, row] : allRows<RefChallengeModeAccTimeReward>()) keys.push_back(row->season());
    // The key is split at the thousands: 2024003 gives year 2024, sequence 3. A sequence therefore
    // has to stay below 1000.
    return DecompositionKey(RefChallengeModeAccTimeReward::seasonThatPays(keys, MakeCheckKey(season_year, season_seq)));
}

Rows<RefChallengeModeAccTimeReward> Challenge_Extention::GetAccTimeRewards(int season_year, int season_seq) {
    const Season season = getCheckSeasonSeq(season_year, season_seq);
    return rowsWhere<RefChallengeModeAccTimeReward>(
        [&](const auto& row) { return Season(row.season_year, row.season_seq) == season; });
}

std::pair<int, int> Challenge_Extention::getAccTime(const RefChallengeModeAccTimeReward& row) {
    // Whole seconds only; 200 seconds give {3, 20}.
    const int seconds = row.season_acc_play_time / FrameTime::per_second;
    return {seconds / 60, seconds % 60};
}

int Challenge_Extention::getRewardState(const RefChallengeModeAccTimeReward& row) {
    const auto challenge = userData().challenge_mode_data_manager();
    const auto season = challenge->GetSeasonData();
    // A player without a season record counts as having played 0 frames. Reaching the threshold
    // exactly is enough.
    if ((season ? season->season_play_time_acc : 0) < row.season_acc_play_time) return not_reached;
    // A taken reward is recognised by its threshold, not by an id.
    for (const auto& [slot, taken] : challenge->dic_user_acc_time_reward)
        if (taken->season_acc_play_time == row.season_acc_play_time) return received;
    return claimable;
}

}  // namespace tarnhold
