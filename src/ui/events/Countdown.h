#pragma once

#include "core/time/DateTime.h"

namespace tarnhold::events {

// An event without an end has a far-off date in its table. Nobody wants to see that counted down.
inline bool isOpenEnded(TimeSpan left) {
    return left.totalDays() > 365;
}

}  // namespace tarnhold::events
