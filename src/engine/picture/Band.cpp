/*
 * Paints shapes into a band of pixel rows, four pixels at a time. After begin has placed and
 * filled the band, paint cuts each shape to its rows and takes one of three ways: plain colour,
 * upright texture or turned texture. They find the source pixels, and lay tints these and blends
 * them over what is there. The room for places, runs and stretched rows is used again from shape
 * to shape, so a band can paint only one shape at a time.
 */
#include "engine/picture/Band.h"

#include <algorithm>
#include <cmath>

#include "engine/picture/Texture.h"

namespace tarnhold::engine {
namespace {

constexpr int margin = 4;  // behind each row, since pixels are taken four at a time
constexpr std::uint32_t white = 0xFFFFFFFF;

int foursIn(int pixels) {
    // Rounded up: 5 pixels take two fours, and so do 8.
    return (pixels + 3) / 4;
}

// The places of the nth four pixels of a row.
Floats stepped(float first, float step, int four) {
    // Reckoned from the first place each time instead of added up, so rounding errors don't grow
    // along the row.
    return first + (lanes + static_cast<float>(4 * four)) * step;
}

std::uint32_t pixelOf(Floats color) {
    using Bytes [[gnu::vector_size(4)]] = std::uint8_t;
    // The half makes the cut to whole numbers round: 99.6 becomes 100.1 and then 100.
    return std::bit_cast<std::uint32_t>(__builtin_convertvector(limited(color + 0.5f, 255), Bytes));
}

FourPixels fourOf(std::uint32_t pixel) {
    return FourPixels::of(Words{} + static_cast<std::int32_t>(pixel));
}

// Lays source(0), source(1) and so on over the pixels. What the last four cover too much is put back.
template <class Source>
void blend(std::uint32_t* pixels, int count, Source source) {
    // Must be read before the loop, which may write past the end. With a count of 5 it writes 8
    // pixels, and the last three get their old values back from here. At the end of a row this
    // reads and writes the margin.
    const Words behind = loadFour(pixels + count);
    for (int four = 0; four < foursIn(count); ++four) {
        std::uint32_t* const at = pixels + 4 * four;
        storeFour(at, over(source(four), FourPixels::of(loadFour(at))).packed());
    }
    storeFour(pixels + count, behind);
}

// Whether the shape's columns are those of its texture one by one, as with letters in their own size.
bool isUnscaled(const Shape& shape) {
    const int count = shape.right - shape.left;
    // Checking the first and the last column is enough, since the steps between them are even. The
    // tolerance is below half of the smallest part, so rounding in findPlaces gives whole columns
    // with no weight for the next.
    const float first = shape.u.first / Shape::texel, last = shape.u.at(count - 1, 0) / Shape::texel;
    const float column = std::floor(first + 0.5f), tolerance = 0.4f / Shape::texel;
    return std::abs(last - column - static_cast<float>(count - 1)) < tolerance &&
           std::abs(first - column) < tolerance && column >= 0 &&
           column + static_cast<float>(4 * foursIn(count)) <= static_cast<float>(shape.texture->width);
}

}  // namespace

// offsetOf reads _width and _top, which are set by then because they are declared before _pixels.
// With _top at 0 this is the size of all rows with their margins.
Band::Band(int width) : _width(width), _pixels(offsetOf(0, height)) {
    // Both must hold the longer side: _rows has places down the band for upright shapes, but along
    // a row for turned ones.
    _columns.resize(static_cast<std::size_t>(foursIn(std::max(width, height))));
    _rows.resize(_columns.size());
    for (Stretched& row : _stretched) row.pixels.resize(_columns.size());
}

void Band::begin(int top, std::uint32_t pixel) {
    _top = top;
    std::ranges::fill(_pixels, pixel);
}

void Band::paint(const Shape& shape) {
    // For a band that begins at 64, a shape with the rows 50 to 100 is painted from 64 to 100.
    const int top = std::max(shape.top, _top), bottom = std::min(shape.bottom, _top + height);
    if (!shape.texture)
        paintPlain(shape, top, bottom);
    else if (shape.upright)
        paintUpright(shape, top, bottom);
    else
        paintTurned(shape, top, bottom);
}

std::span<const std::uint32_t> Band::row(int y) const {
    return std::span(_pixels).subspan(offsetOf(0, y), static_cast<std::size_t>(_width));
}

void Band::paintPlain(const Shape& shape, int top, int bottom) {
    const auto runs = runsOf(shape, top, bottom);
    for (int y = top; y < bottom; ++y) {
        const auto [from, to] = runs[static_cast<std::size_t>(y - top)];
        if (from >= to) continue;
        const std::uint32_t color = pixelOf(shape.color.at(from - shape.left, y - shape.top));
        // One opaque colour hides what lies behind, so it needs no blending. A shaded shape can't
        // go this way, as the colour was taken at the run's first pixel only.
        if (!shape.shaded && color >> 24 == 0xFF)
            std::fill_n(&_pixels[offsetOf(from, y)], to - from, color);
        else
            lay(shape, y, from, to, [](int) { return fourOf(white); });
    }
}

// All rows use the same columns of the texture, and neighbours mostly the same rows: each is filtered once.
void Band::paintUpright(const Shape& shape, int top, int bottom) {
    const Texture& texture = *shape.texture;
    const bool unscaled = isUnscaled(shape);
    findPlaces(_columns.data(), shape.right - shape.left, shape.u.first, shape.u.across, texture.width);
    findPlaces(_rows.data(), bottom - top, shape.v.at(0, top - shape.top), shape.v.down, texture.height);
    // The kept rows belong to another shape or its columns; no row is -1, so none of them is taken
    // for this one.
    for (Stretched& row : _stretched) row.row = -1;

    for (int y = top; y < bottom; ++y) {
        // One entry holds the places of four rows: the seventh row from the top is lane 2 of the
        // second entry. Each weight stands there twice, hence the doubled lane.
        const Places& rows = _rows[static_cast<std::size_t>(y - top) / 4];
        const int lane = (y - top) % 4, row = rows.first[lane];
        const Halves weight = Halves{} + rows.weight[2 * lane];
        const FourPixels* const first = stretched(shape, row, unscaled);
        // Without weight the next row isn't looked at. That also covers a texture of a single row,
        // where findPlaces gives no other weight and there is no next row.
        if (weight[0] == 0) {
            lay(shape, y, shape.left, shape.right, [=](int four) { return first[four]; });
        } else {
            const FourPixels* const second = stretched(shape, row + 1, unscaled);
            lay(shape, y, shape.left, shape.right, [=](int four) { return mix(first[four], second[four], weight); });
        }
    }
}

void Band::paintTurned(const Shape& shape, int top, int bottom) {
    const int width = shape.texture->width, rows_in_all = shape.texture->height;
    const std::uint32_t* const pixels = shape.texture->pixels.data();
    // Both rows are read for every pixel below, so a texture of one row has to stand in for its
    // own next one.
    const std::uint32_t* const next_row = rows_in_all > 1 ? pixels + width : pixels;
    Places *const columns = _columns.data(), *const rows = _rows.data();
    // Borrowed as plain room. Its row number is then wrong, which does no harm because
    // paintUpright resets it before use.
    FourPixels* const filtered = _stretched[0].pixels.data();
    const auto runs = runsOf(shape, top, bottom);
    for (int y = top; y < bottom; ++y) {
        const auto [from, to] = runs[static_cast<std::size_t>(y - top)];
        if (from >= to) continue;
        findPlaces(columns, to - from, shape.u.at(from - shape.left, y - shape.top), shape.u.across, width);
        findPlaces(rows, to - from, shape.v.at(from - shape.left, y - shape.top), shape.v.across, rows_in_all);
        // Row and column become one index into the texture: row 3 and column 7 at a width of 100
        // give 307.
        for (int four = 0; four < foursIn(to - from); ++four) columns[four].first += rows[four].first * width;
        for (int four = 0; four < foursIn(to - from); ++four) {
            const auto& [at, weight] = columns[four];
            filtered[four] = mix(between(pixels, at, weight), between(next_row, at, weight), rows[four].weight);
        }
        lay(shape, y, from, to, [=](int four) { return filtered[four]; });
    }
}

// Places beyond the ends are those of the ends. The last one lies just before the last pixel, so that there is a next.
void Band::findPlaces(Places* places, int count, float first, float step, int pixels) {
    const auto last = static_cast<float>(std::max(0, (pixels - 1) * Shape::texel - 1));
    for (int four = 0; four < foursIn(count); ++four) {
        const Words parts = limited(stepped(first + 0.5f, step, four), last);
        // The lower eight bits are the weight of the next pixel, the rest is the pixel: 700 parts
        // are pixel 2 with weight 188.
        places[four] = {parts >> 8, inBothHalves(parts & 0xFF)};
    }
}

const FourPixels* Band::stretched(const Shape& shape, int row, bool unscaled) {
    // A row and the next one differ in parity, so they never push each other out. Going from rows
    // 4 and 5 to 5 and 6, only 6 is made, in the place of 4. This holds only while _columns
    // belongs to the same shape.
    Stretched& kept = _stretched[static_cast<std::size_t>(row % 2)];
    FourPixels* const made = kept.pixels.data();
    if (kept.row == row) return made;
    kept.row = row;
    const std::uint32_t* const pixels = shape.texture->pixels.data() + row * shape.texture->width;
    const Places* const columns = _columns.data();
    const int fours = foursIn(shape.right - shape.left);
    // The columns follow each other here, so the first of four tells where to load them all.
    if (unscaled)
        for (int four = 0; four < fours; ++four) made[four] = FourPixels::of(loadFour(pixels + columns[four].first[0]));
    else
        for (int four = 0; four < fours; ++four)
            made[four] = between(pixels, columns[four].first, columns[four].weight);
    return made;
}

// Lays the source's pixels over a part of a row, in the colour that the shape has there.
template <class Source>
void Band::lay(const Shape& shape, int y, int from, int to, Source source) {
    std::uint32_t* const pixels = &_pixels[offsetOf(from, y)];
    // Taken where the run begins, not at the shape's left edge, so that shading stays in place
    // when a run starts further in.
    const Floats first = shape.color.at(from - shape.left, y - shape.top);
    if (shape.shaded) {
        blend(pixels, to - from, [=, step = shape.color.across](int four) {
            const auto part = [&](int i) { return limited(stepped(first[i] + 0.5f, step[i], four), 255); };
            return tinted(source(four), FourPixels::of(part(0), part(1), part(2), part(3)));
        });
    } else if (const std::uint32_t color = pixelOf(first); color == white) {
        blend(pixels, to - from, source);
    } else if (color >> 24 != 0) {
        blend(pixels, to - from, [=, tint = fourOf(color)](int four) { return tinted(source(four), tint); });
    }
}

std::span<const Shape::Run> Band::runsOf(const Shape& shape, int top, int bottom) {
    const std::span runs(_runs.data(), static_cast<std::size_t>(bottom - top));
    shape.findRuns(top, runs);
    return runs;
}

std::size_t Band::offsetOf(int x, int y) const {
    // Rows lie a margin further apart than their width: with a width of 100 and _top at 64, pixel
    // 5 of row 66 is at 2 * 104 + 5 = 213.
    return static_cast<std::size_t>((y - _top) * (_width + margin) + x);
}

}  // namespace tarnhold::engine
