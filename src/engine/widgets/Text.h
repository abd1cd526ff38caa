#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/picture/Drawable.h"

namespace tarnhold::engine {

enum class FontStyle : int { normal, bold, italic, boldItalic };
enum class Align : int {
    upperLeft,
    upperCenter,
    upperRight,
    middleLeft,
    middleCenter,
    middleRight,
    lowerLeft,
    lowerCenter,
    lowerRight
};

// Written words in the rectangle of the node.
class Text : public Graphic {
public:
    static constexpr Float2 natural_size{140, 20};

    std::string text;
    int font = 0;
    int size = 16;
    FontStyle style = FontStyle::normal;
    Align align = Align::middleCenter;
    bool wrap = true;
    // The largest size of this range at which the text fits the rectangle.
    bool best_fit = false;
    int smallest = 8, largest = 40;
    bool outline = false;
    Color outline_color{0, 0, 0, 1};
    // Multiplied with the colour from the upper to the lower edge of each line.
    Color upper, lower;
    bool markup = true;

    // The space that it takes: right as soon as the text is set. The height is that at the present width.
    float preferredWidth() const;
    float preferredHeight() const;

    void draw(Brush& brush) override;

    FIELDS(Text, text, font, size, style, align, wrap, best_fit, smallest, largest, outline, outline_color, upper,
           lower, markup)

private:
    const struct WrittenText& written() const;

    mutable std::shared_ptr<WrittenText> _written, _line;  // laid out, and as one line
};

// Makes a player's text harmless inside a marked-up format.
std::string literal(std::string_view text);

}  // namespace tarnhold::engine
