/*
 * Works out match gold and card-pack points from tables that are first indexed by match type.
 * Linking sorts the wave rows and stores running totals in them, so a later query finds one row
 * and needs no summing over earlier ones. Co-op gold builds on the wave points.
 */
#include "refdata/modes/RefMatchReward.h"

#include <algorithm>

#include "core/constants/Const.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

namespace {

int points(const RefMatchRewardByWave& row) {
    return toInt32(row.reward_cardpack_point);
}

}  // namespace

void RefMatchRewardByDaily::PostLink_Static() {
    hashed_daily_rewards.clear();
    for (const auto& [key, row] : allRows<RefMatchRewardByDaily>())
        hashed_daily_rewards.add(SubFindKey(row->match_type, row->league_id), row);
}

Row<RefMatchRewardByDaily> RefMatchRewardByDaily::get(int match_type, int league_id) {
    return hashed_daily_rewards.get(SubFindKey(match_type, league_id));
}

float RefMatchRewardByDaily::getRewardAmount(int match_type, int league_id) {
    const auto row = get(match_type, league_id);
    return row ? row->reward_gold_amount : 0;
}

// The wave's points times the league's gold amount: 3 points at 1.5 give 4.5. Wave 0 has no points
// and gives 0.
float RefMatchRewardByDaily::getCooPRewardAmountFromWaveID(int league_id, int wave_id) {
    constexpr int coop = GameConst::MatchType::co_op_pve;
    const auto row = get(coop, league_id);
    if (!row) return 0;
    return static_cast<float>(RefMatchRewardByWave::GetPointFromWave(coop, wave_id)) * row->reward_gold_amount;
}

void RefMatchRewardByWave::PostLink_Static() {
    _dic_reward_by_wave.clear();
    for (const auto& [key, row] : allRows<RefMatchRewardByWave>()) _dic_reward_by_wave[row->match_type].push_back(row);
    for (auto& [type, rows] : _dic_reward_by_wave) {
        std::stable_sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) { return a->wave < b->wave; });
        int earned = 0;
        for (std::size_t i = 1; i < rows.size(); ++i) {
            RefMatchRewardByWave& before = linking(rows[i - 1]);
            // Adds what the waves of the row before earn. With 10 points from wave 1, 20 from wave
            // 5 and a third row at wave 10, the totals are 0, 40 and 140.
            earned += (rows[i]->wave - before.wave) * points(before);
            linking(rows[i])._pre_acc_point = earned;
            before._next_ref = rows[i].get();
        }
    }
}

Row<RefMatchRewardByWave> RefMatchRewardByWave::FindMatchRewardInfo(int match_type, int current_wave) {
    const auto* rows = _dic_reward_by_wave.find(match_type);
    if (current_wave == 0 || !rows) return {};
    // The last row has no _next_ref and never matches here; the return below covers it.
    for (const auto& row : *rows)
        if (row->_next_ref && row->wave <= current_wave && current_wave < row->_next_ref->wave) return row;
    return rows->back();
}

int RefMatchRewardByWave::GetPointFromWave(int match_type, int current_wave) {
    const auto row = FindMatchRewardInfo(match_type, current_wave);
    return row ? points(*row) : 0;
}

std::pair<int, int> RefMatchRewardByWave::CalculateWaveReward_AccAndNextPoint_FromRunWave(int match_type,
                                                                                          int current_wave) {
    const auto next = current_wave == 0 ? nullptr : FindMatchRewardInfo(match_type, current_wave + 1);
    if (!next) return {0, 0};
    // Adds the waves already run within the row. In the example above, after wave 6 that is 40 +
    // (7 - 5) * 20 = 80, and wave 7 earns 20.
    return {next->_pre_acc_point + (current_wave + 1 - next->wave) * points(*next), points(*next)};
}

}  // namespace tarnhold
