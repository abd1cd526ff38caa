#pragma once

#include <vector>

#include "refdata/store/RefDataItem.h"

namespace tarnhold {

struct RefRangeHitColumns : RefDataItem {
    int type = 0;
    int sub_index = 0;
    IntFloat range_ratio;
    IntFloat damage_ratio;
    FIELDS(RefRangeHitColumns, type, sub_index, range_ratio, damage_ratio)

    int GetKey() const override { return sub_index + type * 10; }
};

// One ring of an area hit: its share of the range and of the damage.
struct RefRangeHit : RefRangeHitColumns {
    FIELDS_OF(RefRangeHit, RefRangeHitColumns)

    using Rings = Rows<RefRangeHit>;

    void PostLink_Static() override;

    // The rings of a type from the inner one outwards, or null. Type 0 counts as 1.
    static const Rings* GetRangeHit(int type, bool use_challenge_data);
    static int compare_hit(const RefRangeHit& a, const RefRangeHit& b);
    static void sortRings(OrderedMap<int, Rings>& range_map);

    static inline OrderedMap<int, Rings> range_map;
    LINKED(range_map)
};

}  // namespace tarnhold
