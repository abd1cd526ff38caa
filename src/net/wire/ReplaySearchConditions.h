#pragma once

#include <cstdint>

#include "core/Fields.h"

namespace tarnhold {

// Which replays are wanted; -1 is any.
struct ReplaySearchConditions {
    std::int32_t league_id = 0;
    std::int32_t map_id = 0;
    std::int32_t hero_id = 0;
    std::int32_t match_result = 0;
    std::int32_t search_begin_index = 0;  // of the first one in the answer
    FIELDS(ReplaySearchConditions, league_id, map_id, hero_id, match_result, search_begin_index)
};

}  // namespace tarnhold
