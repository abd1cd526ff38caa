/*
 * Lays out, measures and draws the text of a node. written() keeps the last layout and makes
 * another when the text, a setting or the node's size differs; drawing and the test for overflow
 * work from it. Where the size of the letters may vary, trial layouts find it. The letters go to
 * the brush as textured rectangles, gathered by page. A text with a key gets its words from the
 * translator and keeps a copy of them, which shows later whether they were replaced.
 */
#include "engine/widgets/Text.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/objects/Node.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Translator.h"

namespace tarnhold::engine {

// The layout, and all that it stood on.
struct WrittenText {
    // The order is that of the tuples in written() and preferredWidth(). Neighbours of the same
    // type could be swapped without the compiler noticing, so change all three together.
    std::tuple<std::string, int, FontStyle, Align, bool, bool, bool, float, float, int, int, int> made_of;
    TextLayout layout;
    bool squeezed = false;
};

namespace {

constexpr float slant = 0.2f;

TextLayout layOut(const Text& text, int size, float width) {
    TextStyle style;
    style.display = text.font == 1;
    style.size = static_cast<float>(size);
    style.bold = text.style == FontStyle::bold || text.style == FontStyle::boldItalic;
    style.italic = text.style == FontStyle::italic || text.style == FontStyle::boldItalic;
    // The width is passed as 0 when the text doesn't wrap or the room is at most half the letter
    // size: at size 24, a width of 12 gives 0.
    return layOutText(text.text, style, text.markup, text.wrap && width > style.size / 2 ? width : 0);
}

// Centred lines are about equally long, so that no single word is left to the last: the narrowest column of as many lines.
TextLayout withEvenLines(const Text& text, TextLayout layout, int size) {
    const bool centred = static_cast<int>(text.align) % 3 == 1;
    if (!centred || !text.wrap || layout.lines.size() < 2 || layout.broken_words) return layout;
    // Halves the range between a width that is too narrow and one that is known to work, until
    // they are 2 apart. From 400 it tries 300; if the number of lines stays the same, 250 is next,
    // otherwise 350.
    for (float low = layout.size.x / 2, high = layout.size.x; high - low > 2;) {
        const float width = (low + high) / 2;
        TextLayout tried = layOut(text, size, width);
        if (tried.lines.size() == layout.lines.size() && !tried.broken_words) {
            high = width;
            layout = std::move(tried);
        } else {
            low = width;
        }
    }
    return layout;
}

// The largest size at which no line leaves the rectangle and no word is torn. What is too long even at the smallest, such
// as some players' names, is squeezed in.
TextLayout layOutBest(const Text& text, Float2 room, int largest, bool& squeezed) {
    TextLayout best = layOut(text, text.smallest, room.x);
    int low = text.smallest;
    for (int high = largest; low < high;) {
        // Rounding up makes each try larger than low, or the loop would never end at neighbouring
        // sizes. Between 10 and 20 it tries 15, then 18 if that fits or 12 if not. Without
        // best_fit, a single line may be higher than the room.
        const int size = (low + high + 1) / 2;
        TextLayout tried = layOut(text, size, room.x);
        if (tried.size.x <= room.x && (tried.size.y <= room.y || (!text.best_fit && tried.lines.size() == 1)) &&
            !tried.broken_words) {
            low = size;
            best = std::move(tried);
        } else {
            high = size - 1;
        }
    }
    squeezed = best.size.x > room.x + 1;
    if (squeezed) {
        // No try has fitted here, so low is still the smallest size. At 16, a line of 160 in a
        // room of 100 gets size 10; it is never reduced below half.
        const float share = std::max(room.x / best.size.x, 0.5f);
        return layOut(text, static_cast<int>(static_cast<float>(low) * share), room.x);
    }
    return withEvenLines(text, std::move(best), low);
}

// Sizes that come by while something grows or shrinks share their letters.
int pixelsFor(float size, float scale) {
    const int pixels = std::clamp(static_cast<int>(std::lround(size * scale)), 5, 240);
    // Above 40 the size is rounded up to a multiple of 4: 41 to 44 all give 44.
    return pixels <= 40 ? pixels : (pixels + 3) / 4 * 4;
}

Color mixed(Color a, Color b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

// Collects the letters of one page, so that a text is one call for the picture.
struct LetterBatch {
    Brush& brush;
    Shared<Texture> page;
    std::vector<Vertex> vertices;
    std::vector<int> indices;

    void flush() {
        if (!indices.empty()) brush.triangles(page, vertices, indices);
        vertices.clear();
        indices.clear();
    }
    void add(const Glyph::Picture& picture, Rect place, float slant_from, bool italic, Color upper, Color lower) {
        // A batch has one page, so the letters so far are drawn before the page changes. Whoever
        // adds the last letter must call flush() too.
        if (picture.page != page) flush();
        page = picture.page;
        const int first = static_cast<int>(vertices.size());
        // Slanted about the baseline: a corner 20 above it moves 4 to the right, one below it to
        // the left.
        const float top = italic ? (place.high.y - slant_from) * slant : 0;
        const float bottom = italic ? (place.low.y - slant_from) * slant : 0;
        const Rect& area = picture.area;
        vertices.push_back({{place.low.x + bottom, place.low.y}, area.low, lower});
        vertices.push_back({{place.low.x + top, place.high.y}, {area.low.x, area.high.y}, upper});
        vertices.push_back({{place.high.x + top, place.high.y}, area.high, upper});
        vertices.push_back({{place.high.x + bottom, place.low.y}, {area.high.x, area.low.y}, lower});
        for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
};

}  // namespace

void Text::onLoaded() {
    if (!key.empty()) setKey(key);
}

void Text::setKey(std::string new_key) {
    key = std::move(new_key);
    text = translation = key.empty() ? "" : translated(key);
}

void Text::translate() {
    // A text that was set by other means since the last translation differs from the copy and is
    // left alone.
    if (!key.empty() && text == translation) setKey(key);
}

bool Text::overflows() const {
    const TextLayout& layout = written().layout;
    const Float2 room = node()->size();
    // A single line that is too high doesn't count, and a unit of excess is allowed for rounding.
    return written().squeezed || layout.size.x > room.x + 1 || (layout.lines.size() > 1 && layout.size.y > room.y + 1);
}

const WrittenText& Text::written() const {
    const Float2 room = node()->size();
    const int most = best_fit ? largest : size;
    const bool fits = (best_fit || shrink) && most >= smallest;
    // Only refers to the members, so comparing copies no text; storing it in WrittenText does
    // copy, which is how later changes are noticed. The result stays valid until a later call lays
    // out anew.
    const auto made_of = std::tie(text, size, style, align, markup, wrap, fits, room.x, room.y, smallest, most, font);
    if (_written && _written->made_of == made_of && _written->layout.lines.size() > 0) return *_written;
    bool squeezed = false;
    TextLayout layout =
        fits ? layOutBest(*this, room, most, squeezed) : withEvenLines(*this, layOut(*this, size, room.x), size);
    _written = std::make_shared<WrittenText>(WrittenText{made_of, std::move(layout), squeezed});
    return *_written;
}

float Text::preferredWidth() const {
    // Has its own cache. Room, alignment and limits are fixed values here, because they don't
    // affect the width of unwrapped text, so resizing the node doesn't cause a new layout.
    const auto made_of =
        std::make_tuple(std::cref(text), size, style, Align(), markup, false, false, 0.0f, 0.0f, 0, 0, font);
    if (!_line || _line->made_of != made_of)
        _line = std::make_shared<WrittenText>(WrittenText{made_of, layOut(*this, size, 0)});
    return std::ceil(_line->layout.size.x);
}

float Text::preferredHeight() const {
    // A fitted layout already depends on the node's height. Measuring it would keep a node that
    // takes its height from the text as small as it is, so the full size is laid out instead.
    return std::ceil(best_fit || shrink ? layOut(*this, size, node()->size().x).size.y : written().layout.size.y);
}

void Text::draw(Brush& brush) {
    if (text.empty()) return;
    const TextLayout& layout = written().layout;
    const Rect room = node()->rect();
    // The alignment counts row by row, three to a row: 4 is column 1 and row 1, the middle. Column
    // and row then take 0, half or all of the free space.
    const int column = static_cast<int>(align) % 3, row = static_cast<int>(align) / 3;
    const float top = room.high.y - (room.height() - layout.size.y) * 0.5f * static_cast<float>(row);
    LetterBatch batch{brush, nullptr, {}, {}};
    // All outlines come before all letters, so that no outline covers the letter beside it.
    for (const bool around : {true, false}) {
        if (around && !outline) continue;
        for (const TextLayout::Line& line : layout.lines) {
            const float left = room.low.x + (room.width() - line.width) * 0.5f * static_cast<float>(column);
            const auto shade = [&](float y) {
                // Runs from 0 at the top of each line to 1 at its bottom: for a line from 30 to
                // 60, a point 45 below the top of the text gives 0.5.
                const float share = (top - y - line.top) / (line.bottom - line.top);
                return lerp(upper, lower, share);
            };
            for (std::size_t i = line.from; i < line.to; ++i) {
                const auto& [glyph, own, pen] = layout.letters[i];
                const int pixels = pixelsFor(own.size, brush.scale());
                const Glyph::Picture& picture = glyph->picture(pixels, around);
                if (!picture.page) continue;
                const float unit = own.size / static_cast<float>(pixels);
                const Float2 at = brush.snapped({left + pen.x, top - pen.y});
                const Rect place{at + picture.place.low * unit, at + picture.place.high * unit};
                // A letter with its own colour still takes on the text's alpha, so that it fades
                // along with the rest.
                Color ink = own.tinted ? Color{own.color.r, own.color.g, own.color.b, own.color.a * color.a} : color;
                if (around) {
                    ink = {outline_color.r, outline_color.g, outline_color.b, outline_color.a * ink.a};
                    batch.add(picture, place, at.y, own.italic, ink, ink);
                    const Float2 down{0, -shadow};
                    // The shadow is the outline's picture once more, moved down, so a text without
                    // an outline has none.
                    if (shadow > 0)
                        batch.add(picture, {place.low + down, place.high + down}, at.y, own.italic, ink, ink);
                } else {
                    batch.add(picture, place, at.y, own.italic, mixed(ink, shade(place.high.y)),
                              mixed(ink, shade(place.low.y)));
                }
            }
        }
    }
    batch.flush();
}

std::string literal(std::string_view text) {
    std::string safe;
    // Going byte by byte suits UTF-8, where no part of a longer character equals this sign.
    for (const char c : text) {
        safe += c;
        if (c == '<') safe += "\xE2\x81\xA0";  // a joiner without width: no tag begins with it
    }
    return safe;
}

}  // namespace tarnhold::engine
