#pragma once

#include <vector>

#include "engine/Names.h"

namespace tarnhold {

// Parts the width of its node into equal steps, and marks one of them.
class GaugeFocusSpliter : public Component {
public:
    static constexpr Float2 natural_size{200, 16};

    Ref<Image> source_divider;
    Ref<Image> focus_handle;
    int max_step = 0;

    void ClearSteps();
    void MakeEqualitySplit(int steps);
    // The handle stands at the end of that step.
    void ActivateFocus(int step);

    FIELDS(GaugeFocusSpliter, source_divider, focus_handle)

private:
    void putAt(Ref<Node> mark, int step) const;

    std::vector<Ref<Node>> _dividers;
};

}  // namespace tarnhold
