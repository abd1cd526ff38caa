#pragma once

#include "core/math/FloatVector.h"

namespace tarnhold {

struct NoiseGen {
    // An offset that wanders about 0, in bursts. It needs one octave at least, and no frequency of exactly 1.
    static Float2 Shake2D(float amplitude, float frequency, int octaves, float persistance, float lacunarity,
                          float burstFrequency, int burstContrast, float time);
};

}  // namespace tarnhold
