#include "ui/modes/challenge/Challenge_Extention.h"

#include <algorithm>

#include "refdata/modes/RefChallengeMode.h"
#include "refdata/store/RefDataManager.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/modes/ChallengeModeDataManager.h"

namespace tarnhold {

int Challenge_Extention::MakeCheckKey(const RefChallengeModeAccTimeReward& row) {
    return MakeCheckKey(row.season_year, row.season_seq);
}

Challenge_Extention::Season Challenge_Extention::getCheckSeasonSeq(int season_year, int season_seq) {
    const int key = MakeCheckKey(season_year, season_seq);
    std::vector<int> keys;
    for (const auto& [id, row] : allRows<RefChallengeModeAccTimeReward>())
        if (!std::ranges::count(keys, MakeCheckKey(*row))) keys.push_back(MakeCheckKey(*row));
    if (key == 0 || keys.empty()) return {0, 0};
    if (std::ranges::count(keys, key)) return DecompositionKey(key);
    const auto before =
        std::ranges::adjacent_find(keys, [key](int first, int next) { return first <= key && key < next; });
    return DecompositionKey(before == keys.end() ? keys.back() : *before);
}

Rows<RefChallengeModeAccTimeReward> Challenge_Extention::GetAccTimeRewards(int season_year, int season_seq) {
    const Season season = getCheckSeasonSeq(season_year, season_seq);
    return rowsWhere<RefChallengeModeAccTimeReward>(
        [&](const auto& row) { return Season(row.season_year, row.season_seq) == season; });
}

std::pair<int, int> Challenge_Extention::getAccTime(const RefChallengeModeAccTimeReward& row) {
    return {row.season_acc_play_time / 600, row.season_acc_play_time / 10 % 60};
}

int Challenge_Extention::getRewardState(const RefChallengeModeAccTimeReward& row) {
    const auto challenge = userData().challenge_mode_data_manager();
    const auto season = challenge->GetSeasonData();
    if ((season ? season->season_play_time_acc : 0) < row.season_acc_play_time) return not_reached;
    for (const auto& [slot, taken] : challenge->dic_user_acc_time_reward)
        if (taken->season_acc_play_time == row.season_acc_play_time) return received;
    return claimable;
}

}  // namespace tarnhold
