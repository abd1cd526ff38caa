/*
 * Holds what renderers share, such as their materials, value blocks and boxes, and draws sprites,
 * meshes and trails. Each draw hands a Brush quads or triangles in the node's own coordinates, and
 * bounds gives the matching rectangle, which worldBox carries over into the world. Materials from
 * defaultMaterial are shared by all who ask for the same shader, so a renderer that wants to
 * change one goes through ownMaterial first.
 */
#include "engine/picture/Renderers.h"

#include <algorithm>
#include <map>

#include "core/constants/PresentationConst.h"
#include "engine/loop/Clocks.h"
#include "engine/objects/Node.h"

namespace tarnhold::engine {

Shared<Material> Renderer::ownMaterial(std::size_t slot) {
    if (slot >= materials.size() || !materials[slot]) return nullptr;
    _own.resize(materials.size());
    // The copy also takes the slot, so the next call finds both equal and returns it again. When
    // another material has been put into the slot since, that one is copied instead.
    if (!_own[slot] || _own[slot] != materials[slot])
        _own[slot] = materials[slot] = std::make_shared<Material>(*materials[slot]);
    return _own[slot];
}

MaterialValues Renderer::block() const {
    return _block ? *_block : MaterialValues();
}

void Renderer::setBlock(const MaterialValues& values) {
    // Copied, so that the caller can refill the same values for the next renderer.
    _block = std::make_shared<MaterialValues>(values);
}

Rect Renderer::bounds() const {
    return node()->rect();
}

Rect Renderer::worldBox() const {
    const Rect own = bounds();
    // Starts inside out, so that the first corner sets both ends. All four corners are needed,
    // because in a turned node any of them may be the outermost.
    Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const Float2 corner : {own.low, own.high, Float2{own.low.x, own.high.y}, Float2{own.high.x, own.low.y}}) {
        const Float3 world = node()->toWorld({corner.x, corner.y, 0});
        box.include({world.x, world.y});
    }
    return box;
}

Shared<Material> defaultMaterial(const std::string& shader) {
    static std::map<std::string, Shared<Material>> known;
    Shared<Material>& material = known[shader];
    if (!material) {
        material = std::make_shared<Material>();
        material->name = material->shader = shader;
    }
    return material;
}

namespace {

Rect placeOf(const Sprite& sprite) {
    // The pivot is a share of the size and lies at the node's origin: 40 by 20 with pivot (0.5, 0)
    // reaches from (-20, 0) to (20, 20).
    const Float2 low{-sprite.size.x * sprite.pivot.x, -sprite.size.y * sprite.pivot.y};
    return {low, low + sprite.size};
}

}  // namespace

Rect SpriteRenderer::bounds() const {
    return sprite ? placeOf(*sprite) : Rect();
}

void SpriteRenderer::draw(Brush& brush) {
    if (!sprite) return;
    Rect area = sprite->area;
    // Only the texture's area is mirrored; the place stays the same, even with a pivot off the
    // centre.
    if (flip_x) std::swap(area.low.x, area.high.x);
    if (flip_y) std::swap(area.low.y, area.high.y);
    brush.quad(sprite->textureFor(brush.scale(), brush.team()), placeOf(*sprite), area, color);
}

Rect MeshRenderer::bounds() const {
    if (!mesh) return node()->size() == Float2() && sprite ? placeOf(*sprite) : node()->rect();
    // Without this the box below would stay inside out.
    if (mesh->vertices.empty()) return {};
    Rect box{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const Float3 vertex : mesh->vertices) box.include({vertex.x, vertex.y});
    return box;
}

void MeshRenderer::draw(Brush& brush) {
    if (!mesh) {
        if (!sprite) return;
        const Rect place = bounds();
        // The larger ratio counts, so that the texture is fine enough on both axes: a sprite of 40
        // by 40 over 80 by 120 is asked for at 3 times the scale.
        const float stretch = std::max(place.width() / sprite->size.x, place.height() / sprite->size.y);
        brush.quad(sprite->textureFor(brush.scale() * stretch, brush.team(), team_rim), place, sprite->area, color);
        return;
    }
    std::vector<Vertex> vertices;
    for (std::size_t i = 0; i < mesh->vertices.size(); ++i) {
        const Float3 at = mesh->vertices[i];
        const Color own = i < mesh->colors.size() ? mesh->colors[i] : Color();
        vertices.push_back({{at.x, at.y},
                            i < mesh->uvs.size() ? mesh->uvs[i] : Float2(),
                            {own.r * color.r, own.g * color.g, own.b * color.b, own.a * color.a}});
    }
    Shared<Texture> texture = sprite ? sprite->textureFor(brush.scale(), brush.team()) : nullptr;
    // The main texture of the first material goes before the sprite's, even when its entry holds
    // none.
    if (!materials.empty() && materials[0]) {
        const auto& slots = materials[0]->values.textures;
        const auto main = slots.find(Const::Material_MainTex);
        if (main != slots.end()) texture = main->second.texture;
    }
    brush.triangles(texture, vertices, mesh->triangles);
}

void TrailRenderer::onFrame() {
    const Float3 place = node()->worldPosition();
    // Points are dropped by age, also while the node stands still, so its ribbon runs out. A new
    // one is added only after a move or when none is left.
    std::erase_if(_way, [&](const Point& point) { return point.time < now() - seconds; });
    if (_way.empty() || _way.back().place != Float2{place.x, place.y}) _way.push_back({{place.x, place.y}, now()});
}

Rect TrailRenderer::bounds() const {
    // Starts at the node's own origin, which the box therefore includes even without points.
    Rect box{{0, 0}, {0, 0}};
    for (const Point& point : _way) {
        const Float3 local = node()->toLocal({point.place.x, point.place.y, 0});
        box.include({local.x, local.y});
    }
    return box;
}

void TrailRenderer::draw(Brush& brush) {
    if (_way.size() < 2) return;
    std::vector<Vertex> edges;
    std::vector<int> triangles;
    for (std::size_t i = 0; i < _way.size(); ++i) {
        const auto local = [&](std::size_t at) {
            const Float3 point = node()->toLocal({_way[at].place.x, _way[at].place.y, 0});
            return Float2{point.x, point.y};
        };
        // The direction runs from the point before to the point after; at either end the point
        // itself stands in for the missing neighbour.
        const Float2 way = local(std::min(i + 1, _way.size() - 1)) - local(i > 0 ? i - 1 : 0);
        // The share of its time that a point has left: after 0.1 of 0.25 seconds it is 0.6, so a
        // width of 8 shrinks to 4.8, or 2.4 to each side. The least length below avoids dividing
        // by zero where the neighbours coincide.
        const float left = std::clamp(1 - static_cast<float>(now() - _way[i].time) / seconds, 0.0f, 1.0f);
        const Float2 side = Float2{-way.y, way.x} * (width * left / 2 / std::max(length(way), 0.001f));
        const Color shown{color.r, color.g, color.b, color.a * left};
        for (const Float2 edge : {local(i) + side, local(i) - side}) edges.push_back({edge, {}, shown});
        // Point i owns the vertices 2i and 2i + 1. For i = 1 the triangles are 0, 1, 2 and 2, 1,
        // 3, which join it to the point before.
        if (const int at = static_cast<int>(2 * i); i > 0)
            triangles.insert(triangles.end(), {at - 2, at - 1, at, at, at - 1, at + 1});
    }
    brush.triangles(nullptr, edges, triangles);
}

}  // namespace tarnhold::engine
