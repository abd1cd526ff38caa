/*
 * Translates between names, numbers and texts of behaviour graphs, with fallback values in place
 * of errors.
 */
#include "match/ai/graph/AIConst.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "core/text/Pieces.h"

namespace tarnhold::AIConst {

std::string_view nameOf(std::string_view names, int number) {
    // For number 1, "A, B, C" shrinks to " B, C", which yields "B". Past the end the list runs
    // empty, and so does the result.
    for (; number > 0 && !names.empty(); --number) {
        const std::size_t comma = names.find(',');
        names.remove_prefix(comma == names.npos ? names.size() : comma + 1);
    }
    return number < 0 ? std::string_view() : trimmed(names.substr(0, names.find(',')));
}

int numberOf(std::string_view names, std::string_view name) {
    int number = 0;
    for (const std::string& listed : piecesOf(names, ',')) {
        if (trimmed(listed) == name) return number;
        ++number;
    }
    return -1;
}

float numberIn(std::string_view text, float otherwise) {
    constexpr double largest = std::numeric_limits<float>::max();
    const std::optional<double> number = decimalIn<double>(text);
    // Clamping comes before the cast, so 1e39 becomes the largest float.
    return number && std::isfinite(*number) ? static_cast<float>(std::clamp(*number, -largest, largest)) : otherwise;
}

int integerIn(std::string_view text) {
    return decimalIn(text).value_or(0);
}

}  // namespace tarnhold::AIConst
