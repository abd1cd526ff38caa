#pragma once

#include "core/base/Ptr.h"
#include "refdata/modes/RefCoopPvE.h"

namespace tarnhold {

// A candidate of a weighted draw: its stretch of the line on which the drawn number lies.
class RandomAbility {
public:
    explicit RandomAbility(Row<RefCoopPvEAbility> row) : ref_ability(std::move(row)) {}

    void refreshWeight(int last_min_weight) {
        min_weight = last_min_weight;
        max_weight = last_min_weight + toInt32(ref_ability->weight * 100.0f);
    }
    bool checkSelect(int random_value) const { return min_weight <= random_value && random_value < max_weight; }

    Row<RefCoopPvEAbility> ref_ability;
    int min_weight = 0;
    int max_weight = 0;
};

}  // namespace tarnhold
