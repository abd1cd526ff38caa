/*
 * raise() notes an end on the real clock and shows the node; onFrame hides it once that is
 * reached.
 */
#include "ui/framework/base/DoubleTapShield.h"

#include "engine/widgets/Image.h"

namespace tarnhold {

void DoubleTapShield::OnInstanceCreated() {
    UIOverlay::OnInstanceCreated();
    node()->getOrAdd<Image>()->color.a = 0;
}

void DoubleTapShield::raise() {
    constexpr double double_tap_seconds = 0.3;
    // Raised again while up, it starts its time anew.
    instance()->_end = engine::realNow() + double_tap_seconds;
    instance()->node()->setActive(true);
}

void DoubleTapShield::onFrame() {
    if (engine::realNow() >= _end) node()->setActive(false);
}

}  // namespace tarnhold
