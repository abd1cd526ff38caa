#pragma once

#include "core/math/IntFloat.h"

namespace tarnhold {

// The clock of a match. Seconds become frames in double precision from what is given: 0.3f is four
// frames, an IntFloat of 0.3 is three.
class LogicTimer {
public:
    LogicTimer() = default;
    LogicTimer(int frame_, float interval_, IntFloat interval_ifloat_)
        : frame(frame_), interval(interval_), interval_ifloat(interval_ifloat_) {}

    // The frames that cover the seconds, and the nearest number of frames, halves to even.
    int timeToFrame(float seconds) const;
    int timeToFrame(IntFloat seconds) const;
    int timeToFrameRound(float seconds) const;
    int timeToFrameRound(IntFloat seconds) const;

    template <class Seconds>
    int futureFrame(Seconds seconds) const {
        return frame + timeToFrame(seconds);
    }
    template <class Seconds>
    int futureFrameRound(Seconds seconds) const {
        return frame + timeToFrameRound(seconds);
    }
    float frameToTime(int frames) const;

    int frame = 0;
    float interval = 0.1f;
    IntFloat interval_ifloat = IntFloat::fromRaw(1000);
};

}  // namespace tarnhold
