#include "engine/picture/Painter.h"

#include <cmath>

#include "engine/loop/Guard.h"
#include "engine/objects/Node.h"
#include "engine/picture/Look.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

namespace {

float greyed(float r, float g, float b, float grey) {
    const float light = 0.3f * r + 0.59f * g + 0.11f * b;
    return grey > 1 ? (light + 1) / 2 : light;
}

}  // namespace

Painter::View Painter::screen() {
    return {{}, screenSize(), pixelsPerUnit()};
}

void Painter::paint(std::span<const Drawn> list, const View& view) {
    _view = view;
    const Rect picture{{0, 0}, view.pixels};
    for (const Drawn& drawn : list) {
        const Look look = lookOf(*drawn.what);
        const Color tint = drawn.tint;
        _tint = {tint.r * look.tint.r, tint.g * look.tint.g, tint.b * look.tint.b, tint.a * look.tint.a};
        if (_tint.a <= 0) continue;
        const Rect clip = Rect::common(drawn.clip, look.clip);
        const Float2 low = inPixels({clip.low.x, clip.high.y}), high = inPixels({clip.high.x, clip.low.y});
        _clip =
            Rect::common(picture, {{std::round(low.x), std::round(low.y)}, {std::round(high.x), std::round(high.y)}});
        if (_clip.empty()) continue;
        _drawn = &drawn;
        _grey = look.grey;
        _team = look.team;
        _scale = length(Float2{drawn.placement.y.x, drawn.placement.y.y}) * view.per_unit;
        guard(*drawn.what, "draw", [&] { drawn.what->draw(*this); });
    }
    _drawn = nullptr;
    std::erase_if(_greys, [](const auto& entry) { return entry.second.of.expired(); });
}

const Shared<Texture>& Painter::greyCopy(const Shared<Texture>& texture) {
    Grey& grey = _greys[{texture.get(), _grey}];
    if (grey.copy && grey.of.lock() == texture && grey.revision == texture->revision) return grey.copy;
    grey = {texture, texture->revision, std::make_shared<Texture>(*texture)};
    for (std::uint32_t& pixel : grey.copy->pixels) {
        const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 0xFF) / 255; };
        const auto light = static_cast<std::uint32_t>(greyed(part(0), part(8), part(16), _grey) * 255 + 0.5f);
        pixel = (pixel & 0xFF000000) | light * 0x010101;
    }
    return grey.copy;
}

// From the upper left.
Float2 Painter::inPixels(Float2 world) const {
    return {(world.x - _view.center.x) * _view.per_unit + _view.pixels.x / 2,
            _view.pixels.y / 2 - (world.y - _view.center.y) * _view.per_unit};
}

Float2 Painter::toPixels(Float2 point) const {
    const Float3 world = _drawn->placement * Float3{point.x, point.y, 0};
    return inPixels({world.x, world.y});
}

// Only what stands upright has pixels that it can begin at.
Float2 Painter::snapped(Float2 point) const {
    const Placement& p = _drawn->placement;
    if (p.x.y != 0 || p.y.x != 0 || p.x.x <= 0 || p.y.y <= 0) return point;
    const Float2 pixels = toPixels(point);
    return {point.x + (std::round(pixels.x) - pixels.x) / (p.x.x * _view.per_unit),
            point.y - (std::round(pixels.y) - pixels.y) / (p.y.y * _view.per_unit)};
}

void Painter::triangles(const Shared<Texture>& texture, std::span<const Vertex> vertices,
                        std::span<const int> indices) {
    if (texture && !texture->usable()) return triangles(nullptr, vertices, indices);
    indices = indices.first(indices.size() / 3 * 3);
    for (const int index : indices)
        if (static_cast<std::size_t>(index) >= vertices.size()) return;

    const Color tint = _tint;
    _placed.assign(vertices.begin(), vertices.end());
    Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vertex& vertex : _placed) {
        vertex.position = toPixels(vertex.position);
        if (!std::isfinite(vertex.position.x + vertex.position.y)) return;
        box.include(vertex.position);
        Color& color = vertex.color;
        if (_grey > 0) color.r = color.g = color.b = greyed(color.r, color.g, color.b, texture ? 1 : _grey);
        color = {shownPart(color.r * tint.r), shownPart(color.g * tint.g), shownPart(color.b * tint.b),
                 shownPart(color.a * tint.a)};
    }
    if (box.overlaps(_clip))
        fill(_grey > 0 && texture && !texture->colorless ? greyCopy(texture) : texture, _placed, indices, _clip);
}

}  // namespace tarnhold::engine
