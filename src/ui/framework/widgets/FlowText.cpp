/*
 * Scrolls a line by shifting its node against the mask. CheckText puts the line back and decides
 * whether it flows; onFrame then turns the time passed into a shift, until the text fits again.
 */
#include "ui/framework/widgets/FlowText.h"

#include <cmath>

#include "engine/loop/Clocks.h"
#include "engine/widgets/Text.h"

namespace tarnhold {
namespace {
constexpr float rest_at_ends = 1;
}

void FlowText::onLoaded() {
    if (!target_text) target_text = node()->getOrAdd<Text>();
    target_text->wrap = false;
}

Ref<Node> FlowText::mask() const {
    return tr_mask ? tr_mask : target_text->node()->parent();
}

float FlowText::excess() const {
    return target_text && mask() ? target_text->preferredWidth() - mask()->size().x : 0;
}

void FlowText::CheckText() {
    if (!target_text) onLoaded();
    shift(0);
    _seconds = 0;
    _flows = CheckEvent();
}

void FlowText::onFrame() {
    if (!_flows) return;
    const float way = excess();
    // The text or the mask has changed so that all fits: this takes the shift back and stops the
    // flow.
    if (way <= 0) return CheckText();
    // For 60 units too many at speed 30, a round lasts 4 seconds: one at rest, two moving, one at
    // rest. Then the line starts again from its beginning.
    _seconds = std::fmod(_seconds + static_cast<float>(engine::realDelta()), way / speed + 2 * rest_at_ends);

    // Where its first letter stands without a shift, and where it should.
    const Ref<Node> line = target_text->node();
    // The column of the alignment as 0, 0.5 or 1, the share of the width at which the text is
    // held.
    const float side = static_cast<float>(static_cast<int>(target_text->align) % 3) / 2;
    const float begins = line->rect().at({side, 0}).x - target_text->preferredWidth() * side;
    // The node has already moved by _shift, so that is added back to get the edge as seen from its
    // unshifted place.
    const float edge = line->toLocal(mask()->toWorld({mask()->rect().low.x, 0, 0})).x + _shift;
    shift(edge - begins - std::clamp((_seconds - rest_at_ends) * speed, 0.0f, way));
}

void FlowText::shift(float by) {
    // Only the difference is applied, which keeps moves made by others.
    if (by == _shift) return;
    const Ref<Node> line = target_text->node();
    line->setAnchoredPosition(line->anchoredPosition() + Float2{by - _shift, 0});
    _shift = by;
}

}  // namespace tarnhold
