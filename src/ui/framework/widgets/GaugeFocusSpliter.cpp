/*
 * Places dividers and a focus handle along a gauge by setting their anchors to a share of its
 * width, so they follow when it is resized. MakeEqualitySplit comes first, since it sets max_step
 * and hides the handle until ActivateFocus.
 */
#include "ui/framework/widgets/GaugeFocusSpliter.h"

#include "engine/widgets/Image.h"

namespace tarnhold {

void GaugeFocusSpliter::ClearSteps() {
    for (const Ref<Node>& divider : std::exchange(_dividers, {})) destroy(divider);
    max_step = 0;
    focus_handle->node()->setActive(false);
}

void GaugeFocusSpliter::MakeEqualitySplit(int steps) {
    ClearSteps();
    max_step = std::max(steps, 0);
    // The ends get no divider: 4 steps make three, at 0.25, 0.5 and 0.75.
    for (int step = 1; step < max_step; ++step)
        putAt(_dividers.emplace_back(copy(source_divider->node(), node())), step);
    focus_handle->node()->moveLast();
}

void GaugeFocusSpliter::ActivateFocus(int step) {
    putAt(focus_handle->node(), std::clamp(step, 0, max_step));
}

void GaugeFocusSpliter::putAt(Ref<Node> mark, int step) const {
    // Without steps the share is 0, which avoids a division by zero.
    const float share = max_step > 0 ? static_cast<float>(step) / static_cast<float>(max_step) : 0;
    mark->setAnchors({share, mark->anchorLow().y}, {share, mark->anchorHigh().y});
    mark->setAnchoredPosition({0, mark->anchoredPosition().y});
    mark->stay();
    mark->setActive(true);
}

}  // namespace tarnhold
