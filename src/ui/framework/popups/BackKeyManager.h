#pragma once

#include "engine/Names.h"
#include "engine/objects/ComponentSingleton.h"

namespace tarnhold {

// Gives Escape to the newest box, else to the screen in front that has a way back, else asks whether to quit.
class BackKeyManager : public ComponentSingleton<BackKeyManager> {
public:
    // It listens from the first call on.
    static Ref<BackKeyManager> instance() { return Instance(); }
    static void goBack();

    void onFrame() override;
};

}  // namespace tarnhold
