/*
 * Attaches a handler to a node and runs an action when the node is clicked, after which the
 * handler destroys itself. A static list keeps the live handlers, so that ResetHandler can drop
 * them all at once.
 */
#include "ui/battle/panels/UITutorialEventHandler.h"

#include "engine/widgets/Button.h"

namespace tarnhold {

void UITutorialEventHandler::SetupHandler(Ref<Node> target, Action action) {
    const auto handler = target->getOrAdd<UITutorialEventHandler>();
    handler->InitEventRegist(std::move(action));
    // A node that already has a handler reuses it, so its old entry goes before the new one is
    // added. Entries whose handler has died are cleared out as well.
    std::erase_if(list_handler, [&](const auto& listed) { return !listed || listed == handler; });
    list_handler.push_back(handler);
}

void UITutorialEventHandler::ResetHandler() {
    // Release erases from list_handler, so the loop has to run over a list that was taken out of
    // it.
    for (const auto& handler : std::exchange(list_handler, {}))
        if (handler) handler->Release();
}

void UITutorialEventHandler::InitEventRegist(Action action) {
    // Without this a reused handler would be listening twice.
    stopListening();
    event_action = action;
    if (const auto button = node()->get<Button>())
        button->clicks.add<UITutorialEventHandler>(this, 0, [this] { OnClick(); });
    if (const auto events = node()->get<engine::PointerEvents>())
        events->down.add<UITutorialEventHandler>(this, 0, [this, action](const engine::Pointer&) { action(this); });
}

void UITutorialEventHandler::OnClick() {
    if (!t_enabled) return;
    // The action may release this handler or change event_action, so it runs from a copy, and self
    // tells afterwards whether there is still something to release.
    const Ref<UITutorialEventHandler> self = this;
    if (const Action action = event_action) action(self);
    if (self) Release();
}

void UITutorialEventHandler::Release() {
    stopListening();
    std::erase(list_handler, Ref<UITutorialEventHandler>(this));
    engine::destroy(Ref<Component>(this));
}

void UITutorialEventHandler::stopListening() {
    if (const auto button = node()->get<Button>()) button->clicks.remove(this, 0);
    if (const auto events = node()->get<engine::PointerEvents>()) events->down.remove(this, 0);
}

}  // namespace tarnhold
