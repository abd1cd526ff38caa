#pragma once

#include <span>

namespace tarnhold::engine {

// Keeps the sum of all sounds below full scale: it gives way to a loud moment at once, and comes back slowly.
class Limiter {
public:
    void apply(std::span<float> samples, int channels);

private:
    float _gain = 1;
};

}  // namespace tarnhold::engine
