#pragma once

#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// Tells the tutorial that its node was tapped.
class UITutorialHandler : public Component {
public:
    bool t_enabled = true;

    // Switches all of them on again.
    static void ResetHandler();

    void OnButtonClick();

    void onCreated() override;

    CALLS(UITutorialHandler, OnButtonClick)

private:
    static inline std::vector<Ref<UITutorialHandler>> _handlers;
};

}  // namespace tarnhold
