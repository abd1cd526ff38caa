#pragma once

namespace tarnhold {

// For tests with exact times: while this lives, DateTime's clock stands still unless it is moved.
struct StoppedClock {
    StoppedClock();
    ~StoppedClock();
    StoppedClock(const StoppedClock&) = delete;
    StoppedClock& operator=(const StoppedClock&) = delete;
};

}  // namespace tarnhold
