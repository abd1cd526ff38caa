#include "engine/widgets/Image.h"

#include <array>
#include <cmath>
#include <numbers>

#include "engine/Node.h"

namespace tarnhold::engine {
namespace {

constexpr Rect whole_texture{{0, 0}, {1, 1}};
constexpr float frame_alpha = 0.12f;
constexpr int corner_steps = 4;

// A plain rectangle with round corners, a little lighter at its upper edge.
void drawRounded(Brush& brush, const Rect& place, float radius, Color color) {
    radius = std::min({radius, place.width() / 2, place.height() / 2});
    std::array<Vertex, 4 * (corner_steps + 1) + 1> outline;
    std::array<int, 3 * (outline.size() - 1)> triangles;
    const auto at = [&](Float2 point) {
        const float share = place.height() > 0 ? (point.y - place.low.y) / place.height() : 0;
        const float light = 0.88f + 0.2f * share;
        return Vertex{point, {}, {color.r * light, color.g * light, color.b * light, color.a}};
    };
    outline[0] = at(place.center());
    std::size_t count = 1;
    for (int corner = 0; corner < 4; ++corner) {
        const Float2 middle{corner == 0 || corner == 3 ? place.high.x - radius : place.low.x + radius,
                            corner < 2 ? place.high.y - radius : place.low.y + radius};
        for (int step = 0; step <= corner_steps; ++step) {
            const float angle =
                std::numbers::pi_v<float> / 2 * (static_cast<float>(corner) + static_cast<float>(step) / corner_steps);
            outline[count++] = at(middle + Float2{std::cos(angle), std::sin(angle)} * radius);
        }
    }
    const int last = static_cast<int>(outline.size()) - 1;
    for (int i = 0; i < last; ++i) {
        const auto first = static_cast<std::size_t>(i) * 3;
        triangles[first] = 0;
        triangles[first + 1] = i + 1;
        triangles[first + 2] = i + 1 < last ? i + 2 : 1;
    }
    brush.triangles(nullptr, outline, triangles);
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
