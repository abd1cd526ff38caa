#include "engine/picture/Painter.h"

#include <cmath>

#include "engine/Guard.h"
#include "engine/Node.h"
#include "engine/picture/Material.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"

namespace tarnhold::engine {

namespace {

float greyOf(const Drawable& drawable) {
    const auto* material =
        drawable.type().role == Role::graphic ? static_cast<const Graphic&>(drawable).material.get() : nullptr;
    if (!material) return 0;
    return material->shader == "RTS/Grayscale" ? 1 : material->shader == "RTS/Grayscale_Bright" ? 2 : 0;
}

float greyed(float r, float g, float b, float grey) {
    const float light = 0.3f * r + 0.59f * g + 0.11f * b;
    return grey > 1 ? (light + 1) / 2 : light;
}

}  // namespace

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
        _grey = greyOf(*drawn.what);
        _scale = length(Float2{drawn.placement.y.x, drawn.placement.y.y}) * _per_unit;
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
        if (_grey > 0) color.r = color.g = color.b = greyed(color.r, color.g, color.b, texture ? 1 : _grey);
        color = {shown(color.r, tint.r), shown(color.g, tint.g), shown(color.b, tint.b), shown(color.a, tint.a)};
    }
    if (box.overlaps(_clip))
        fill(_grey > 0 && texture && !texture->colorless ? greyCopy(texture) : texture, _placed, indices, _clip);
}

}  // namespace tarnhold::engine
