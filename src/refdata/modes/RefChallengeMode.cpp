/*
 * Prepares the challenge waves for lookup and picks the season whose time rewards apply. Linking
 * gathers the waves, indexes them by field event and notes when mana support ends; checkFieldEvent
 * relies on the sorted index.
 */
#include "refdata/modes/RefChallengeMode.h"

#include <algorithm>

namespace tarnhold {

void RefChallengeModeWave::PostLink_Static() {
    mana_support_stop_time = 0;
    _dic_field_event.clear();
    list_wave.clear();
    for (const auto& [id, row] : allRows<RefChallengeModeWave>()) {
        // The latest start among the waves with mana_state 1 wins; without such a wave it stays 0.
        if (row->mana_state == 1) mana_support_stop_time = std::max(mana_support_stop_time, row->start_time);
        if (row->field_event != 0) _dic_field_event[row->field_event].push_back(row->wave_id);
        list_wave.push_back(row);
    }
    std::stable_sort(list_wave.begin(), list_wave.end(),
                     [](const auto& a, const auto& b) { return a->wave_id < b->wave_id; });
    // checkFieldEvent searches by halves, which needs ascending ids.
    for (auto& [event, waves] : _dic_field_event) std::sort(waves.begin(), waves.end());
}

const std::vector<int>* RefChallengeModeWave::getFieldEvent(int event_type) {
    return _dic_field_event.find(event_type);
}

bool RefChallengeModeWave::checkFieldEvent(int event_type, int wave_id) {
    const std::vector<int>* waves = getFieldEvent(event_type);
    return waves && std::binary_search(waves->begin(), waves->end(), wave_id);
}

int RefChallengeModeAccTimeReward::seasonThatPays(const std::vector<int>& seasons, int season) {
    if (season == 0 || seasons.empty()) return 0;
    if (std::ranges::count(seasons, season)) return season;
    // Finds the listed season just before a gap: with 1, 4 and 8, season 6 gives 4, and season 9
    // falls through to the last, 8.
    const auto before =
        std::ranges::adjacent_find(seasons, [season](int first, int next) { return first <= season && season < next; });
    return before == seasons.end() ? seasons.back() : *before;
}

}  // namespace tarnhold
