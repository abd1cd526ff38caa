/*
 * Turns a draw list into triangles in pixels. For each piece, paint() sets tint, clip, scale, grey
 * and rim from its Look, then lets it draw; the drawable calls back into triangles(), which places
 * and colours the vertices and passes them to fill() of the derived class. The fields for the
 * current piece hold only during that call, so snapped(), serves() and triangles() depend on
 * paint() being under way. Grey and white copies of textures are kept between pictures.
 */
#include "engine/picture/Painter.h"

#include <algorithm>
#include <cmath>

#include "engine/loop/Guard.h"
#include "engine/objects/Node.h"
#include "engine/picture/Look.h"
#include "engine/picture/Renderers.h"
#include "engine/picture/Screen.h"
#include "engine/picture/Texture.h"
#include "engine/storage/PackageIndex.h"

namespace tarnhold::engine {

namespace {

// Pure red gives 0.3 as grey and 0.65 for the bright kind. Above 2 is the white that fillRim()
// asks for.
float greyed(float r, float g, float b, float grey) {
    if (grey > 2) return 1;
    const float light = 0.3f * r + 0.59f * g + 0.11f * b;
    return grey > 1 ? (light + 1) / 2 : light;
}

}  // namespace

Painter::View Painter::screen() {
    return {{}, screenSize(), pixelsPerUnit()};
}

void Painter::paint(std::span<const Drawn> list, const View& view) {
    _view = view;
    // What was shown last becomes the picture before, which serves() looks through; the older list
    // is emptied and reused.
    std::swap(_shown, _shown_before);
    _shown.clear();
    const Rect picture{{0, 0}, view.pixels};
    for (const Drawn& drawn : list) {
        const Look look = lookOf(*drawn.what);
        const Color tint = drawn.tint;
        _tint = {tint.r * look.tint.r, tint.g * look.tint.g, tint.b * look.tint.b, tint.a * look.tint.a};
        if (_tint.a <= 0) continue;
        const Rect clip = Rect::common(drawn.clip, look.clip);
        // Pixels count downwards, so the upper left corner comes from low x and high y. With 800
        // by 600 pixels, one per unit, a clip from (-100, -50) to (100, 50) becomes (300, 250) to
        // (500, 350).
        const Float2 low = inPixels({clip.low.x, clip.high.y}), high = inPixels({clip.high.x, clip.low.y});
        _clip =
            Rect::common(picture, {{std::round(low.x), std::round(low.y)}, {std::round(high.x), std::round(high.y)}});
        if (_clip.empty()) continue;
        _drawn = &drawn;
        _grey = look.grey;
        _team = look.team;
        // The length of the node's y axis on the screen: an axis 2 units long at 1.5 pixels per
        // unit gives 3.
        _scale = length(Float2{drawn.placement.y.x, drawn.placement.y.y}) * view.per_unit;
        _rim = look.rim * _scale;
        // Needs _drawn and _clip, so it can't move further up.
        if (isOutOfSight(*drawn.what)) continue;
        guard(*drawn.what, "draw", [&] { drawn.what->draw(*this); });
    }
    // The pointer leads into the caller's list, which may not outlive this call.
    _drawn = nullptr;
    std::erase_if(_copies, [](const auto& entry) { return entry.second.of.expired(); });
}

void Painter::drawWithAll(const std::function<void()>& draw) {
    ofPackage<RasterCache>().drawWithAll(draw, [this](const Texture& other_size) { return serves(other_size); });
}

// A rough view accepts any size. Otherwise a texture of another size may stand in only if this
// same drawable showed it in the picture before, so nothing new appears with the wrong pixels.
RasterCache::Serves Painter::serves(const Texture& other_size) const {
    if (_view.rough) return RasterCache::Serves::well;
    const bool has_shown_it = std::ranges::count(_shown_before, Shown{_drawn->what, &other_size}) > 0;
    return has_shown_it ? RasterCache::Serves::meanwhile : RasterCache::Serves::no;
}

const Shared<Texture>& Painter::copyIn(const Shared<Texture>& texture, float grey) {
    Copy& known = _copies[{texture.get(), grey}];
    // The key holds a bare address, which a new texture may get after the old one is gone; the
    // weak pointer tells them apart, and the revision shows changed pixels.
    if (known.copy && known.of.lock() == texture && known.revision == texture->revision) return known.copy;
    known = {texture, texture->revision, std::make_shared<Texture>(*texture)};
    for (std::uint32_t& pixel : known.copy->pixels) {
        const auto part = [&](int shift) { return static_cast<float>(pixel >> shift & 0xFF) / 255; };
        const auto light = static_cast<std::uint32_t>(greyed(part(0), part(8), part(16), grey) * 255 + 0.5f);
        // Keeps the alpha and repeats the light in the three other bytes: 0x80 becomes 0x808080.
        pixel = (pixel & 0xFF000000) | light * 0x010101;
    }
    return known.copy;
}

// Its own outline in light, a little to each side, before it is laid over the middle.
void Painter::fillRim(const Shared<Texture>& texture, std::span<const int> indices) {
    constexpr Color light = Color::fromBytes(255, 240, 176);
    const Shared<Texture>& outline = copyIn(texture, all_white);
    // Diagonal steps are 0.7 each way, which makes them about as long as the straight ones.
    for (const Float2 way :
         {Float2{1, 0}, {0.7f, 0.7f}, {0, 1}, {-0.7f, 0.7f}, {-1, 0}, {-0.7f, -0.7f}, {0, -1}, {0.7f, -0.7f}}) {
        // Each direction starts from the placed vertices again, so the shifts don't add up.
        std::vector<Vertex> moved = _placed;
        for (Vertex& vertex : moved) {
            vertex.position = vertex.position + way * _rim;
            vertex.color = {light.r, light.g, light.b, vertex.color.a};
        }
        fill(outline, moved, indices, _clip);
    }
}

// Large pictures beside the screen need not even be made.
bool Painter::isOutOfSight(const Drawable& what) const {
    const auto* const picture = dynamic_cast<const MeshRenderer*>(&what);
    if (!picture) return false;
    const Rect own = picture->bounds();
    Rect box{toPixels(own.low), toPixels(own.low)};
    // All four corners count, because a turned node can have any of them outermost.
    for (const Float2 corner : {own.high, Float2{own.low.x, own.high.y}, Float2{own.high.x, own.low.y}})
        box.include(toPixels(corner));
    return !box.overlaps(_clip);
}

// From the upper left.
Float2 Painter::inPixels(Float2 world) const {
    // At 2 pixels per unit in 800 by 600, the world's (10, 20) seen from the centre (0, 0) lies at
    // (420, 260).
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
    // Subtracted, because pixels grow downwards while y grows upwards.
    return {point.x + (std::round(pixels.x) - pixels.x) / (p.x.x * _view.per_unit),
            point.y - (std::round(pixels.y) - pixels.y) / (p.y.y * _view.per_unit)};
}

void Painter::triangles(const Shared<Texture>& texture, std::span<const Vertex> vertices,
                        std::span<const int> indices) {
    // An unusable texture is drawn as plain colours; the second call has none, so it goes no
    // deeper.
    if (texture && !texture->usable()) return triangles(nullptr, vertices, indices);
    indices = indices.first(indices.size() / 3 * 3);
    // A negative index becomes a huge number in the cast and is refused too.
    for (const int index : indices)
        if (static_cast<std::size_t>(index) >= vertices.size()) return;
    if (const Shown shown{_drawn->what, texture.get()}; _shown.empty() || _shown.back() != shown)
        _shown.push_back(shown);

    const Color tint = _tint;
    _placed.assign(vertices.begin(), vertices.end());
    Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (Vertex& vertex : _placed) {
        vertex.position = toPixels(vertex.position);
        if (!std::isfinite(vertex.position.x + vertex.position.y)) return;
        box.include(vertex.position);
        Color& color = vertex.color;
        // With a texture the vertices turn only plain grey, since its copy already holds the
        // brightening.
        if (_grey > 0) color.r = color.g = color.b = greyed(color.r, color.g, color.b, texture ? 1 : _grey);
        color = {shownPart(color.r * tint.r), shownPart(color.g * tint.g), shownPart(color.b * tint.b),
                 shownPart(color.a * tint.a)};
    }
    if (!box.overlaps(_clip)) return;
    // Comes first so that the picture itself covers the middle of the rim.
    if (_rim > 0 && texture) fillRim(texture, indices);
    fill(_grey > 0 && texture && !texture->colorless ? copyIn(texture, _grey) : texture, _placed, indices, _clip);
}

}  // namespace tarnhold::engine
