#include "engine/widgets/Text.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "engine/Node.h"

namespace tarnhold::engine {
namespace {
constexpr float letter_width = 0.55f, line_height = 1.25f;  // of the size
}

float Text::preferredWidth() const {
    std::size_t longest = 0;
    for (std::size_t from = 0, end = 0; end != text.npos; from = end + 1) {
        end = text.find('\n', from);
        longest = std::max(longest, utf16Length(std::string_view(text).substr(from, end - from)));
    }
    return std::ceil(static_cast<float>(longest) * static_cast<float>(size) * letter_width);
}

float Text::preferredHeight() const {
    const float width = node()->size().x, letter = static_cast<float>(size) * letter_width;
    float lines = 0;
    for (std::size_t from = 0, end = 0; end != text.npos; from = end + 1) {
        end = text.find('\n', from);
        const auto letters = static_cast<float>(utf16Length(std::string_view(text).substr(from, end - from)));
        lines += wrap && width > letter ? std::max(1.0f, std::ceil(letters * letter / width)) : 1;
    }
    return std::ceil(lines * static_cast<float>(size) * line_height);
}

void Text::draw(Brush&) {}

std::string literal(std::string_view text) {
    std::string safe;
    for (const char c : text) {
        safe += c;
        if (c == '<') safe += "\xE2\x81\xA0";  // a joiner without width: no tag begins with it
    }
    return safe;
}

}  // namespace tarnhold::engine
