/*
 * Checks and repairs UTF-8, converts it to and from UTF-16, and reads whole numbers. The UTF-8
 * readers step through a text with nextCodePoint, which moves the position on, and both writers of
 * UTF-8 build their result with appendCodePoint.
 */
#include "core/text/Text.h"

#include <charconv>

#include <cstring>

namespace tarnhold {
namespace {

constexpr char32_t unknown = 0xfffd;

std::size_t asciiLength(std::string_view text) {
    std::size_t at = 0;
    // Tests the top bits of eight bytes at once. std::memcpy allows any alignment, and the loop
    // after this one finds the exact end.
    for (std::uint64_t eight; at + sizeof eight <= text.size(); at += sizeof eight) {
        std::memcpy(&eight, text.data() + at, sizeof eight);
        if (eight & 0x8080808080808080u) break;
    }
    while (at < text.size() && static_cast<unsigned char>(text[at]) < 0x80) ++at;
    return at;
}

}  // namespace

void appendCodePoint(std::string& text, char32_t c) {
    auto put = [&](char32_t byte) { text += static_cast<char>(byte); };
    // Writes the six bits of c from shift on as a following byte: U+20AC becomes E2 82 AC.
    auto follow = [&](int shift) { put(0x80 | ((c >> shift) & 0x3f)); };
    if (c < 0x80) {
        put(c);
    } else if (c < 0x800) {
        put(0xc0 | (c >> 6));
        follow(0);
    } else if (c < 0x10000) {
        put(0xe0 | (c >> 12));
        follow(6);
        follow(0);
    } else {
        put(0xf0 | (c >> 18));
        follow(12);
        follow(6);
        follow(0);
    }
}

bool isUtf8(std::string_view text) {
    for (std::size_t at = asciiLength(text), start; at < text.size();) {
        start = at;
        // A real U+FFFD in the text takes three bytes; only one that used up a single byte marks a
        // broken place.
        if (nextCodePoint(text, at) == unknown && at - start == 1) return false;
    }
    return true;
}

std::string cleanUtf8(std::string_view text) {
    if (isUtf8(text)) return std::string(text);
    std::string clean;
    for (std::size_t at = 0; at < text.size();) appendCodePoint(clean, nextCodePoint(text, at));
    return clean;
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    // Enough for any text, as no character has more UTF-16 units than UTF-8 bytes.
    units.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = nextCodePoint(text, at);
        if (c < 0x10000) {
            units += static_cast<char16_t>(c);
        } else {
            // U+1F600 less 0x10000 is 0xF600: its upper bits give D83D, the lower ten DE00.
            units += static_cast<char16_t>(0xd800 + ((c - 0x10000) >> 10));
            units += static_cast<char16_t>(0xdc00 + ((c - 0x10000) & 0x3ff));
        }
    }
    return units;
}

std::string fromUtf16(std::u16string_view units) {
    std::string text;
    for (std::size_t at = 0; at < units.size(); ++at) {
        const char32_t c = units[at];
        // Zero is no second surrogate, so a first one at the very end counts as alone.
        const char32_t next = at + 1 < units.size() ? units[at + 1] : 0;
        if (c < 0xd800 || c > 0xdfff) {
            appendCodePoint(text, c);
        } else if (c < 0xdc00 && next >= 0xdc00 && next <= 0xdfff) {
            appendCodePoint(text, 0x10000 + ((c - 0xd800) << 10) + (next - 0xdc00));
            ++at;
        } else {
            appendCodePoint(text, unknown);
        }
    }
    return text;
}

std::size_t utf16Length(std::string_view text) {
    std::size_t length = 0;
    // One for each character in the loop's step, and one more for those that need a surrogate
    // pair; the same count as toUtf16 without building the text.
    for (std::size_t at = 0; at < text.size(); ++length) length += nextCodePoint(text, at) >= 0x10000;
    return length;
}

std::optional<std::int64_t> parseLong(std::string_view text) {
    std::int64_t number = 0;
    // Takes a minus, but no plus and no blanks. An empty text or an overflow gives none.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace tarnhold
