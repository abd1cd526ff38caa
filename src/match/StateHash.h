/*
 * Folds values into one 64-bit number, part by part, each turned into 64 bits first. The order of
 * parts and of calls counts, so clients must add the same things in the same sequence.
 */
#pragma once

#include <cstdint>
#include <type_traits>

#include "core/math/IntVector.h"
#include "core/math/PrivateRandom.h"
#include "core/math/Vector2.h"

namespace tarnhold {

// Proves that two clients compute the same match: everything that influences later frames goes in.
class StateHash {
public:
    template <class... Parts>
    void add(const Parts&... parts) {
        (mix(bits(parts)), ...);
    }
    std::uint64_t value() const { return _value; }

private:
    void mix(std::uint64_t part) {
        // The multiplication carries differences only upwards, so the next line folds the upper
        // half back into the lower.
        _value = (_value ^ part) * 0x9e3779b97f4a7c15ull;
        _value ^= _value >> 32;
    }
    template <class T>
        requires(std::is_integral_v<T> || std::is_enum_v<T>)
    static std::uint64_t bits(T part) {
        return static_cast<std::uint64_t>(part);
    }
    static std::uint64_t bits(IntFloat part) { return static_cast<std::uint64_t>(part.value); }
    static std::uint64_t bits(Vector2 part) { return bits(part.x) * 31 + bits(part.y); }
    // The cast keeps a negative y from filling the upper half with sign bits: x 1 and y -1 give
    // 0x00000001ffffffff.
    static std::uint64_t bits(IntVector2 part) { return bits(part.x) << 32 ^ static_cast<std::uint32_t>(part.y); }
    static std::uint64_t bits(IntVector4 part) {
        return bits(IntVector2(part.x, part.y)) * 31 + bits(IntVector2(part.z, part.w));
    }
    static std::uint64_t bits(const PrivateRandom& part) { return part.stateHash(); }

    std::uint64_t _value = 0x6a09e667f3bcc909ull;
};

}  // namespace tarnhold
