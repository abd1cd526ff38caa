/*
 * Turns an image into triangles for the brush. The draw method first settles how much of a gauge
 * is seen, then picks one way to paint: nine stretched parts for a sprite with a border, a cut
 * outline for a partly filled gauge, a plain quad for a picture, or a rounded or square rectangle
 * when there is none. The helpers above it keep no state and get all they need as arguments.
 * Heights grow upwards here, for places as for shares of a picture.
 */
#include "engine/widgets/Image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <vector>

#include "engine/objects/Node.h"
#include "engine/picture/Pictures.h"

namespace tarnhold::engine {
namespace {

constexpr Rect whole_texture{{0, 0}, {1, 1}};
constexpr float frame_alpha = 0.12f;
// Gives five points to each quarter circle: at 0, 22.5, 45, 67.5 and 90 degrees.
constexpr int corner_steps = 4;

// A plain rectangle with round corners, a little lighter at its upper edge. The outermost pixel fades, so that the
// corners look smooth.
void drawRounded(Brush& brush, const Rect& place, float radius, Color color) {
    constexpr int points = 4 * (corner_steps + 1);
    // A radius above half a side would make the corners overlap.
    radius = std::min({radius, place.width() / 2, place.height() / 2});
    // Half a pixel in units of the place, so the two rings lie one pixel apart: at scale 2 it is
    // 0.25. It is capped by the radius, or the inner ring would turn inside out.
    const float fade = std::min(0.5f / std::max(brush.scale(), 0.01f), radius);
    // The centre is vertex 0, the inner ring 1 to 20, the faded outer ring 21 to 40. Each point
    // adds three triangles: one from the centre and two across the fading edge.
    std::array<Vertex, 1 + 2 * points> vertices;
    std::array<int, 9 * points> triangles;
    const auto at = [&](Float2 point, float alpha) {
        const float share = place.height() > 0 ? (point.y - place.low.y) / place.height() : 0;
        // From 0.88 of the colour at the lower edge to 1.08 at the upper one.
        const float light = 0.88f + 0.2f * share;
        return Vertex{point, {}, {color.r * light, color.g * light, color.b * light, color.a * alpha}};
    };
    vertices[0] = at(place.center(), 1);
    for (int i = 0; i < points; ++i) {
        // Corners run anticlockwise from the upper right, as the angle does, so that the rings
        // never cross themselves.
        const int corner = i / (corner_steps + 1), step = i % (corner_steps + 1);
        const Float2 middle{corner == 0 || corner == 3 ? place.high.x - radius : place.low.x + radius,
                            corner < 2 ? place.high.y - radius : place.low.y + radius};
        const float angle =
            std::numbers::pi_v<float> / 2 * (static_cast<float>(corner) + static_cast<float>(step) / corner_steps);
        const Float2 outward{std::cos(angle), std::sin(angle)};
        // `next` wraps, which closes the ring: point 19 has inner 20 and outer 40, and its next is
        // 1 again.
        const int inner = 1 + i, outer = inner + points, next = 1 + (i + 1) % points;
        vertices[static_cast<std::size_t>(inner)] = at(middle + outward * (radius - fade), 1);
        vertices[static_cast<std::size_t>(outer)] = at(middle + outward * (radius + fade), 0);
        const int corners[]{0, inner, next, inner, outer, next, next, outer, next + points};
        std::copy(std::begin(corners), std::end(corners), triangles.begin() + static_cast<std::ptrdiff_t>(i) * 9);
    }
    brush.triangles(nullptr, vertices, triangles);
}

// The part of a picture that a gauge shows, as a convex or star-shaped outline around its first point. Points are
// shares of both sides.
std::vector<Float2> filledPart(Fill fill, float amount) {
    if (fill == Fill::horizontal) return {{0, 0}, {0, 1}, {amount, 1}, {amount, 0}};
    if (fill == Fill::vertical) return {{0, 0}, {0, amount}, {1, amount}, {1, 0}};
    // clockwise from the top
    std::vector<Float2> outline{{0.5f, 0.5f}, {0.5f, 1}};
    constexpr std::pair<float, Float2> corners[]{
        {0.125f, {1, 1}}, {0.375f, {1, 0}}, {0.625f, {0, 0}}, {0.875f, {0, 1}}};
    // Each corner that the hand has passed joins the outline. For an amount of 0.25 that is only
    // the upper right one, and the last point is {1, 0.5}: a quarter of the area.
    for (const auto& [share, corner] : corners)
        if (amount > share) outline.push_back(corner);
    const float angle = amount * 2 * std::numbers::pi_v<float>;
    // Stretches the direction until it meets the side of the square. The larger of sine and cosine
    // is never near 0, so the division holds.
    const float x = std::sin(angle), y = std::cos(angle), reach = 0.5f / std::max(std::abs(x), std::abs(y));
    outline.push_back({0.5f + x * reach, 0.5f + y * reach});
    return outline;
}

void drawFilled(Brush& brush, const Shared<Texture>& picture, const Rect& place, const Rect& area, Color color,
                Fill fill, float amount) {
    std::vector<Vertex> vertices;
    std::vector<int> triangles;
    for (const Float2 point : filledPart(fill, amount)) vertices.push_back({place.at(point), area.at(point), color});
    // A fan around the first vertex, which is why the outline has to be seen whole from that
    // point.
    for (int i = 2; i < static_cast<int>(vertices.size()); ++i)
        for (const int corner : {0, i - 1, i}) triangles.push_back(corner);
    brush.triangles(picture, vertices, triangles);
}

// Corners keep their size, sides and middle are stretched. In a small place all of it shrinks.
void drawNineParts(Brush& brush, const Sprite& sprite, const Rect& place, Color color) {
    // A border of 10 in a place 12 high is drawn 6 wide, so that opposite corners meet and don't
    // overlap.
    const float edge = std::min({sprite.border, place.width() / 2, place.height() / 2});
    if (edge <= 0) return;
    const Shared<Texture> picture = sprite.textureFor(brush.scale() * edge / sprite.border);
    // `inset` is measured in the place and `share` in the picture. Only the first shrinks, so a
    // small place still shows whole corners.
    const Float2 inset{edge, edge}, share{sprite.border / sprite.size.x, sprite.border / sprite.size.y};
    const Float2 at[]{place.low, place.low + inset, place.high - inset, place.high};
    const Float2 uv[]{{0, 0}, share, Float2{1, 1} - share, {1, 1}};
    for (int y = 0; y < 3; ++y)
        for (int x = 0; x < 3; ++x)
            brush.quad(picture, {{at[x].x, at[y].y}, {at[x + 1].x, at[y + 1].y}},
                       {{uv[x].x, uv[y].y}, {uv[x + 1].x, uv[y + 1].y}}, color);
}

// The largest rectangle in the middle whose sides are as those of the picture.
Rect withAspect(const Rect& place, Float2 picture) {
    if (picture.x <= 0 || picture.y <= 0) return place;
    // The tighter side decides: a picture of 20 by 20 in a place of 100 by 50 is scaled by 2.5 to
    // 50 by 50.
    const float scale = std::min(place.width() / picture.x, place.height() / picture.y);
    return Rect::around(place.center(), picture * scale);
}

}  // namespace

void Image::dress(const std::string& frame, Color plain, float radius) {
    // A sprite that is found keeps the present colour and radius.
    sprite = findSprite(frame);
    if (sprite) return;
    color = plain;
    round = radius;
}

void Image::draw(Brush& brush) {
    const float amount = std::clamp(fill_amount, 0.0f, 1.0f);
    if (fill != Fill::none && amount <= 0) return;
    Rect place = node()->rect();
    // A bar with a border gets shorter instead of being cut, so both its ends stay whole. A radial
    // gauge can't do that, and its sprite is stretched as one piece below.
    if (sprite && sprite->border > 0 && fill != Fill::radial) {
        if (fill == Fill::horizontal) place.high.x = place.low.x + place.width() * amount;
        if (fill == Fill::vertical) place.high.y = place.low.y + place.height() * amount;
        return drawNineParts(brush, *sprite, place, color);
    }
    Shared<Texture> picture = sprite ? sprite->texture : texture;
    const Rect area = sprite ? sprite->area : whole_texture;
    if (sprite && sprite->drawing) {
        if (keep_aspect) place = withAspect(place, sprite->size);
        // The side that is stretched more decides, so that the texture is fine enough for both.
        const float stretch = std::max(place.width() / sprite->size.x, place.height() / sprite->size.y);
        picture = sprite->textureFor(brush.scale() * stretch);
    } else if (keep_aspect && picture) {
        const Float2 pixels{static_cast<float>(picture->width), static_cast<float>(picture->height)};
        // Only the part of the texture that is shown counts: half the width of 200 by 100 pixels
        // is a square.
        place = withAspect(place, {pixels.x * area.width(), pixels.y * area.height()});
    }
    if (fill != Fill::none && amount < 1)
        drawFilled(brush, picture, place, area, color, fill, amount);
    else if (picture)
        brush.quad(picture, place, area, color);
    else if (placeholder && fill == Fill::none)
        drawRounded(brush, place, 6, {color.r, color.g, color.b, color.a * frame_alpha});
    else if (round > 0)
        drawRounded(brush, place, round, color);
    else
        brush.quad(nullptr, place, whole_texture, color);
}

}  // namespace tarnhold::engine
