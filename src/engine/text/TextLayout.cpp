/*
 * Breaks a text into lines and gives each letter its pen position. layOutText walks through the
 * UTF-8 text: Markup takes the tags and keeps a stack of styles, a letter is gathered with its
 * marks and looked up by findGlyph, and LineBreaker appends it to the layout. The breaker places
 * letters on the current line as if it went on, remembers the last good place to break, and moves
 * what stands behind that place to the next line once a letter doesn't fit. Heights are known only
 * when a line ends, so pen.y is filled in then.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <charconv>
#include <optional>
#include <string>

#include "core/text/Text.h"
#include "engine/text/Fonts.h"

namespace tarnhold::engine {
namespace {

constexpr float line_height = 1.25f, line_base = 0.97f;  // of the size

// ---- letters

struct CodePoint {
    char32_t value;
    std::size_t bytes;
};
CodePoint codePointAt(std::string_view text, std::size_t at) {
    // Reads without checking the end, so the text has to be valid UTF-8 and at has to be the start
    // of a letter.
    const auto byte = [&](std::size_t i) -> char32_t { return static_cast<unsigned char>(text[at + i]); };
    const char32_t first = byte(0);
    const std::size_t bytes = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
    // The mask keeps the payload of the first byte: for C3 A9 it leaves 3, and 3 << 6 | 0x29 is
    // 0xE9.
    char32_t value = bytes == 1 ? first : first & (0x7Fu >> bytes);
    for (std::size_t i = 1; i < bytes; ++i) value = value << 6 | (byte(i) & 0x3F);
    return {value, bytes};
}

bool between(char32_t c, char32_t low, char32_t high) {
    return c >= low && c <= high;
}
// Marks that belong to the letter before them; the Thai ones above and below it among them.
bool joinsBefore(char32_t c) {
    return c >= 0x300 && (between(c, 0x300, 0x36F) || c == 0xE31 || between(c, 0xE33, 0xE3A) ||
                          between(c, 0xE47, 0xE4E) || between(c, 0xFE00, 0xFE0F));
}
bool isThai(char32_t c) {
    return between(c, 0xE00, 0xE7F);
}
// Chinese and Japanese, which put no blanks between words.
bool isHan(char32_t c) {
    return between(c, 0x2E80, 0x9FFF) || between(c, 0xF900, 0xFAFF) || between(c, 0xFF00, 0xFFEF) ||
           between(c, 0x20000, 0x3FFFF);
}
bool endsPhrase(char32_t c) {
    return std::u32string_view(U"、。，．・：；？！）」』】〕〉》ー～…,.:;?!)ぁぃぅぇぉっゃゅょァィゥェォッャュョ")
               .find(c) != std::u32string_view::npos;
}
bool opensPhrase(char32_t c) {
    return std::u32string_view(U"（「『【〔〈《(").find(c) != std::u32string_view::npos;
}
// Whether a line may end between the two. Thai syllables are known by the vowels that stand before their letter.
bool mayBreak(char32_t before, char32_t next) {
    // In a run of blanks the break comes after the last, so the next line doesn't begin with one.
    if (before == ' ') return next != ' ';
    if (before < 0x80 && next < 0x80) return false;
    // A leading vowel opens a syllable, so the break goes before it, but not between two of them.
    if (isThai(before) && between(next, 0xE40, 0xE44)) return !between(before, 0xE40, 0xE44);
    return (isHan(before) || isHan(next)) && !endsPhrase(next) && !opensPhrase(before) && next != ' ';
}

// Stands for a blank at which a line ends only if it can't end elsewhere.
constexpr char32_t joining_blank = 0x2060;

// Russian words of one letter stay with the next word, or with the number that they are the unit of. No line begins with
// a dash.
bool joins(std::string_view before, std::string_view after) {
    const auto isLetter = [](std::string_view word) {
        // One Cyrillic letter is two bytes in UTF-8, the first of them D0 or D1.
        return word.size() == 2 && (word[0] == '\xD0' || word[0] == '\xD1');
    };
    const auto endsInNumber = [](std::string_view text) { return !text.empty() && between(text.back(), '0', '9'); };
    if (after.starts_with("– ")) return true;
    // In "5 м" the letter is a unit and stays with its number. The cut at punctuation or a tag
    // lets "5 м," count too.
    if (endsInNumber(before)) return isLetter(after.substr(0, after.find_first_of(" \n.,:;!?)<")));
    const std::size_t from = before.find_last_of(" \n>(") + 1;
    std::string_view word = before.substr(from);
    // The quotation mark is two bytes long.
    if (word.starts_with("«")) word.remove_prefix(2);
    // In "5 м длины" the second blank doesn't join: the "м" already belongs to the 5. In "в доме"
    // no number stands before the letter, so it holds on to the next word.
    return isLetter(word) && !endsInNumber(before.substr(0, std::max<std::size_t>(from, 1) - 1));
}

// ---- markup

constexpr std::pair<std::string_view, std::uint32_t> color_names[]{
    {"aqua", 0x00FFFF},      {"black", 0x000000},   {"blue", 0x0000FF},    {"brown", 0xA52A2A},  {"cyan", 0x00FFFF},
    {"darkblue", 0x0000A0},  {"fuchsia", 0xFF00FF}, {"gray", 0x808080},    {"green", 0x008000},  {"grey", 0x808080},
    {"lightblue", 0xADD8E6}, {"lime", 0x00FF00},    {"magenta", 0xFF00FF}, {"maroon", 0x800000}, {"navy", 0x000080},
    {"olive", 0x808000},     {"orange", 0xFFA500},  {"purple", 0x800080},  {"red", 0xFF0000},    {"silver", 0xC0C0C0},
    {"teal", 0x008080},      {"white", 0xFFFFFF},   {"yellow", 0xFFFF00},
};

std::optional<Color> colorNamed(std::string_view text) {
    std::uint32_t bits = 0;
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
        const char* const end = text.data() + text.size();
        if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end) return {};
        // Six digits are opaque: #ff8000 becomes FF8000FF, as if it had been written with eight.
        if (text.size() == 7) bits = bits << 8 | 0xFF;
    } else {
        const auto known = std::find_if(std::begin(color_names), std::end(color_names),
                                        [&](const auto& entry) { return entry.first == text; });
        if (known == std::end(color_names)) return {};
        bits = known->second << 8 | 0xFF;
    }
    return Color::fromBytes(static_cast<int>(bits >> 24), bits >> 16 & 0xFF, bits >> 8 & 0xFF, bits & 0xFF);
}

// The styles that tags have opened, with the name of each.
class Markup {
public:
    explicit Markup(const TextStyle& plain) : _open{{"", plain}} {}
    const TextStyle& style() const { return _open.back().second; }

    // The length of the tag that begins here; 0 when it is none.
    std::size_t take(std::string_view text) {
        // The search ends after 40 bytes, so a lone '<' in a long text costs little and is shown
        // as a letter.
        const std::size_t end = text.substr(0, 40).find('>');
        if (end == text.npos) return 0;
        std::string tag(text.substr(1, end - 1));
        std::transform(tag.begin(), tag.end(), tag.begin(),
                       [](char c) { return static_cast<char>(std::tolower(static_cast<unsigned char>(c))); });
        return (tag.starts_with('/') ? close(tag.substr(1)) : open(tag)) ? end + 1 : 0;
    }

private:
    bool open(const std::string& tag) {
        const std::size_t equals = std::min(tag.find('='), tag.size());
        const std::string name = tag.substr(0, equals);
        std::string_view value = std::string_view(tag).substr(std::min(equals + 1, tag.size()));
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        TextStyle style = this->style();
        if (tag == "b") {
            style.bold = true;
        } else if (tag == "i") {
            style.italic = true;
        } else if (name == "size") {
            int size = 0;
            const char* const end = value.data() + value.size();
            // A number too large for an int leaves size at 0 and is refused here, as is an empty
            // value.
            if (std::from_chars(value.data(), end, size).ptr != end || size < 1 || size > 500) return false;
            style.size = static_cast<float>(size);
        } else if (const auto color = name == "color" ? colorNamed(value) : std::nullopt) {
            style.color = *color;
            style.tinted = true;
        } else {
            return false;
        }
        // Each entry is a whole style, the one around it with a single change, so closing a tag
        // needs only a pop.
        _open.emplace_back(name, style);
        return true;
    }
    bool close(const std::string& name) {
        // Only the innermost tag can be closed; any other closing tag is left in the text. The
        // first entry is the plain style and stays, so that style() has something to return.
        if (_open.size() < 2 || _open.back().first != name) return false;
        _open.pop_back();
        return true;
    }

    std::vector<std::pair<std::string, TextStyle>> _open;
};

// ---- lines

class LineBreaker {
public:
    LineBreaker(TextLayout& layout, float width, float size) : _layout(layout), _most(width), _size(size) {}

    void add(char32_t letter, const Glyph& glyph, const TextStyle& style) {
        const std::size_t at = _layout.letters.size();
        // Both places are noted before the new letter is measured, with the ink so far as the
        // width of the line that would end here.
        if (at > _from && mayBreak(_before, letter)) _break = {at, _ink};
        if (at > _from && _before == joining_blank) _last_resort = {at, _ink};
        const float advance = glyph.advance * style.size;
        const bool blank = letter == ' ' || letter == joining_blank;
        // Blanks may hang over the edge. A line keeps at least one letter, even one wider than the
        // line.
        if (_most > 0 && !blank && _x + advance > _most && at > _from) {
            // A place at or before _from belongs to a line already ended. So the order is: an
            // ordinary break, then a joining blank, then the middle of the word.
            if (_break.at <= _from) _break = _last_resort;
            if (_break.at <= _from) {
                _layout.broken_words = true;
                _break = {at, _ink};
            }
            // With a width of 60 and letters 10 wide, "aaa bbbb" overflows at the third b. The
            // line ends at letter 4 with width 30, the two b's move from 40 and 50 to 0 and 10,
            // and the third goes to 20.
            endLine(_break.at, _break.width);
        }
        _layout.letters.push_back({&glyph, style, {_x, 0}});
        _x += advance;
        if (!blank) _ink = _x;
        _before = letter;
    }
    void endParagraph() {
        endLine(_layout.letters.size(), _ink);
        _before = 0;
    }

private:
    void endLine(std::size_t end, float width) {
        // The largest letter sets the height; an empty line takes the height of the plain style.
        // At size 16 the base lies 15.52 below the top and the next line begins at 20.
        float size = end > _from ? 0 : _size;
        for (std::size_t i = _from; i < end; ++i) size = std::max(size, _layout.letters[i].style.size);
        const float top = _layout.size.y, base = top + size * line_base;
        for (std::size_t i = _from; i < end; ++i) _layout.letters[i].pen.y = base;
        _layout.lines.push_back({_from, end, width, top, top + size * line_height});
        _layout.size = {std::max(_layout.size.x, width), top + size * line_height};
        // what was begun stands on the next line
        const float moved = end < _layout.letters.size() ? _layout.letters[end].pen.x : _x;
        for (std::size_t i = end; i < _layout.letters.size(); ++i) _layout.letters[i].pen.x -= moved;
        _x -= moved;
        _ink = std::max(0.0f, _ink - moved);
        _from = end;
    }

    struct Break {
        std::size_t at = 0;
        float width = 0;  // of the line before it
    };

    TextLayout& _layout;
    const float _most, _size;
    Break _break, _last_resort;
    std::size_t _from = 0;
    float _x = 0, _ink = 0;  // ink: without blanks at the end
    char32_t _before = 0;
};

}  // namespace

TextLayout layOutText(std::string_view text, const TextStyle& style, bool markup, float width) {
    std::string cleaned;
    // text may now look into cleaned, which therefore has to live as long as the loop.
    if (!isUtf8(text)) text = cleaned = cleanUtf8(text);
    TextLayout layout;
    LineBreaker lines(layout, width, style.size);
    Markup tags(style);
    for (std::size_t at = 0; at < text.size();) {
        if (markup && text[at] == '<') {
            if (const std::size_t tag = tags.take(text.substr(at))) {
                at += tag;
                continue;
            }
        }
        const CodePoint letter = codePointAt(text, at);
        std::size_t end = at + letter.bytes;
        // Both sides are the raw text, tags included. The blank keeps its own glyph and width, and
        // only the value given to the breaker changes.
        const bool joining = letter.value == ' ' && joins(text.substr(0, at), text.substr(end));
        if (letter.value == '\n') lines.endParagraph();
        // Control characters and invisible marks take no place. 0x2060 has to be left out, since
        // the breaker would take it for a joining blank.
        if (letter.value >= ' ' && letter.value != 0x2060 && !between(letter.value, 0x200B, 0x200F)) {
            // The lowest mark, 0x300, begins with the byte CC, so smaller bytes need no decoding.
            while (end < text.size() && static_cast<unsigned char>(text[end]) >= 0xCC) {
                const CodePoint mark = codePointAt(text, end);
                if (!joinsBefore(mark.value)) break;
                end += mark.bytes;
            }
            const Weight weight = style.display ? Weight::display : tags.style().bold ? Weight::bold : Weight::regular;
            lines.add(joining ? joining_blank : letter.value, findGlyph(text.substr(at, end - at), weight),
                      tags.style());
        }
        at = end;
    }
    // The last line is ended here, so even an empty text has one line with a height.
    lines.endParagraph();
    return layout;
}

}  // namespace tarnhold::engine
