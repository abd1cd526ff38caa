/*
 * Passes the frame's first touch on as down, drag or up to the active nodes whose mask has that
 * bit. A node has one entry, to which AddObject adds bits and from which RemoveObject takes them.
 * Emptied entries stay in the list until tell sweeps them out before its next message.
 */
#include "ui/framework/widgets/UITouchManager.h"

#include "engine/input/Input.h"

namespace tarnhold {

void UITouchManager::AddObject(int mask, Ref<Node> node) {
    if (Listener* const known = instance()->find(node))
        known->mask |= mask;
    else
        instance()->_listeners.push_back({node, mask});
}

// Screens call it as they go, also at the end of the scene: it makes no manager.
void UITouchManager::RemoveObject(int mask, Ref<Node> node) {
    const Ref<UITouchManager> manager = Instance_noneCreate();
    if (Listener* const known = manager ? manager->find(node) : nullptr) known->mask &= ~mask;
}

bool UITouchManager::Contains(int mask, Ref<Node> node) {
    const Listener* const known = instance()->find(node);
    return known && (known->mask & mask) != 0;
}

UITouchManager::Listener* UITouchManager::find(Ref<Node> node) {
    for (Listener& listener : _listeners)
        if (listener.node == node) return &listener;
    return nullptr;
}

void UITouchManager::onFrame() {
    using enum engine::TouchPhase;
    if (engine::touches().empty()) return;
    const engine::Touch touch = engine::touches().front();
    _position = touch.position;
    if (touch.phase != stationary) tell(touch.phase == began ? down : touch.phase == moved ? drag : up);
}

void UITouchManager::tell(int bit) {
    std::erase_if(_listeners, [](const Listener& listener) { return !listener.node || listener.mask == 0; });
    // Walks a copy, since a receiver may add listeners or clear the list while it handles the
    // message. Changes made meanwhile count from the next touch event.
    for (const auto& [node, mask] : std::vector(_listeners))
        if ((mask & bit) != 0 && node && node->activeInScene()) send(node, "OnTouchEvent", bit);
}

}  // namespace tarnhold
