#pragma once

#include "engine/loop/Clocks.h"
#include "ui/framework/base/UIOverlay.h"

namespace tarnhold {

// What was tapped is gone, or means something else by now. The second tap of a double tap isn't for what has taken its
// place: for a moment, this clear image takes it.
class DoubleTapShield : public UIOverlay<DoubleTapShield, TopOrder::flights> {
public:
    static void raise();

    void OnInstanceCreated() override;
    void onFrame() override;
    void reset() override { node()->setActive(false); }

private:
    double _end = 0;  // in real time
};

}  // namespace tarnhold
