/*
 * Turns a bool, a number or a short text into MessagePack bytes at a place that the caller
 * provides. The static type picks the family of forms, and for whole numbers the value then picks
 * the shortest one. The caller must have longest bytes free for each value and goes on writing at
 * the pointer it gets back.
 */
#pragma once

#include <bit>
#include <concepts>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "core/codec/BigEndian.h"

namespace tarnhold {

// The bytes of plain values. Each function writes one, at most longest bytes, and answers the place
// behind it.
struct MsgPackEncoder {
    // A number takes at most 9 bytes, the prefix and 8 more. The longest text allowed has 31 bytes
    // behind its prefix, which makes 32.
    static constexpr std::size_t longest = 32;

    template <class T>
    static char* encode(char* to, T value) {
        if constexpr (std::is_same_v<T, bool>)
            return prefix(to, value ? 0xc3 : 0xc2);
        else if constexpr (std::is_same_v<T, float>)
            return number(to, 0xca, std::bit_cast<std::uint32_t>(value));
        else if constexpr (std::is_same_v<T, double>)
            return number(to, 0xcb, std::bit_cast<std::uint64_t>(value));
        else if constexpr (std::is_signed_v<T>)
            return whole(to, std::int64_t{value});
        else
            return whole(to, std::uint64_t{value});
    }

    // a text shorter than longest
    static char* encode(char* to, std::string_view text) {
        // The low five bits of the prefix hold the length: 5 bytes of text give 0xa5, 31 give
        // 0xbf.
        std::memcpy(prefix(to, 0xa0 + static_cast<int>(text.size())), text.data(), text.size());
        return to + 1 + text.size();
    }

    static char* prefix(char* to, int byte) {
        *to = static_cast<char>(byte);
        return to + 1;
    }
    template <std::unsigned_integral T>
    static char* number(char* to, int first, T value) {
        *to = static_cast<char>(first);
        value = bigEndian(value);
        // Copied bytewise, since the place behind the prefix need not be aligned for T.
        std::memcpy(to + 1, &value, sizeof value);
        return to + 1 + sizeof value;
    }
    static char* whole(char* to, std::int64_t value) {
        if (value >= -32 && value <= INT8_MAX) return prefix(to, static_cast<int>(value));
        // A cast that gives the value back proves that the narrow type holds it. 200 fails for 8
        // bits and goes out as 0xd1 0x00 0xc8.
        if (value == static_cast<std::int8_t>(value)) return number(to, 0xd0, static_cast<std::uint8_t>(value));
        if (value == static_cast<std::int16_t>(value)) return number(to, 0xd1, static_cast<std::uint16_t>(value));
        if (value == static_cast<std::int32_t>(value)) return number(to, 0xd2, static_cast<std::uint32_t>(value));
        return number(to, 0xd3, static_cast<std::uint64_t>(value));
    }
    static char* whole(char* to, std::uint64_t value) {
        if (value <= INT8_MAX) return prefix(to, static_cast<int>(value));
        if (value <= UINT8_MAX) return number(to, 0xcc, static_cast<std::uint8_t>(value));
        if (value <= UINT16_MAX) return number(to, 0xcd, static_cast<std::uint16_t>(value));
        if (value <= UINT32_MAX) return number(to, 0xce, static_cast<std::uint32_t>(value));
        return number(to, 0xcf, value);
    }
};

}  // namespace tarnhold
