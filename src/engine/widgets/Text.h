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
    // While the text is what this key was translated to, it follows the language.
    std::string key;
    int font = 0;  // 1 is the display font
    int size = 16;
    FontStyle style = FontStyle::normal;
    Align align = Align::middleCenter;
    bool wrap = true;
    // The largest size of this range at which the text fits the rectangle.
    bool best_fit = false;
    // The same from `size` down, only where the text is too long.
    bool shrink = false;
    int smallest = 8, largest = 40;
    bool outline = false;
    Color outline_color{0, 0, 0, 1};
    float shadow = 0;  // the outline once more, so far below
    // Multiplied with the colour from the upper to the lower edge of each line.
    Color upper, lower;
    bool markup = true;

    void setKey(std::string new_key);
    void translate();

    // The space that it takes: right as soon as the text is set. The height is that at the present width.
    float preferredWidth() const;
    float preferredHeight() const;

    // Whether the words, as they are laid out now, reach beyond the rectangle.
    bool overflows() const;

    void onLoaded() override;
    void draw(Brush& brush) override;

    FIELDS(Text, text, key, translation, font, size, style, align, wrap, best_fit, shrink, smallest, largest, outline,
           outline_color, shadow, upper, lower, markup)

private:
    const struct WrittenText& written() const;

    std::string translation;
    mutable std::shared_ptr<WrittenText> _written, _line;  // laid out, and as one line
};

// Makes a player's text harmless inside a marked-up format.
std::string literal(std::string_view text);

}  // namespace tarnhold::engine
