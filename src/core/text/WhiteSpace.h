#pragma once

#include <string_view>

#include "core/base/Hash.h"

namespace tarnhold {

// Any white space of Unicode, line ends included.
constexpr bool isWhiteSpace(char32_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xa0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200a) ||
           c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f || c == 0x3000;
}

// Nobody sees these, although they are no white space: joiners, marks of direction, fillers.
constexpr bool isInvisible(char32_t c) {
    return (c < ' ' && !isWhiteSpace(c)) || (c >= 0x7f && c <= 0x9f && c != 0x85) || c == 0xad || c == 0x34f ||
           c == 0x61c || c == 0x115f || c == 0x1160 || c == 0x17b4 || c == 0x17b5 || (c >= 0x180b && c <= 0x180f) ||
           (c >= 0x200b && c <= 0x200f) || (c >= 0x202a && c <= 0x202e) || (c >= 0x2060 && c <= 0x206f) ||
           c == 0x2800 || c == 0x3164 || (c >= 0xfe00 && c <= 0xfe0f) || c == 0xfeff || c == 0xffa0 ||
           (c >= 0xfff0 && c <= 0xfffb) || (c >= 0xe0000 && c <= 0xe0fff);
}

// The text without the white space at its ends.
constexpr std::string_view trimmed(std::string_view text) {
    std::size_t begin = text.size(), end = 0;
    for (std::size_t at = 0; at < text.size();) {
        const std::size_t start = at;
        if (isWhiteSpace(nextCodePoint(text, at))) continue;
        if (begin > start) begin = start;
        end = at;
    }
    return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

// Whether no other name looks like this one and only differs in what nobody sees.
constexpr bool isPlainName(std::string_view name) {
    for (std::size_t at = 0; at < name.size();)
        if (const char32_t c = nextCodePoint(name, at); c != ' ' && (isWhiteSpace(c) || isInvisible(c))) return false;
    return trimmed(name) == name;
}

}  // namespace tarnhold
