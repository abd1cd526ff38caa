#pragma once

#include <cstdint>
#include <string>

#include "core/Fields.h"

namespace tarnhold {

// One season of its type: the seq-th of a year.
struct SeasonSequence {
    std::int32_t type = 0;
    std::int32_t year = 0;
    std::int32_t seq = 0;
    std::int64_t begin_time = 0;

    std::string ToString() const {
        return "SeasonSequence : season_type[" + std::to_string(type) + "] year[" + std::to_string(year) + "], seq[" +
               std::to_string(seq) + "]";
    }

    FIELDS(SeasonSequence, type, year, seq, begin_time)
};

}  // namespace tarnhold
