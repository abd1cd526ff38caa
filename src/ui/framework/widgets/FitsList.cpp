/*
 * Compares the height of a list's rows with the list's full height in each late frame, and takes
 * the difference off the list and its window. _taken remembers how much is gone, so the window
 * grows again when rows are added.
 */
#include "ui/framework/widgets/FitsList.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/widgets/LoopScrollRect.h"

namespace tarnhold {
namespace {

float heightOfRows(const engine::ScrollView& list) {
    const auto long_list = dynamic_cast<const engine::LoopScrollRect*>(&list);
    if (!long_list) return list.content->size().y;
    float height = 0;
    const std::vector<Ref<Node>> rows = long_list->rows();
    // Not all rows exist, so their sum would be too small; the list gets its full height.
    if (static_cast<int>(rows.size()) < long_list->totalCount) return std::numeric_limits<float>::max();
    for (const Ref<Node>& row : rows)
        if (row->active()) height += row->size().y + long_list->spacing;
    return height;
}

}  // namespace

void FitsList::onLateFrame() {
    if (!list || !list->content) return;
    const float whole = list->node()->size().y + _taken;
    // With a full height of 500 and rows of 300, 200 is taken off; in the next frame 500 - 300 -
    // 200 leaves nothing to do. The inner min keeps the clamp's bounds in order when the list is
    // lower than `least`.
    const float further = whole - std::clamp(heightOfRows(*list), std::min(least, whole), whole) - _taken;
    if (std::abs(further) > 0.1f) takeOff(further);
}

void FitsList::takeOff(float height) {
    _taken += height;
    const Ref<Node> rows = list->node();
    // Read before the shrinking, because the old height decides which parts lie outside the list.
    const float middle = rows->anchoredPosition().y, reach = rows->size().y / 2;
    rows->setHeight(rows->size().y - height);
    window->setHeight(window->size().y - height);
    for (const Ref<Node>& part : node()->children()) {
        const Float2 at = part->anchoredPosition();
        // Parts with stretched anchors are left alone. The others move by half the height, 100 for
        // 200 taken off; a negative height moves them apart again.
        if (part != rows && part != window && part->anchorLow() == part->anchorHigh() &&
            std::abs(at.y - middle) > reach)
            part->setAnchoredPosition({at.x, at.y + (at.y > middle ? -height : height) / 2});
    }
}

}  // namespace tarnhold
