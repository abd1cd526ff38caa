#pragma once

#include <cstdint>
#include <string_view>

namespace tarnhold {

// The next code point of a UTF-8 text; bytes that are no UTF-8 read as U+FFFD, one at a time.
constexpr char32_t nextCodePoint(std::string_view text, std::size_t& at) {
    auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    auto follows = [&](std::size_t i) { return (byte(i) & 0xc0u) == 0x80u; };
    const unsigned first = byte(at);
    const std::size_t start = at++;
    if (first < 0x80) return first;
    if (first >= 0xc2 && first < 0xe0 && follows(start + 1)) {
        at = start + 2;
        return ((first & 0x1f) << 6) | (byte(start + 1) & 0x3f);
    }
    if (first >= 0xe0 && first < 0xf0 && follows(start + 1) && follows(start + 2)) {
        const char32_t c = ((first & 0x0f) << 12) | ((byte(start + 1) & 0x3f) << 6) | (byte(start + 2) & 0x3f);
        if (c >= 0x800 && (c < 0xd800 || c > 0xdfff)) {
            at = start + 3;
            return c;
        }
    }
    if (first >= 0xf0 && first < 0xf5 && follows(start + 1) && follows(start + 2) && follows(start + 3)) {
        const char32_t c = ((first & 0x07) << 18) | ((byte(start + 1) & 0x3f) << 12) | ((byte(start + 2) & 0x3f) << 6) |
                           (byte(start + 3) & 0x3f);
        if (c >= 0x10000 && c <= 0x10ffff) {
            at = start + 4;
            return c;
        }
    }
    return 0xfffd;
}

// The 31-hash: keys message fields, preference entries, configuration rows and packed classes.
// It counts UTF-16 units. 0 for an empty text.
constexpr std::int32_t hash31(std::string_view text) {
    std::uint32_t h = 0;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = nextCodePoint(text, at);
        if (c < 0x10000) {
            h = h * 31 + c;
        } else {
            h = h * 31 + (0xd800 + ((c - 0x10000) >> 10));
            h = h * 31 + (0xdc00 + ((c - 0x10000) & 0x3ff));
        }
    }
    return static_cast<std::int32_t>(h);
}

// The name hash (32-bit FNV-1a over UTF-8): keys triggers, animator parameters, sounds, actor links
// and buffs. Never the 31-hash.
constexpr std::int32_t nameHash(std::string_view text) {
    std::uint32_t h = 2166136261u;
    for (char c : text) h = (h ^ static_cast<unsigned char>(c)) * 16777619u;
    return static_cast<std::int32_t>(h);
}

}  // namespace tarnhold
