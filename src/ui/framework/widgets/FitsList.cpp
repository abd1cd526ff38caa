#include "ui/framework/widgets/FitsList.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets/ScrollView.h"

namespace tarnhold {

void FitsList::onLateFrame() {
    if (!list || !list->content) return;
    const float whole = list->node()->size().y + _taken;
    const float further = whole - std::clamp(list->content->size().y, std::min(least, whole), whole) - _taken;
    if (std::abs(further) > 0.1f) takeOff(further);
}

void FitsList::takeOff(float height) {
    _taken += height;
    const Ref<Node> rows = list->node();
    const float middle = rows->anchoredPosition().y, reach = rows->size().y / 2;
    for (const Ref<Node>& part : node()->children()) {
        const Float2 at = part->anchoredPosition();
        if (part == rows || part == window)
            part->setHeight(part->size().y - height);
        else if (part->anchorLow() == part->anchorHigh() && std::abs(at.y - middle) > reach)
            part->setAnchoredPosition({at.x, at.y + (at.y > middle ? -height : height) / 2});
    }
}

}  // namespace tarnhold
