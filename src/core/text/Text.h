#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "core/base/Hash.h"

// Texts are UTF-8. What counts or cuts by UTF-16 units, as the servers do, goes through UTF-16.

namespace tarnhold {

void appendCodePoint(std::string& text, char32_t c);

bool isUtf8(std::string_view text);
// The text with U+FFFD for every byte that is no UTF-8.
std::string cleanUtf8(std::string_view text);

std::u16string toUtf16(std::string_view text);
// Lone surrogates become U+FFFD.
std::string fromUtf16(std::u16string_view units);
std::size_t utf16Length(std::string_view text);

// Returns none unless the whole text is a decimal number of 64 bits.
std::optional<std::int64_t> parseLong(std::string_view text);

}  // namespace tarnhold
