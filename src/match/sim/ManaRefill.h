#pragma once

#include "core/math/IntFloat.h"

namespace tarnhold {

// What a source pays at each refill: 0 the castle, 1 a mine, 2 an enchanted mine, at boost level 0 to 2.
// 0 for anything else.
IntFloat manaRefillAmount(int type, int boost_level, bool is_3v3_map_style);

}  // namespace tarnhold
