#pragma once

#include <string_view>

#include "core/base/Hash.h"

namespace tarnhold {

// Any white space of Unicode, line ends included.
constexpr bool isWhiteSpace(char32_t c) {
    return (c >= 9 && c <= 13) || c == ' ' || c == 0x85 || c == 0xa0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200a) ||
           c == 0x2028 || c == 0x2029 || c == 0x202f || c == 0x205f || c == 0x3000;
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

}  // namespace tarnhold
