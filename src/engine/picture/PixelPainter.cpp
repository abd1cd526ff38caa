/*
 * Paints a list of drawn things into 32-bit pixels in two phases. While the list is walked, fill
 * gathers shapes; these are then sorted into horizontal bands, which several threads may paint.
 * Bands point to shapes and shapes to textures, so neither may be let go before paintBands
 * returns. The rows of a band hold colours multiplied by alpha, which handOver undoes where the
 * background isn't opaque.
 */
#include "engine/picture/PixelPainter.h"

#include <algorithm>
#include <atomic>

#include "engine/picture/Band.h"
#include "engine/picture/Cores.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {
namespace {

// A window of the usual size needs one core; one that fills a large display shares its bands among a few.
constexpr int pixels_per_thread = 600'000, most_threads = 4;

// A target of 1920 by 1080 has 2,073,600 pixels and gets 1 + 3 = 4 threads; one of 800 by 600 gets
// a single thread.
int threadsFor(const PixelPainter::Target& target) {
    return std::min(1 + target.width * target.height / pixels_per_thread, most_threads);
}

// Pixels are read in pairs, so a single column is doubled.
Shared<Texture> withPairs(const Shared<Texture>& texture) {
    if (texture->width > 1) return texture;
    const auto wider = std::make_shared<Texture>(2, texture->height);
    for (std::size_t i = 0; i < wider->pixels.size(); ++i) wider->pixels[i] = texture->pixels[i / 2];
    return wider;
}

// Takes the alpha out of the colour again. Where nothing is to be seen, the colour is that of the background.
std::uint32_t straight(std::uint32_t pixel, std::uint32_t behind) {
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 0) return behind;
    if (alpha == 0xFF) return pixel;
    // Half of alpha is added to round: 64 at alpha 128 gives (16320 + 64) / 128 = 128. The limit
    // keeps a part larger than alpha from running into the next byte.
    const auto part = [&](int shift) {
        return std::min(((pixel >> shift & 0xFF) * 255 + alpha / 2) / alpha, 255u) << shift;
    };
    return part(0) | part(8) | part(16) | alpha << 24;
}

void handOver(std::span<const std::uint32_t> row, const PixelPainter::Target& target, int y, std::uint32_t behind) {
    const std::span to(target.top_row + y * target.row_step, row.size());
    if (behind >> 24 == 0xFF)
        std::ranges::copy(row, to.begin());
    else
        std::ranges::transform(row, to.begin(), [=](std::uint32_t pixel) { return straight(pixel, behind); });
    // Green and alpha stay, while turning the rest by 16 bits swaps red and blue: 0xFF332211
    // becomes 0xFF112233.
    if (target.blue_first)
        for (std::uint32_t& pixel : to) pixel = (pixel & 0xFF00FF00) | std::rotl(pixel & 0x00FF00FF, 16);
}

}  // namespace

PixelPainter::Target PixelPainter::Target::of(Texture& texture) {
    // A target without size has no bands, so nothing is written through its null pointer.
    if (!texture.usable()) return {};
    // The top row is the last in memory, hence the negative step.
    return {texture.pixels.data() + (texture.height - 1) * texture.width, -texture.width, texture.width,
            texture.height};
}

void PixelPainter::paintInto(const Target& target, Color behind, std::span<const Drawn> list, View view) {
    view.pixels = {static_cast<float>(target.width), static_cast<float>(target.height)};
    drawWithAll([&] {
        // Emptied inside the callback, so that each run of it starts from nothing.
        _shapes.clear();
        _textures.clear();
        paint(list, view);
    });
    sortIntoBands(target.height);
    paintBands(target, behind);
    _textures.clear();
}

void PixelPainter::fill(const Shared<Texture>& texture, std::span<const Vertex> vertices, std::span<const int> indices,
                        const Rect& clip) {
    // Fills in a row with the same texture share one entry. The shapes keep bare pointers, which
    // stay good when the vector grows, since only the shared pointers move.
    if (texture && (_textures.empty() || _textures.back() != texture)) _textures.push_back(withPairs(texture));
    addShapes(_shapes, texture ? _textures.back().get() : nullptr, vertices, indices, clip);
}

void PixelPainter::sortIntoBands(int height) {
    _bands.resize(static_cast<std::size_t>((height + Band::height - 1) / Band::height));
    for (auto& band : _bands) band.clear();
    for (const Shape& shape : _shapes) {
        // what was drawn later may have changed the texture
        if (shape.texture && (!shape.texture->usable() || shape.texture->width < 2)) continue;
        // The bottom row is exclusive. The bands aren't checked here, so a shape must already be
        // cut to the picture's height.
        for (int band = shape.top / Band::height; band * Band::height < shape.bottom; ++band)
            _bands[static_cast<std::size_t>(band)].push_back(&shape);
    }
}

void PixelPainter::paintBands(const Target& target, Color behind) const {
    const std::uint32_t empty = packed(behind);
    const float alpha = static_cast<float>(empty >> 24) / 255;
    // Alpha is taken back from the packed byte, so that both forms of the background agree after
    // rounding.
    const std::uint32_t ground = packed({behind.r * alpha, behind.g * alpha, behind.b * alpha, alpha});
    std::atomic<std::size_t> next = 0;
    onCores(threadsFor(target), [&] {
        Band band(target.width);
        // Each number goes to one thread and bands share no rows, so the target needs no lock.
        for (std::size_t number = next++; number < _bands.size(); number = next++) {
            const int top = static_cast<int>(number) * Band::height;
            band.begin(top, ground);
            for (const Shape* shape : _bands[number]) band.paint(*shape);
            for (int y = top; y < std::min(top + Band::height, target.height); ++y)
                handOver(band.row(y), target, y, empty);
        }
    });
}

}  // namespace tarnhold::engine
