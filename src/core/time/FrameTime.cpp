#include "core/time/FrameTime.h"

#include <cmath>

namespace tarnhold {
namespace {

// Both sides widen to double first: 0.3 as a float lies just above three frames, as an IntFloat just below.
double frames(double seconds) {
    return seconds / static_cast<double>(FrameTime::interval);
}

}  // namespace

std::int32_t FrameTime::TimeToFrame(float seconds) {
    return toInt32(std::ceil(frames(seconds)));
}
std::int32_t FrameTime::TimeToFrame(IntFloat seconds) {
    return toInt32(std::ceil(frames(seconds.toDouble())));
}
std::int32_t FrameTime::TimeToFrameRound(float seconds) {
    return toInt32(roundHalfEven(frames(seconds)));
}
std::int32_t FrameTime::TimeToFrameRound(IntFloat seconds) {
    return toInt32(roundHalfEven(frames(seconds.toDouble())));
}
float FrameTime::FrameToTime(std::int32_t count) {
    return static_cast<float>(count * static_cast<double>(interval));
}

}  // namespace tarnhold
