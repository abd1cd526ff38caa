/*
 * Helpers for nodes that lie above the screens: they set up the canvas, push a node back inside
 * the screen and copy templates.
 */
#include "ui/framework/base/UIOverlay.h"

#include "engine/picture/Canvas.h"
#include "engine/scene/SceneLoader.h"

namespace tarnhold {

void putOnTop(Node& node, TopOrder order) {
    node.setAnchors({0, 0}, {1, 1});
    node.setOffsets({}, {});
    const Ref<Canvas> canvas = node.getOrAdd<Canvas>();
    canvas->overrideSorting = true;
    canvas->layer = engine::Layer::TopLayer;
    canvas->order = static_cast<int>(order);
}

void keepOnScreen(Node& node) {
    constexpr float margin = 6;
    const engine::Rect screen = engine::sceneTop().rect(), own = node.worldRect();
    // Gives the shift along one axis. On a screen from 0 to 100, a node from -10 to 30 yields
    // max(10 + 6, 0) - max(-70 + 6, 0) = 16 and ends at 6 to 46.
    const auto back = [](float below_low, float above_high) {
        return std::max(below_low + margin, 0.0f) - std::max(above_high + margin, 0.0f);
    };
    node.setWorldPosition(node.worldPosition() + Float3{back(screen.low.x - own.low.x, own.high.x - screen.high.x),
                                                        back(screen.low.y - own.low.y, own.high.y - screen.high.y), 0});
}

Ref<Node> copyTemplate(const std::string& name, Ref<Node> parent) {
    const Ref<Node> source = engine::findTemplate(name);
    // Callers such as UIOverlay::spawn use the copy without a test for null, so an unknown name
    // has to end here.
    if (!source) throw NoObject("there is no template " + name);
    return copy(source, parent);
}

}  // namespace tarnhold
