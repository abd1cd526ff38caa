/*
 * Adds up octaves of Perlin noise, each with its own rate and weight, and scales the sum by a
 * separate noise value that makes it come in bursts.
 */
#include "match/visuals/camera/NoiseGen.h"

#include <cmath>

#include "core/math/Random.h"

namespace tarnhold {

Float2 NoiseGen::Shake2D(float amplitude, float frequency, int octaves, float persistance, float lacunarity,
                         float burstFrequency, int burstContrast, float time) {
    const float burst_at = time / (1 - burstFrequency);
    const float burst = std::pow(Random::PerlinNoise(burst_at, burst_at), static_cast<float>(burstContrast));
    Float2 sum;
    float weight = 1, total = 0;
    for (int octave = 0; octave < octaves; ++octave) {
        const float at = time / (1 - frequency) / 10;
        // the small addends keep the mean of each axis near 0
        const Float2 noise{Random::PerlinNoise(at, 0.5f) + 0.0352f, Random::PerlinNoise(0.5f, at) + 0.0345f};
        sum = sum + (noise * 2 - Float2{1, 1}) * weight;
        // Dividing by this total keeps the strength independent of the octave count: three octaves
        // with persistance 0.5 total 1.75.
        total += weight;
        weight *= persistance;
        frequency *= lacunarity;
    }
    return total > 0 ? sum * (burst * amplitude / total) : Float2();
}

}  // namespace tarnhold
