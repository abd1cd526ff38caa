#pragma once

#include <cstdint>

#include "core/util/Util.h"

namespace tarnhold::server {

// The game server's time, in milliseconds since 1970. Its days begin at the hour at which it was first started, so that
// no test ever runs into a midnight by chance.
class Clock {
public:
    static constexpr std::int64_t second = 1000, minute = 60 * second, hour = 60 * minute, day = 24 * hour,
                                  month = 30 * day;

    std::int64_t now() const { return Util::UnixTimestampFromDateTime(DateTime::utcNow()); }
    // 0 on the first day
    int today() const { return static_cast<int>((now() - start) / day); }
    std::int64_t nextDay() const { return start + (today() + 1) * day; }

    std::int64_t start = now();
};

}  // namespace tarnhold::server
