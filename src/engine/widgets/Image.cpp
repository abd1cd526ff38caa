#include "engine/widgets/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/Node.h"

namespace tarnhold::engine {
namespace {

constexpr Rect whole_texture{{0, 0}, {1, 1}};
constexpr float frame_alpha = 0.12f;
constexpr int corner_steps = 4;

// A plain rectangle with round corners, a little lighter at its upper edge. The outermost pixel fades, so that the
// corners look smooth.
void drawRounded(Brush& brush, const Rect& place, float radius, Color color) {
    constexpr int points = 4 * (corner_steps + 1);
    radius = std::min({radius, place.width() / 2, place.height() / 2});
    const float fade = std::min(0.5f / std::max(brush.scale(), 0.01f), radius);
    std::array<Vertex, 1 + 2 * points> vertices;
    std::array<int, 9 * points> triangles;
    const auto at = [&](Float2 point, float alpha) {
        const float share = place.height() > 0 ? (point.y - place.low.y) / place.height() : 0;
        const float light = 0.88f + 0.2f * share;
        return Vertex{point, {}, {color.r * light, color.g * light, color.b * light, color.a * alpha}};
    };
    vertices[0] = at(place.center(), 1);
    for (int i = 0; i < points; ++i) {
        const int corner = i / (corner_steps + 1), step = i % (corner_steps + 1);
        const Float2 middle{corner == 0 || corner == 3 ? place.high.x - radius : place.low.x + radius,
                            corner < 2 ? place.high.y - radius : place.low.y + radius};
        const float angle =
            std::numbers::pi_v<float> / 2 * (static_cast<float>(corner) + static_cast<float>(step) / corner_steps);
        const Float2 outward{std::cos(angle), std::sin(angle)};
        const int inner = 1 + i, outer = inner + points, next = 1 + (i + 1) % points;
        vertices[static_cast<std::size_t>(inner)] = at(middle + outward * (radius - fade), 1);
        vertices[static_cast<std::size_t>(outer)] = at(middle + outward * (radius + fade), 0);
        const int corners[]{0, inner, next, inner, outer, next, next, outer, next + points};
        std::copy(std::begin(corners), std::end(corners), triangles.begin() + static_cast<std::ptrdiff_t>(i) * 9);
    }
    brush.triangles(nullptr, vertices, triangles);
}

}  // namespace

void Image::draw(Brush& brush) {
    const Rect place = node()->rect();
    if (sprite)
        brush.quad(sprite->texture, place, sprite->area, color);
    else if (texture)
        brush.quad(texture, place, whole_texture, color);
    else if (placeholder)
        drawRounded(brush, place, 6, {color.r, color.g, color.b, color.a * frame_alpha});
    else if (round > 0)
        drawRounded(brush, place, round, color);
    else
        brush.quad(nullptr, place, whole_texture, color);
}

}  // namespace tarnhold::engine
