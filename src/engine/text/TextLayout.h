#pragma once

#include <string_view>
#include <vector>

#include "core/math/FloatVector.h"

namespace tarnhold::engine {

class Glyph;

struct TextStyle {
    float size = 16;
    bool bold = false, italic = false, display = false;
    bool tinted = false;  // in a colour of its own
    Color color;
};

// Words broken into lines. x goes right from the left edge, y down from the upper one.
struct TextLayout {
    struct Letter {
        const Glyph* glyph;
        TextStyle style;
        Float2 pen;  // on the line that letters stand on
    };
    struct Line {
        std::size_t from, to;  // its letters
        float width, top, bottom;
    };
    std::vector<Letter> letters;
    std::vector<Line> lines;
    Float2 size;
    bool broken_words = false;  // one was longer than a line
};

// Width 0: lines end only where the text says so.
TextLayout layOutText(std::string_view text, const TextStyle& style, bool markup, float width);

}  // namespace tarnhold::engine
