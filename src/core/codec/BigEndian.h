#pragma once

#include <bit>
#include <concepts>

namespace tarnhold {

// The number whose bytes in memory are the value's, the most significant first; and back.
template <std::unsigned_integral T>
constexpr T bigEndian(T value) {
    if constexpr (std::endian::native == std::endian::big || sizeof(T) == 1)
        return value;
    else if constexpr (sizeof(T) == 2)
        return __builtin_bswap16(value);
    else if constexpr (sizeof(T) == 4)
        return __builtin_bswap32(value);
    else
        return __builtin_bswap64(value);
}

}  // namespace tarnhold
