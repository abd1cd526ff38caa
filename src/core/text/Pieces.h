#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/WhiteSpace.h"

// Taking small texts apart: lines of lists, file names, numbers.

namespace tarnhold {

// What stands between the separators, empty pieces too: there is always one more than there are separators.
inline std::vector<std::string> piecesOf(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

// "a/b/12.refs" is "12".
inline std::string fileStem(std::string_view path) {
    path.remove_prefix(path.find_last_of("/\\") + 1);
    return std::string(path.substr(0, path.rfind('.')));
}

// A decimal number with an optional sign and blanks around it. Returns none for anything else, or if T can't hold it.
template <class T = int>
std::optional<T> decimalIn(std::string_view text) {
    text = trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace tarnhold
