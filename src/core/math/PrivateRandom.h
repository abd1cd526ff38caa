#pragma once

#include <array>
#include <cstdint>

#include "core/math/Vector2.h"

namespace tarnhold {

// The simulation's seeded generator: the subtractive generator after Knuth. The same seed gives the
// same sequence on every client, and every draw counts.
class PrivateRandom {
public:
    explicit PrivateRandom(std::int32_t seed = 0);

    double Sample();
    double NextDouble() { return Sample(); }
    std::int32_t Next() { return internalSample(); }
    std::int32_t Next(std::int32_t max);                    // [0, max)
    std::int32_t Next(std::int32_t min, std::int32_t max);  // [min, max)

    bool BoolRandom(float ratio);  // a ratio of 0 draws nothing
    Vector2 Direction();
    Vector2 Circle(IntFloat radius);

    // all of its state, for state hashes
    std::uint64_t stateHash() const;

private:
    std::int32_t internalSample();

    std::array<std::int32_t, 56> _table{};
    int _inext = 0;
    int _inextp = 21;
};

}  // namespace tarnhold
