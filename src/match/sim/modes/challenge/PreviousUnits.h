#pragma once

#include "core/base/OrderedMap.h"
#include "match/Forward.h"

namespace tarnhold {

// The kinds of units that a challenge's next draws leave out, since they came a short while ago.
class PreviousUnits {
public:
    bool contains(int ref_id) const { return _dic_prev_unit.contains(ref_id); }
    // The kind drawn for that wave, if any, stays out for as many draws as the wave says.
    void afterDraw(const int* selected, int wave_sequence);
    void hashState(StateHash& hash) const;

private:
    OrderedMap<int, int> _dic_prev_unit;  // for how many more draws
};

}  // namespace tarnhold
