/*
 * Turns the enabling and disabling of a screen's components into requests to the account bar, and
 * does nothing when there is no bar. One component makes the bar untouchable, hidden or listening,
 * and on leaving hands over to another active one with the same wish. The other lifts the bar
 * above the canvas of its screen.
 */
#include "ui/shared/AccountLayer.h"

#include "engine/picture/Canvas.h"
#include "ui/lobby/main/UIAccount.h"

namespace tarnhold {

void AccountLayer::apply(bool on) {
    const Ref<UIAccount> bar = UIAccount::instance();
    if (!bar) return;
    // Another screen may still want the same.
    const auto others = engine::sceneTop().below<AccountLayer>(Inactive::skip);
    Ref<AccountLayer> wish = on ? this : nullptr;
    if (!on)
        for (const Ref<AccountLayer>& other : others)
            if (other.get() != this && other->active() && other->layer_type == layer_type) wish = other;

    switch (layer_type) {
        case Type::untouchable:
            return bar->RefreshPickState(!wish);
        case Type::hidden:
            return bar->SetShow(!wish);
        case Type::listening:
            return bar->RegistAccountLayer(wish);
    }
}

void AccountLayer::tell(const std::string& operation) const {
    if (!operation.empty()) send(node(), operation);
}

void AccountCanvasLayer::ForceEnableProcess() {
    const Ref<UIAccount> bar = UIAccount::instance();
    if (!bar) return;
    bar->layerOverrided = true;
    bar->RestoreLayer();
    const Ref<Canvas> own = node()->above<Canvas>();
    // Layers are compared first, orders only on a tie: a screen at (1, 5) lifts a bar at (1, 5) to
    // (1, 6), and one at (1, 4) leaves it there.
    if (own && std::pair(own->layer, own->order) >= std::pair(bar->canvas->layer, bar->canvas->order))
        bar->SetSortingOrder(own->layer, own->order + 1);
}

void AccountCanvasLayer::onDisabled() {
    const Ref<UIAccount> bar = UIAccount::instance();
    if (!bar) return;
    bar->layerOverrided = false;
    bar->RestoreLayer();
}

}  // namespace tarnhold
