#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <vector>

// For the lists that preferences keep as one text.

namespace tarnhold {

// Empty pieces too.
inline std::vector<std::string_view> piecesOf(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (std::size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(text.substr(0, end));
    pieces.push_back(text);
    return pieces;
}

// None unless the whole piece is a number.
inline std::optional<int> numberOfPiece(std::string_view piece) {
    int number = 0;
    const auto [end, error] = std::from_chars(piece.data(), piece.data() + piece.size(), number);
    return error == std::errc() && end == piece.data() + piece.size() ? std::optional(number) : std::nullopt;
}

}  // namespace tarnhold
