#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UILeagueMilestones : public UnbuiltScreen<UILeagueMilestones> {
public:
    void ShowTargetPoint(int point) { unbuilt("UILeagueMilestones::ShowTargetPoint"); }
};

}  // namespace tarnhold
