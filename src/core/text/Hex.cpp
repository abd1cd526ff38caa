/*
 * Writes bytes as pairs of hex digits, in lower case for hexOf and in upper case behind a % for
 * percentEncoded.
 */
#include "core/text/Hex.h"

namespace tarnhold {
namespace {

void addHex(std::string& text, char c, std::string_view digits) {
    // char may be signed; without the cast, bytes from 0x80 on could give a negative index.
    const auto byte = static_cast<unsigned char>(c);
    text += {digits[byte >> 4], digits[byte & 15]};
}

}  // namespace

std::string hexOf(std::string_view bytes) {
    std::string text;
    for (const char byte : bytes) addHex(text, byte, "0123456789abcdef");
    return text;
}

std::string percentEncoded(std::string_view text, std::string_view plain) {
    std::string encoded;
    for (const char c : text) {
        const bool alphanumeric = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
        // Works byte by byte, so a UTF-8 "é" becomes "%C3%A9".
        if (alphanumeric || plain.find(c) != plain.npos)
            encoded += c;
        else
            addHex(encoded += '%', c, "0123456789ABCDEF");
    }
    return encoded;
}

}  // namespace tarnhold
