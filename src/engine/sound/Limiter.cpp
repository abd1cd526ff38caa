/*
 * Scales all channels of a frame by one gain, which keeps their balance, and carries that gain
 * over to the next block.
 */
#include "engine/sound/Limiter.h"

#include <algorithm>
#include <cmath>

namespace tarnhold::engine {

void Limiter::apply(std::span<float> samples, int channels) {
    constexpr float ceiling = 0.95f, recovery = 1 / 8000.0f;  // a third of the way back in 70 ms
    const auto side = static_cast<std::size_t>(channels);
    for (std::size_t i = 0; i + side <= samples.size(); i += side) {
        const auto both = samples.subspan(i, side);
        float peak = 0;
        for (const float sample : both) peak = std::max(peak, std::abs(sample));
        _gain += (1 - _gain) * recovery;
        // Checked after the recovery step, so the ceiling holds: a peak of 1.9 brings the gain to
        // 0.5.
        if (peak * _gain > ceiling) _gain = ceiling / peak;
        for (float& sample : both) sample *= _gain;
    }
}

}  // namespace tarnhold::engine
