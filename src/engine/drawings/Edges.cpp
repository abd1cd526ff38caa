/*
 * Changes the edges of a finished texture in place: one function fades its four corners along a
 * circle, the other blends a coloured line in around the figure. Where both are used, the corners
 * come first, so that the line follows the cut.
 */
#include "engine/drawings/Edges.h"

#include <algorithm>
#include <cmath>

namespace tarnhold::engine {

void cutCorners(Texture& picture, float radius) {
    // At most half the shorter side, or mirrored corners would overlap and fade a pixel twice.
    const int size = std::min(static_cast<int>(std::ceil(radius)), std::min(picture.width, picture.height) / 2);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            // Measured to the pixel's centre: with radius 4, pixel (1, 0) is 4.30 away and keeps
            // 0.2 of its alpha.
            const float way = std::hypot(radius - static_cast<float>(x) - 0.5f, radius - static_cast<float>(y) - 0.5f);
            const float kept = std::clamp(radius - way + 0.5f, 0.0f, 1.0f);
            for (const int row : {y, picture.height - 1 - y})
                for (const int column : {x, picture.width - 1 - x}) {
                    std::uint32_t& pixel = picture.pixels[static_cast<std::size_t>(row * picture.width + column)];
                    const auto alpha = static_cast<std::uint32_t>(static_cast<float>(pixel >> 24) * kept);
                    pixel = (pixel & 0xFFFFFF) | alpha << 24;
                }
        }
}

void addRim(Texture& picture, float width, Color color) {
    struct Neighbour {
        int right, up;
        float share;  // of its alpha that reaches here
    };
    std::vector<Neighbour> neighbours;
    const int reach = static_cast<int>(std::ceil(width));
    for (int up = -reach; up <= reach; ++up)
        for (int right = -reach; right <= reach; ++right) {
            // Full up to the width, then fading over one more pixel: for width 1.5, a neighbour 2
            // away gives 0.5.
            const float share = width + 1 - std::hypot(static_cast<float>(right), static_cast<float>(up));
            if (share > 0) neighbours.push_back({right, up, std::min(share, 1.0f) / 255});
        }

    // Read from a copy, or the rim just laid would spread further from pixel to pixel.
    const std::vector<std::uint32_t> figure = picture.pixels;
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) {
            std::uint32_t& pixel = picture.pixels[static_cast<std::size_t>(y * picture.width + x)];
            if (pixel >> 24 == 0xFF) continue;
            float rim = 0;
            for (const auto& [right, up, share] : neighbours) {
                const int column = x + right, row = y + up;
                if (column < 0 || row < 0 || column >= picture.width || row >= picture.height) continue;
                const std::uint32_t near = figure[static_cast<std::size_t>(row * picture.width + column)];
                rim = std::max(rim, static_cast<float>(near >> 24) * share);
            }
            if (rim <= 0) continue;
            const Color own = unpacked(pixel);
            // The pixel lies over the rim: own alpha 0.5 and rim 1 give alpha 1 and half of each
            // colour.
            const float alpha = own.a + rim * (1 - own.a);
            Color mixed = lerp(color, own, own.a / alpha);
            mixed.a = alpha;
            pixel = packed(mixed);
        }
}

}  // namespace tarnhold::engine
