/*
 * Fills a table of 55 numbers from the seed, then makes each draw by subtracting two entries and
 * storing the result back. The other methods build on internalSample, so both the number and the
 * order of calls decide what later callers get.
 */
#include "core/math/PrivateRandom.h"

#include "core/base/Error.h"
#include "core/math/DeterministicMath.h"

namespace tarnhold {
namespace {

constexpr std::int32_t range = INT32_MAX;

// Most match ids seed beyond what 32 bits hold: wrap around.
std::int32_t minus(std::int32_t a, std::int32_t b) {
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(a) - static_cast<std::uint32_t>(b));
}
std::int32_t inRange(std::int32_t v) {
    return v < 0 ? v + range : v;
}

}  // namespace

PrivateRandom::PrivateRandom(std::int32_t seed) {
    // INT32_MIN has no positive counterpart to negate to. A seed and its negative give the same
    // sequence.
    const std::int32_t size = seed == INT32_MIN ? INT32_MAX : seed < 0 ? -seed : seed;
    std::int32_t last = minus(161803398, size);
    _table[55] = last;
    std::int32_t next = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so this reaches each index from 1 to 54 once; 55 is set above
        // and 0 stays unused.
        const int at = 21 * i % 55;
        _table[at] = next;
        next = inRange(minus(last, next));
        last = _table[at];
    }
    // Works in place: later entries subtract ones already changed in the same round, so the loop
    // order matters.
    for (int round = 0; round < 4; ++round)
        for (int i = 1; i < 56; ++i) _table[i] = inRange(minus(_table[i], _table[1 + (i + 30) % 55]));
}

std::int32_t PrivateRandom::internalSample() {
    if (++_inext >= 56) _inext = 1;
    if (++_inextp >= 56) _inextp = 1;
    std::int32_t sample = minus(_table[_inext], _table[_inextp]);
    // Keeps Sample below 1, so that Next(max) can't return max.
    if (sample == range) --sample;
    return _table[_inext] = inRange(sample);
}

double PrivateRandom::Sample() {
    return internalSample() * (1.0 / range);
}

std::int32_t PrivateRandom::Next(std::int32_t max) {
    if (max < 0) throw ArgumentError("random maximum below 0");
    return static_cast<std::int32_t>(Sample() * max);
}

std::int32_t PrivateRandom::Next(std::int32_t min, std::int32_t max) {
    if (min > max) throw ArgumentError("random minimum above the maximum");
    // In 64 bits, since max - min can exceed 32.
    const std::int64_t width = std::int64_t{max} - min;
    if (width <= range)
        return static_cast<std::int32_t>(static_cast<std::int32_t>(Sample() * width) + std::int64_t{min});
    // A wide range takes two draws, one for the size and one for the sign. The largest share is
    // 4294967292 / 4294967293, still below 1.
    std::int32_t sample = internalSample();
    if (internalSample() % 2 == 0) sample = -sample;
    const double share = (sample + 2147483646.0) / 4294967293.0;
    return static_cast<std::int32_t>(static_cast<std::int64_t>(share * width) + min);
}

bool PrivateRandom::BoolRandom(float ratio) {
    return ratio != 0 && Sample() <= ratio;
}

Vector2 PrivateRandom::Direction() {
    const double angle = Sample() * 3.141592653589793 * 2.0;
    return {IntFloat(deterministic::cos(angle)), IntFloat(deterministic::sin(angle))};
}

Vector2 PrivateRandom::Circle(IntFloat radius) {
    // The direction must be drawn before the distance, or the sequence changes. Distances are
    // spread evenly, so points lie denser near the centre.
    const Vector2 direction = Direction();
    return direction * (radius * IntFloat(NextDouble()));
}

std::uint64_t PrivateRandom::stateHash() const {
    // The positions count too: the same table read from elsewhere gives other draws.
    std::uint64_t h = static_cast<std::uint64_t>(_inext) << 32 | static_cast<std::uint32_t>(_inextp);
    for (std::int32_t word : _table) h = (h ^ static_cast<std::uint32_t>(word)) * 1099511628211ull;
    return h;
}

}  // namespace tarnhold
