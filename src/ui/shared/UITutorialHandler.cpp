/*
 * Keeps a list of the handlers created and passes taps on their nodes to the tutorial while it has
 * steps left.
 */
#include "ui/shared/UITutorialHandler.h"

#include "ui/tutorial/director/UITutorial_TEST.h"

namespace tarnhold {

void UITutorialHandler::onCreated() {
    t_enabled = true;
    // Drops itself too, so that a second call does not list it twice.
    std::erase_if(_handlers, [this](Ref<UITutorialHandler> known) { return !known || known.get() == this; });
    _handlers.push_back(this);
}

void UITutorialHandler::ResetHandler() {
    // Empty entries must go first, as the loop reads through each one.
    std::erase(_handlers, nullptr);
    for (const Ref<UITutorialHandler>& handler : _handlers) handler->t_enabled = true;
}

void UITutorialHandler::OnButtonClick() {
    const auto director = UITutorial_TEST::instance();
    if (t_enabled && UITutorial_TEST::IsRemainTutorialStep()) director->OnClickTargetButton(node());
}

}  // namespace tarnhold
