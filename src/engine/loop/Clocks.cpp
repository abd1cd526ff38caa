/*
 * Reads and advances the current loop's clocks and holds the layers of the time scale.
 * Loop::step() multiplies a frame's length by product() before it calls advance(). The readers and
 * TimeScaleControl go through Loop::current(), so they throw when no loop is running.
 */
#include "engine/loop/Clocks.h"

#include <cmath>

#include "core/base/Error.h"
#include "engine/loop/Loop.h"

namespace tarnhold {
namespace {
auto& scales() {
    return engine::Loop::current().clocks.scales;
}

float& scaleOf(int layer) {
    if (layer < 0 || layer >= static_cast<int>(scales().size())) throw ArgumentError("no such time-scale layer");
    return scales()[static_cast<std::size_t>(layer)];
}
}  // namespace

void TimeScaleControl::setScale(int layer, float scale) {
    scaleOf(layer) = scale;
}
float TimeScaleControl::getScale(int layer) {
    return scaleOf(layer);
}
void TimeScaleControl::reset() {
    scales()[0] = scales()[1] = 1;
}
// Match 0.5, replay 2 and global 1 give 1; a single 0 stops game time.
double TimeScaleControl::product() {
    const auto& [match, replay, whole] = scales();
    return static_cast<double>(match) * replay * whole;
}

namespace engine {
namespace {
double toSeconds(std::int64_t nanoseconds) {
    return static_cast<double>(nanoseconds) * 1e-9;
}
}  // namespace

void Clocks::advance(double game_seconds, double real_seconds) {
    game_delta = std::llround(game_seconds * 1e9);
    real_delta = std::llround(real_seconds * 1e9);
    game += game_delta;
    real += real_delta;
}

double now() {
    return toSeconds(clocks().game);
}
double delta() {
    return toSeconds(clocks().game_delta);
}
double realNow() {
    return toSeconds(clocks().real);
}
double realDelta() {
    return toSeconds(clocks().real_delta);
}
int frameCount() {
    return static_cast<int>(clocks().frame);
}

// 0.1f is about 0.1000000015 s, which rounds to 100,000 microseconds and so to exactly 100,000,000
// ns.
std::int64_t toNanoseconds(double seconds) {
    return std::llround(seconds * 1e6) * 1000;
}

}  // namespace engine
}  // namespace tarnhold
