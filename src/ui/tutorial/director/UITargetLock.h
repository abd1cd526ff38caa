#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UITargetLock : public UnbuiltScreen<UITargetLock> {
public:
    static bool RectangleContainsScreenPoint() { return true; }
    bool IsLock() const { return false; }
    void UpdateRayCast(bool active_raycast) { unbuilt("UITargetLock::UpdateRayCast"); }
};

}  // namespace tarnhold
