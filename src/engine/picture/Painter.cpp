#include "engine/picture/Painter.h"

#include <cmath>

#include "engine/Guard.h"
#include "engine/Node.h"
#include "engine/picture/Screen.h"

namespace tarnhold::engine {

void Painter::paint(std::span<const Drawn> list) {
    _half = sceneTop().size() * 0.5f;
    _per_unit = pixelsPerUnit();
    const Rect picture{{0, 0}, screenSize()};
    for (const Drawn& drawn : list) {
        if (drawn.tint.a <= 0) continue;
        const Rect& clip = drawn.clip;
        const Float2 low{(clip.low.x + _half.x) * _per_unit, (_half.y - clip.high.y) * _per_unit};
        const Float2 high{(clip.high.x + _half.x) * _per_unit, (_half.y - clip.low.y) * _per_unit};
        _clip =
            Rect::common({{std::round(low.x), std::round(low.y)}, {std::round(high.x), std::round(high.y)}}, picture);
        if (_clip.empty()) continue;
        _drawn = &drawn;
        _scale = length(Float2{drawn.placement.y.x, drawn.placement.y.y}) * _per_unit;
        guard(*drawn.what, "draw", [&] { drawn.what->draw(*this); });
    }
    _drawn = nullptr;
}

Float2 Painter::toPixels(Float2 point) const {
    const Float3 world = _drawn->placement * Float3{point.x, point.y, 0};
    return {(world.x + _half.x) * _per_unit, (_half.y - world.y) * _per_unit};
}

// Only what stands upright has pixels that it can begin at.
Float2 Painter::snapped(Float2 point) const {
    const Placement& p = _drawn->placement;
    if (p.x.y != 0 || p.y.x != 0 || p.x.x <= 0 || p.y.y <= 0) return point;
    const Float2 pixels = toPixels(point);
    return {point.x + (std::round(pixels.x) - pixels.x) / (p.x.x * _per_unit),
            point.y - (std::round(pixels.y) - pixels.y) / (p.y.y * _per_unit)};
}

void Painter::triangles(const Shared<Texture>& texture, std::span<const Vertex> vertices,
                        std::span<const int> indices) {
    const Color tint = _drawn->tint;
    _placed.assign(vertices.begin(), vertices.end());
    Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vertex& vertex : _placed) {
        vertex.position = toPixels(vertex.position);
        box.include(vertex.position);
        const auto shown = [](float color, float factor) { return std::clamp(color * factor, 0.0f, 1.0f); };
        Color& color = vertex.color;
        color = {shown(color.r, tint.r), shown(color.g, tint.g), shown(color.b, tint.b), shown(color.a, tint.a)};
    }
    if (box.overlaps(_clip)) fill(texture, _placed, indices, _clip);
}

}  // namespace tarnhold::engine
