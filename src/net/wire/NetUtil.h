#pragma once

#include <string>
#include <string_view>

// Whole numbers of up to 15 bits, as frames carry them: one byte below 128, else two, the higher one first
// with its top bit set.
namespace tarnhold::NetUtil {

inline constexpr int largest_compact = 0x7fff;

// The bytes read; 0 when more are needed.
constexpr int ReadCompactU16(std::string_view bytes, int& value) {
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(bytes[i]); };
    if (bytes.empty()) return 0;
    if (byte(0) < 0x80) {
        value = byte(0);
        return 1;
    }
    if (bytes.size() < 2) return 0;
    value = (byte(0) & 0x7f) << 8 | byte(1);
    return 2;
}

// The bytes written; 0 for a number that doesn't fit.
inline int WriteCompactU16(std::string& stream, std::size_t value) {
    if (value > largest_compact) return 0;
    if (value < 0x80) {
        stream += static_cast<char>(value);
        return 1;
    }
    stream += static_cast<char>(0x80 | value >> 8);
    stream += static_cast<char>(value & 0xff);
    return 2;
}

}  // namespace tarnhold::NetUtil
