#pragma once

#include <array>
#include <cstdint>

namespace tarnhold::engine {

// Seconds since the start, and the length of the frame. They stand still while a frame runs. now() and
// delta() follow the time scale; the real ones don't.
double now();
double delta();
double realNow();
double realDelta();
int frameCount();

// The clocks in nanoseconds, so that no rounding adds up, and what waits count by.
struct Clocks {
    static constexpr std::int64_t fixed_step = 100'000'000;

    std::int64_t game = 0, game_delta = 0;
    std::int64_t real = 0, real_delta = 0;
    std::int64_t frame = 0;
    std::int64_t frame_end = 0;    // frames whose picture stood
    std::int64_t fixed_steps = 0;  // begun so far
    std::array<float, 3> scales{1, 1, 1};

    void advance(double game_seconds, double real_seconds);
};
const Clocks& clocks();

// Lengths of waits. To the microsecond: 0.1f is a little longer than a tenth, and a wait of it should end
// with the frame that completes the tenth.
std::int64_t toNanoseconds(double seconds);

}  // namespace tarnhold::engine

namespace tarnhold {

// The game's time scale is the product of its layers: 0 belongs to the match flow, 1 to replay speed and
// pauses. What writes the scale as a whole uses the layer global and sets it back to 1 at its end.
struct TimeScaleControl {
    static constexpr int global = 2;

    static void setScale(int layer, float scale);
    static float getScale(int layer);
    static void reset();  // layers 0 and 1
    static double product();
};

}  // namespace tarnhold
