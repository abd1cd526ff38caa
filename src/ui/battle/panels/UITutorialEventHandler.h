#pragma once

#include <functional>
#include <vector>
#include "engine/Names.h"

namespace tarnhold {

// Lets the tutorial hear of the next click on a node, once.
class UITutorialEventHandler : public Component {
public:
    using Action = std::function<void(Ref<UITutorialEventHandler>)>;

    bool t_enabled = true;

    static void SetupHandler(Ref<Node> target, Action action);
    static void ResetHandler();

    void InitEventRegist(Action action);
    // For the click. A press of a node that isn't a button keeps calling the first action.
    void ChangeAction(Action action) { event_action = std::move(action); }
    void OnClick();
    void Release();

private:
    void stopListening();

    static inline std::vector<Ref<UITutorialEventHandler>> list_handler;
    Action event_action;
};

}  // namespace tarnhold
