#pragma once

#include "core/math/IntFloat.h"

namespace tarnhold {

// The parameters of one group of rune options, summed over the hero's runes.
class RuntimeRuneOption {
public:
    explicit RuntimeRuneOption(int option_id_ = 0) : option_id(option_id_) {}

    IntFloat AppliableValue1() const { return IntFloat(sum_param1); }
    IntFloat AppliableValue2() const { return IntFloat(sum_param2); }
    IntFloat AppliableValue3() const { return IntFloat(sum_param3); }

    int option_id;  // of the group
    float sum_param1 = 0;
    float sum_param2 = 0;
    float sum_param3 = 0;
};

}  // namespace tarnhold
