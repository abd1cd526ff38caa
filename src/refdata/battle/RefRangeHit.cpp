/*
 * Groups the rings of area hits by type, orders them from the inside out and serves them,
 * preferring challenge data on request. Linking must have run before a lookup. The list handed out
 * belongs to the static map and must not be kept past the next linking, which clears it.
 */
#include "refdata/battle/RefRangeHit.h"

#include <algorithm>

#include "core/base/Log.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

int RefRangeHit::compare_hit(const RefRangeHit& a, const RefRangeHit& b) {
    // Negative, 0 or positive, as in strcmp; sub_index alone decides.
    return a.sub_index < b.sub_index ? -1 : a.sub_index > b.sub_index ? 1 : 0;
}

void RefRangeHit::PostLink_Static() {
    range_map.clear();
    for (const auto& [key, row] : allRows<RefRangeHit>()) range_map[row->type].push_back(row);
    // Rows arrive in table order, so the rings must be sorted before anyone walks them.
    sortRings(range_map);
}

// Works on the map it is given, not on the static one of the same name, so other ring maps can be
// sorted the same way.
void RefRangeHit::sortRings(OrderedMap<int, Rings>& range_map) {
    for (auto& [type, rings] : range_map)
        std::stable_sort(rings.begin(), rings.end(),
                         [](const auto& a, const auto& b) { return compare_hit(*a, *b) < 0; });
}

const RefRangeHit::Rings* RefRangeHit::GetRangeHit(int type, bool use_challenge_data) {
    // Done before both lookups, so that the challenge table is asked for type 1 as well.
    if (type == 0) type = 1;
    if (use_challenge_data) {
        if (const Rings* rings = RefChallengeRangeHit::GetRangeHit(type)) return rings;
        logWarning("Use Challenge Data : RangeHit null!null!null!null!null! type : " + std::to_string(type));
    }
    return range_map.find(type);
}

}  // namespace tarnhold
