/*
 * Counts down, draw by draw, how long each recently chosen kind stays out.
 */
#include "match/sim/modes/challenge/PreviousUnits.h"

#include "match/StateHash.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

void PreviousUnits::afterDraw(const int* selected, int wave_sequence) {
    const auto wave = RefDataManager::GetRefData<RefChallengeModeWave>(wave_sequence);
    if (selected && wave) _dic_prev_unit.set(*selected, wave->prev_unit_count);
    // The new entry is counted down at once: 2 becomes 1, then 0 after the next draw and -1 after
    // the second, which removes it. It walks by slot because entries vanish on the way.
    for (std::size_t at = 0; at < _dic_prev_unit.slots(); ++at)
        if (auto* unit = _dic_prev_unit.slot(at); unit && --unit->value < 0) _dic_prev_unit.remove(unit->key);
}

void PreviousUnits::hashState(StateHash& hash) const {
    for (const auto& [ref_id, count] : _dic_prev_unit) hash.add(ref_id, count);
}

}  // namespace tarnhold
