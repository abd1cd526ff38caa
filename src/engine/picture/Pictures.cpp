/*
 * Finds sprites by name and turns encoded pictures into textures. A name is looked up among the
 * drawings first and then as a PNG of the package; spriteNamed goes on from there to a lettered
 * shape computed from the name's hash, so its callers get a sprite either way. Both keep their
 * results in KnownSprites, which is fetched through the package. Encoded bytes pass through an SDL
 * surface, and copyRows turns its rows upside down, as a Texture keeps its lowest row first.
 */
#include "engine/picture/Pictures.h"

#include <SDL2/SDL_image.h>

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <utility>

#include "core/base/Hash.h"
#include "core/base/Log.h"
#include "engine/drawings/Drawing.h"
#include "engine/storage/PackageIndex.h"
#include "engine/text/Fonts.h"

namespace tarnhold::engine {
namespace {

// At the default size below, a made shape has 96 / 40 = 2.4 pixels for each unit.
constexpr int made_size = 96;
constexpr float shown_size = 40;  // in canvas units, where nobody says otherwise

// Sprites that were found are held as long as this struct lives. The lettered ones belong to their
// users: when the last one lets go, the entry expires and the next request makes the shape anew.
struct KnownSprites {
    std::unordered_map<std::string, Shared<Sprite>> found;
    std::unordered_map<std::string, std::weak_ptr<Sprite>> lettered;
};

// Evenly spread around the wheel of colours, neither dark nor glaring.
Color colorOf(std::uint32_t hash) {
    // Hash 0 gives hue 0: k is 5 for red, 3 for green and 1 for blue, so red gets 0.78 and the
    // others 0.30. Each part stays between these two.
    const float hue = static_cast<float>(hash % 360) / 60;
    const auto part = [&](float shift) {
        const float k = std::fmod(hue + shift, 6.0f);
        return 0.78f - 0.48f * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f);
    };
    return {part(5), part(3), part(1), 1};
}

// How far the point lies inside the shape's edge, in shares of half its size: below 0 it is outside.
float inside(int shape, float x, float y) {
    const float ax = std::abs(x), ay = std::abs(y);
    // The point runs from -1 to 1 on both axes, with y upwards. The shield is straight above the
    // middle and rounded below it. The round square measures from a core that reaches to 0.6, with
    // a radius of 0.34, so its sides lie at 0.94.
    switch (shape) {
        case 0:  // circle
            return 1 - std::hypot(x, y);
        case 1:  // hexagon
            return 0.95f - std::max(ay, ax * 0.866f + ay * 0.5f);
        case 2:  // shield
            return std::min(0.92f - ax, y > 0 ? 0.92f - y : 0.92f - std::hypot(ax * 0.95f, y));
        default: {  // round square
            const float corner_x = std::max(ax - 0.6f, 0.0f), corner_y = std::max(ay - 0.6f, 0.0f);
            return 0.34f - std::hypot(corner_x, corner_y);
        }
    }
}

// Those that begin its words, two at most: "Btn_Play" is BP.
std::string lettersOf(const std::string& name) {
    std::string letters;
    // Starting with a sign that is no letter lets the first character begin a word. A capital
    // after a small letter begins one too: "goldMine" is GM. The digits in "Level12" begin none,
    // which leaves L.
    char before = '_';
    for (const char c : name) {
        const auto letter = static_cast<unsigned char>(c);
        const bool begins =
            std::isalnum(letter) && (!std::isalnum(static_cast<unsigned char>(before)) ||
                                     (std::isupper(letter) && std::islower(static_cast<unsigned char>(before))));
        if (begins && letters.size() < 2) letters += static_cast<char>(std::toupper(letter));
        before = c;
    }
    return letters;
}

void write(Texture& texture, const std::string& letters) {
    constexpr int pixels = 38;
    // The widths are summed first so that the letters can be centred as one line.
    float width = 0;
    for (const char c : letters) width += findGlyph({&c, 1}, Weight::bold).advance * pixels;
    float pen = (made_size - width) / 2;
    for (const char c : letters) {
        const Glyph& glyph = findGlyph({&c, 1}, Weight::bold);
        const Glyph::Picture& picture = glyph.picture(pixels, false);
        const int left = static_cast<int>(pen + picture.place.low.x);
        const int low = static_cast<int>(made_size / 2 - pixels * 0.36f + picture.place.low.y);
        pen += glyph.advance * pixels;
        // The pen has moved on already, so a glyph without pixels still takes up its width.
        if (!picture.page) continue;
        const auto page = static_cast<float>(picture.page->width);
        // The area is in shares of the page. Both axes are scaled by the width, which counts on
        // square pages; the half rounds to the nearest pixel.
        const int from_x = static_cast<int>(picture.area.low.x * page + 0.5f);
        const int from_y = static_cast<int>(picture.area.low.y * page + 0.5f);
        for (int y = 0; y < static_cast<int>(picture.place.height()); ++y) {
            for (int x = 0; x < static_cast<int>(picture.place.width()); ++x) {
                const int column = left + x, row = low + y;
                if (column < 0 || row < 0 || column >= made_size || row >= made_size) continue;
                std::uint32_t& pixel = texture.pixels[static_cast<std::size_t>(row * made_size + column)];
                const std::uint32_t ink =
                    picture.page->pixels[static_cast<std::size_t>((from_y + y) * picture.page->width + from_x + x)] >>
                    24;
                // Alpha is kept, so ink beyond the shape's edge stays unseen. The colours move
                // towards white by the ink: 100 with ink 128 becomes 100 + 155 * 128 / 255 = 177.
                std::uint32_t mixed = pixel & 0xFF000000;
                for (int shift = 0; shift < 24; shift += 8) {
                    const std::uint32_t before = pixel >> shift & 0xFF;
                    mixed |= (before + (255 - before) * ink / 255) << shift;
                }
                pixel = mixed;
            }
        }
    }
}

Shared<Texture> makeTexture(const std::string& name) {
    const auto texture = std::make_shared<Texture>(made_size, made_size);
    const auto hash = static_cast<std::uint32_t>(nameHash(name));
    // The colour leaves out the lowest eight bits, two of which choose the shape, so that names of
    // one shape still differ in colour.
    const Color color = colorOf(hash >> 8);
    for (int row = 0; row < made_size; ++row) {
        for (int column = 0; column < made_size; ++column) {
            const float x = (static_cast<float>(column) + 0.5f) * 2 / made_size - 1;
            const float y = (static_cast<float>(row) + 0.5f) * 2 / made_size - 1;
            // In pixels, as half the size is 48. The rim is 4 of them wide, and alpha rises from 0
            // to 255 over the first one inside the edge, which smooths it.
            const float depth = inside(static_cast<int>(hash % 4), x, y) * made_size / 2;
            const float light = (depth < 4 ? 1.25f : 0.85f + 0.15f * y) * 255;  // a brighter rim
            const auto byte = [&](float part) {
                return static_cast<std::uint32_t>(std::clamp(part * light, 0.0f, 255.0f));
            };
            const auto alpha = static_cast<std::uint32_t>(std::clamp(depth, 0.0f, 1.0f) * 255);
            texture->pixels[static_cast<std::size_t>(row * made_size + column)] =
                byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | alpha << 24;
        }
    }
    write(*texture, lettersOf(name));
    return texture;
}

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};

std::unique_ptr<SDL_Surface, FreeSurface> readSurface(std::string_view bytes) {
    // The memory is read in place, so the bytes must stay valid during this call. The 1 has SDL
    // close the stream, also on failure.
    SDL_Surface* surface = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
    // The new surface is made before exchange hands out the old one to be freed. When the
    // conversion fails, the result is null, as for unreadable bytes.
    if (surface && surface->format->format != SDL_PIXELFORMAT_RGBA32)
        SDL_FreeSurface(std::exchange(surface, SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0)));
    return std::unique_ptr<SDL_Surface, FreeSurface>(surface);
}

// Surfaces count their rows from above.
void copyRows(const SDL_Surface& from, Texture& to, int top) {
    // The pitch is in bytes and may exceed the row's pixels. What doesn't fit is cut off at the
    // right and below. In a texture 100 high with top 40, the first row goes to row 59.
    for (int row = 0; row < std::min(from.h, to.height - top); ++row)
        std::copy_n(
            reinterpret_cast<const std::uint32_t*>(static_cast<const std::uint8_t*>(from.pixels) + row * from.pitch),
            std::min(from.w, to.width), to.pixels.begin() + std::ptrdiff_t{to.height - 1 - top - row} * to.width);
}

}  // namespace

Shared<Texture> readTexture(std::string_view bytes) {
    const auto surface = readSurface(bytes);
    if (!surface) return nullptr;
    const auto texture = std::make_shared<Texture>(surface->w, surface->h);
    copyRows(*surface, *texture, 0);
    return texture;
}

void readStrip(std::string_view bytes, int top, const std::function<Texture&()>& texture) {
    if (const auto surface = readSurface(bytes)) copyRows(*surface, texture(), top);
}

Shared<Sprite> findSprite(const std::string& name) {
    auto& known = ofPackage<KnownSprites>().found;
    if (const auto held = known.find(name); held != known.end()) return held->second;
    const auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    // A drawing wins over a file of the same name. It gets no texture here, only its measures.
    if (auto drawing = findDrawing(name)) {
        sprite->size = drawing->size;
        sprite->border = drawing->border;
        sprite->pivot.y = drawing->foot;
        sprite->drawing = std::make_shared<const Drawing>(std::move(*drawing));
    } else {
        if (const auto bytes = readPackageFileByName("pictures/" + name + ".png"))
            sprite->texture = readTexture(*bytes);
        // A miss isn't remembered, so the next call searches again.
        if (!sprite->texture) return {};
        sprite->texture->name = name;
        sprite->size = {static_cast<float>(sprite->texture->width), static_cast<float>(sprite->texture->height)};
    }
    return known[name] = sprite;
}

bool hasPictures() {
    return !packageFilesIn("pictures").empty();
}

Shared<Sprite> spriteNamed(const std::string& name) {
    if (const auto found = findSprite(name)) return found;
    std::weak_ptr<Sprite>& known = ofPackage<KnownSprites>().lettered[name];
    // Asked before the error is logged, so a missing name isn't logged again while its shape is in
    // use.
    if (const auto held = known.lock()) return held;
    if (hasPictures()) logError("There is no picture " + name);
    const auto sprite = std::make_shared<Sprite>();
    sprite->texture = makeTexture(name);
    sprite->texture->name = sprite->name = name;
    sprite->size = {shown_size, shown_size};
    known = sprite;
    return sprite;
}

}  // namespace tarnhold::engine
