#pragma once

#include "engine/widgets/Button.h"

namespace tarnhold {

// A button that also tells when it goes down and up. Shrinking and the click sound are those of every button.
class DButton : public engine::Button {
public:
    engine::HandlerList<> pressed, released;

    // Its present scale is the one that it comes back to.
    void ResetOriScale() { keepScale(); }

    void pointerDown(const engine::Pointer& pointer) override;
    void pointerUp(const engine::Pointer& pointer) override;
    void onDisabled() override;

private:
    void letGo();

    bool _down = false;
};

}  // namespace tarnhold
