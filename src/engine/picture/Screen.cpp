/*
 * Converts between screen pixels and the canvas, whose origin is the middle of the screen, and
 * finds what lies under a point. setScreenSize sets the canvas size and scale that all conversions
 * here rely on, so it must run again when the window changes.
 */
#include "engine/picture/Screen.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/objects/Scene.h"
#include "engine/picture/DrawList.h"

namespace tarnhold::engine {
namespace {

bool isInside(const Drawn& drawn, Float2 world) {
    if (!drawn.clip.contains(world)) return false;
    const Placement& p = drawn.placement;
    // The determinant of the two axes, used to undo the placement: with axes (2, 0) and (0, 2) it
    // is 4, and a way of (6, 4) becomes the node's point (3, 2).
    const float area = p.x.x * p.y.y - p.x.y * p.y.x;
    if (std::abs(area) < 1e-9f) return false;  // seen from its edge
    const Float2 way = world - Float2{p.origin.x, p.origin.y};
    const Float2 own{(way.x * p.y.y - way.y * p.y.x) / area, (way.y * p.x.x - way.x * p.x.y) / area};
    return drawn.what->node()->rect().contains(own);
}

bool standsForAnswerer(const Graphic& graphic) {
    const Ref<Node> answerer = answering(graphic.node());
    // A decoration counts only when it answers itself or its answerer has no graphic of its own to
    // be hit.
    return answerer && (answerer == graphic.node() || !answerer->get<Graphic>());
}

}  // namespace

void setScreenSize(int width, int height) {
    const Float2 pixels{static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
    // The smaller ratio keeps the canvas from falling below its least size on either axis; the
    // other axis gets the surplus.
    const float scale = std::min(pixels.x / least_canvas.x, pixels.y / least_canvas.y);
    sceneTop().setSize(pixels * (1 / scale));
    scene().pixels_per_unit = scale;
}

float pixelsPerUnit() {
    return scene().pixels_per_unit;
}

Float2 screenSize() {
    return sceneTop().size() * pixelsPerUnit();
}

Float2 toScreen(Float3 world) {
    return (Float2{world.x, world.y} + sceneTop().size() * 0.5f) * pixelsPerUnit();
}

Float2 toWorld(Float2 screen) {
    return screen * (1 / pixelsPerUnit()) - sceneTop().size() * 0.5f;
}

Float2 toLocal(Ref<Node> node, Float2 screen) {
    const Float2 world = toWorld(screen);
    const Float3 local = node->toLocal({world.x, world.y, node->worldPosition().z});
    return {local.x, local.y};
}

std::optional<Float2> toLocal(Ref<Node> node, Float2 screen, Ref<Camera> camera) {
    // The camera decides only whether there is an answer, not where the point lies.
    return camera.object() ? std::optional(toLocal(node, screen)) : std::nullopt;
}

bool contains(Ref<Node> node, Float2 screen) {
    return node && node->rect().contains(toLocal(node, screen));
}

std::vector<Hit> hits(Float2 screen) {
    return hitsIn(drawList(sceneTop()), screen);
}

std::vector<Hit> hitsIn(const std::vector<Drawn>& picture, Float2 screen) {
    const Float2 world = toWorld(screen);
    std::vector<Hit> found;
    // Walked backwards, so the hit drawn last, on top, comes first.
    for (auto drawn = picture.rbegin(); drawn != picture.rend(); ++drawn) {
        // The role must be checked before the cast below, which is unchecked.
        if (drawn->what->type().role != Role::graphic || !drawn->touches) continue;
        const auto& graphic = static_cast<const Graphic&>(*drawn->what);
        if (graphic.touchable && isInside(*drawn, world) && (!graphic.decoration || standsForAnswerer(graphic)))
            found.push_back({drawn->what->node(), drawn->interactable});
    }
    return found;
}

}  // namespace tarnhold::engine
