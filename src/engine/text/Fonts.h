#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/picture/Texture.h"

// The letters of all languages, as pictures on shared textures.

namespace tarnhold::engine {

// Display is for titles, numbers and buttons, and has a thick outline.
enum class Weight : std::uint8_t { regular, bold, display };

// A letter with the marks above and below it.
class Glyph {
public:
    Glyph(std::string text, Weight weight);

    // How it looks at one size.
    struct Picture {
        int pixels;
        bool outline;
        Shared<Texture> page;  // none: there is nothing to see
        Rect area;             // its share of the page
        Rect place;            // in pixels, seen from the pen on the line
    };
    const Picture& picture(int pixels, bool outline) const;

    float advance = 0;  // to the next letter, at size 1

private:
    std::string _text;
    Weight _weight;
    int _face = 0;
    mutable std::vector<Picture> _pictures;
    mutable int _books = 0;  // of the pages that they lie on
};

// Lives as long as the process.
const Glyph& findGlyph(std::string_view letter, Weight weight);

// Whether some font has the letter. Else it is a box.
bool isDrawn(char32_t letter);

// The thickness of an outline around letters of this size.
int outlinePixels(int pixels);

}  // namespace tarnhold::engine
