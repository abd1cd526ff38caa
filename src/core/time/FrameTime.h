#pragma once

#include <cstdint>

#include "core/math/IntFloat.h"

namespace tarnhold {

// Seconds and logic frames outside of a match room, which has a timer of its own. The lobby sets the
// values each time it starts; until then they are what it sets.
struct FrameTime {
    static constexpr std::int32_t per_second = 10;

    static inline std::int32_t frame = 0;
    static inline float interval = 0.1f;
    static inline IntFloat interval_ifloat{0.1f};

    // rounded up
    static std::int32_t TimeToFrame(float seconds);
    static std::int32_t TimeToFrame(IntFloat seconds);
    // the nearest, halves to even
    static std::int32_t TimeToFrameRound(float seconds);
    static std::int32_t TimeToFrameRound(IntFloat seconds);
    static float FrameToTime(std::int32_t frames);
    static std::int32_t FutureFrameRound(float seconds) { return frame + TimeToFrameRound(seconds); }
    static std::int32_t FutureFrameRound(IntFloat seconds) { return frame + TimeToFrameRound(seconds); }
};

}  // namespace tarnhold
