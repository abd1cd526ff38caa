/*
 * Turns letters into white pictures on shared textures. findGlyph keeps one Glyph for each text
 * and weight; its constructor picks the first face that has the letter and measures the advance,
 * and picture() draws a size when it is first asked for, cuts it to its ink and copies it into a
 * free place of pages(). Faces and pages are shared by all glyphs with no lock, so this is work
 * for one thread at a time. When the pages begin anew their books number changes, and a glyph that
 * finds another number than its own drops its pictures.
 */
#include "engine/text/Fonts.h"

#include <SDL2/SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <unordered_map>

#include "core/base/Log.h"
#include "core/text/Text.h"
#include "engine/device/Device.h"

namespace tarnhold::engine {
namespace {

constexpr int measuring_size = 200;  // letters are measured large, so that widths fit every size
constexpr int page_size = 1024, most_pages = 8;

// Han characters look different in each country.
int hanStyle() {
    // The result is the index of a face within the .ttc collections. It is asked for once, when
    // the fonts are opened, so a later change of language doesn't change the shapes.
    const std::string& language = device().language;
    if (language == "ko") return 1;
    if (language.starts_with("zh")) return device().region == "TW" || device().region == "HK" ? 3 : 2;
    return 0;
}

// Mapped for good: a letter's shape lies in many places, and to read each from the file takes longer than to draw it.
SDL_RWops* openFile(const char* path) {
    const int file = open(path, O_RDONLY | O_CLOEXEC);
    if (file < 0) return nullptr;
    struct stat facts{};
    void* const bytes = fstat(file, &facts) == 0 && facts.st_size > 0
                            ? mmap(nullptr, static_cast<std::size_t>(facts.st_size), PROT_READ, MAP_PRIVATE, file, 0)
                            : MAP_FAILED;
    // The mapping outlives the descriptor.
    close(file);
    return bytes == MAP_FAILED ? nullptr : SDL_RWFromConstMem(bytes, static_cast<int>(facts.st_size));
}

// One font file in one weight, at the size that was asked for last.
class Face {
public:
    // A file that can't be opened leaves _font null, and such a face has to go before at() or
    // has() is called. No destructor closes the font, because copies of a Face share it.
    Face(const char* file, long index = 0) : _font(TTF_OpenFontIndexRW(openFile(file), 1, measuring_size, index)) {
        if (_font) TTF_SetFontHinting(_font, TTF_HINTING_LIGHT_SUBPIXEL);
    }

    explicit operator bool() const { return _font; }
    // The size and outline hold only until the next call for this face. The comparisons matter,
    // since each change makes SDL_ttf throw away the glyphs it has cached.
    TTF_Font* at(int size, int outline) {
        if (size != _size) TTF_SetFontSize(_font, _size = size);
        if (outline != TTF_GetFontOutline(_font)) TTF_SetFontOutline(_font, outline);
        return _font;
    }
    bool has(char32_t letter) const { return TTF_GlyphIsProvided32(_font, letter) != 0; }

private:
    TTF_Font* _font;
    int _size = measuring_size;
};

// The first that has a letter shows it.
std::vector<Face>& faces(Weight weight) {
    // never destroyed: nothing may draw after its end
    static auto& all = *new std::array<std::vector<Face>, 3>([] {
        TTF_Init();
        const int han = hanStyle();
        std::array<std::vector<Face>, 3> opened{
            std::vector<Face>{{"/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf"},
                              {"/usr/share/fonts/truetype/noto/NotoSansThai-Regular.ttf"},
                              {"/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc", han}},
            std::vector<Face>{{"/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf"},
                              {"/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf"},
                              {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", han}},
            std::vector<Face>{{"/usr/share/fonts/truetype/lato/Lato-Black.ttf"},
                              {"/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf"},
                              {"/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf"},
                              {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", han}}};
        for (std::vector<Face>& weight : opened) {
            // Done before any glyph keeps an index into the list. A weight may be left with no
            // face at all, so callers check for an empty list.
            if (std::erase_if(weight, [](const Face& face) { return !face; }) > 0)
                logError(
                    "Some fonts are missing: the packages fonts-lato, fonts-noto-core and fonts-noto-cjk have them");
        }
        return opened;
    }());
    return all[static_cast<std::size_t>(weight)];
}

// Textures that are filled with letters, row by row. When all are full, they begin anew.
struct Pages {
    std::vector<Shared<Texture>> pages;
    int x = 0, y = 0, row = 0;
    int books = 1;

    // A free place with a border of one pixel.
    std::pair<Shared<Texture>, Rect> take(int width, int height) {
        // A letter 30 wide at x = 1000 would need 1031 of the 1024 pixels, so a new row begins
        // below the highest letter of this one.
        if (x + width + 1 > page_size) {
            x = 0;
            y += row;
            row = 0;
        }
        if (pages.empty() || y + height + 1 > page_size) {
            // Glyphs may still hold the old textures through their pictures; the new number tells
            // them to let go.
            if (pages.size() == most_pages) {
                pages.clear();
                ++books;
            }
            pages.push_back(std::make_shared<Texture>(page_size, page_size));
            pages.back()->colorless = true;
            x = y = row = 0;
        }
        const Float2 low{static_cast<float>(x), static_cast<float>(y)};
        x += width + 1;
        row = std::max(row, height + 1);
        return {pages.back(), {low, low + Float2{static_cast<float>(width), static_cast<float>(height)}}};
    }
};
Pages& pages() {
    static Pages instance;
    return instance;
}

struct Surface {
    SDL_Surface* pixels;
    ~Surface() { SDL_FreeSurface(pixels); }
    std::uint32_t alpha(int x, int y) const {
        // pitch counts bytes and may be more than the pixels of a row take, so the row is found in
        // bytes first.
        const auto* row = static_cast<const std::uint8_t*>(pixels->pixels) + y * pixels->pitch;
        return reinterpret_cast<const std::uint32_t*>(row)[x] >> 24;
    }
};

// Around small letters it would be a blot.
int thickOutline(int pixels) {
    return pixels < 17 ? 1 : std::max(2, pixels / 10);
}

}  // namespace

int outlinePixels(int pixels) {
    return std::max(1, pixels / 14);
}

bool isDrawn(char32_t letter) {
    const std::vector<Face>& all = faces(Weight::regular);
    return all.empty() || std::ranges::any_of(all, [letter](const Face& face) { return face.has(letter); });
}

Glyph::Glyph(std::string text, Weight weight) : _text(std::move(text)), _weight(weight) {
    std::vector<Face>& all = faces(weight);
    if (all.empty()) return;
    const std::u16string units = toUtf16(_text);
    char32_t first = units.empty() ? U' ' : units[0];
    // Two UTF-16 units make one letter above 0xFFFF: D83D DE00 gives 0x10000 + 0xF400 + 0x200 =
    // 0x1F600.
    if (units.size() > 1 && (first & 0xFC00) == 0xD800) first = 0x10000 + ((first & 0x3FF) << 10) + (units[1] & 0x3FF);
    // Only the first code point decides, and its marks are drawn from the same face. If no face
    // has it, _face stays 0.
    for (int i = 0; i < static_cast<int>(all.size()); ++i)
        if (all[static_cast<std::size_t>(i)].has(first)) {
            _face = i;
            break;
        }
    TTF_Font* const font = all[static_cast<std::size_t>(_face)].at(measuring_size, 0);
    int width = 0;
    const std::size_t of_first = first < 0x80 ? 1 : first < 0x800 ? 2 : first < 0x10000 ? 3 : 4;
    if (_text.size() <= of_first)
        TTF_GlyphMetrics32(font, first, nullptr, nullptr, nullptr, nullptr, &width);
    else
        TTF_SizeUTF8(font, _text.c_str(), &width, nullptr);
    // A width of 110 at size 200 becomes 0.55, which is 11 pixels at size 20.
    advance = static_cast<float>(width) / measuring_size;
}

// The reference holds only until the next call on this glyph, which may grow or clear the list.
const Glyph::Picture& Glyph::picture(int pixels, bool outline) const {
    if (_books != pages().books) _pictures.clear();
    for (const Picture& known : _pictures)
        if (known.pixels == pixels && known.outline == outline) return known;
    _books = pages().books;
    // Entered before anything is drawn, so that a blank or a failed drawing is remembered too, as
    // a picture without a page.
    Picture& made = _pictures.emplace_back(Picture{pixels, outline, nullptr, {}, {}});
    std::vector<Face>& all = faces(_weight);
    if (all.empty()) return made;
    const int border = !outline ? 0 : _weight == Weight::display ? thickOutline(pixels) : outlinePixels(pixels);
    TTF_Font* const font = all[static_cast<std::size_t>(_face)].at(pixels, border);
    const Surface drawn{TTF_RenderUTF8_Blended(font, _text.c_str(), {255, 255, 255, 255})};
    if (!drawn.pixels) return made;

    // The bounds of the ink, with right and bottom exclusive. They start crossed over, so a
    // drawing without ink leaves left >= right.
    int left = drawn.pixels->w, right = 0, top = drawn.pixels->h, bottom = 0;
    for (int y = 0; y < drawn.pixels->h; ++y)
        for (int x = 0; x < drawn.pixels->w; ++x)
            if (drawn.alpha(x, y) > 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (left >= right) return made;

    const int width = right - left, height = bottom - top;
    const auto [page, place] = pages().take(width, height);
    // take() may have begun the pages anew. The older pictures then go, all but the one being
    // made. Erasing moves that one, so it is fetched again with back(), and the reference from
    // before must not be used any more.
    if (_books != pages().books) {
        _books = pages().books;
        _pictures.erase(_pictures.begin(), _pictures.end() - 1);
    }
    Picture& kept = _pictures.back();
    kept.page = page;
    kept.area = {place.low * (1.0f / page_size), place.high * (1.0f / page_size)};
    const auto page_x = static_cast<std::size_t>(place.low.x), page_y = static_cast<std::size_t>(place.low.y);
    // Rows are stored bottom up: at a height of 10 the top row, y = 0, goes to page_y + 9.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            page->pixels[(page_y + static_cast<std::size_t>(height - 1 - y)) * page_size + page_x +
                         static_cast<std::size_t>(x)] = drawn.alpha(left + x, top + y) << 24 | 0xFFFFFF;
    page->upload();

    int before_pen = 0;
    const std::u16string units = toUtf16(_text);
    TTF_GlyphMetrics32(font, units[0], &before_pen, nullptr, nullptr, nullptr, nullptr);
    // Ink that reaches left of the pen shifts the drawing: with before_pen at -3 and a border of
    // 2, the pen stands in column 5.
    const int pen = std::max(0, -before_pen) + border, over = drawn.pixels->h - TTF_FontHeight(font) - 2 * border;
    const int line = TTF_FontAscent(font) - border + std::max(0, over);  // high marks push the line down
    // Here y turns to go up from the line: with the line at row 20, ink from row 5 to 24 lies
    // between -4 and 15.
    kept.place = {{static_cast<float>(left - pen), static_cast<float>(line - bottom)},
                  {static_cast<float>(right - pen), static_cast<float>(line - top)}};
    return kept;
}

const Glyph& findGlyph(std::string_view letter, Weight weight) {
    static std::array<std::unordered_map<std::string, std::unique_ptr<Glyph>>, 3> known;
    static std::array<std::array<const Glyph*, 128>, 3> plain{};
    const auto face = static_cast<std::size_t>(weight);
    // The letter must not be empty. ASCII takes the short way through plain, without building and
    // hashing a string.
    const auto first = static_cast<unsigned char>(letter.front());
    if (letter.size() == 1 && first < 128 && plain[face][first]) return *plain[face][first];
    // Behind a unique_ptr a glyph keeps its address when the map grows, so plain and the layouts
    // can hold bare pointers.
    std::unique_ptr<Glyph>& glyph = known[face][std::string(letter)];
    if (!glyph) glyph = std::make_unique<Glyph>(std::string(letter), weight);
    if (letter.size() == 1 && first < 128) plain[face][first] = glyph.get();
    return *glyph;
}

}  // namespace tarnhold::engine
