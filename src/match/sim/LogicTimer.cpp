/*
 * Divides seconds by the interval, or multiplies frames by it, in double and narrows only the end
 * result.
 */
#include "match/sim/LogicTimer.h"

#include <cmath>

namespace tarnhold {

int LogicTimer::timeToFrame(float seconds) const {
    return toInt32(std::ceil(static_cast<double>(seconds) / static_cast<double>(interval)));
}
int LogicTimer::timeToFrame(IntFloat seconds) const {
    return toInt32(std::ceil(seconds.toDouble() / static_cast<double>(interval)));
}
int LogicTimer::timeToFrameRound(float seconds) const {
    return toInt32(roundHalfEven(static_cast<double>(seconds) / static_cast<double>(interval)));
}
int LogicTimer::timeToFrameRound(IntFloat seconds) const {
    return toInt32(roundHalfEven(seconds.toDouble() / static_cast<double>(interval)));
}

float LogicTimer::frameToTime(int frames) const {
    return static_cast<float>(static_cast<double>(frames) * static_cast<double>(interval));
}

}  // namespace tarnhold
