#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UINewPracticeMode : public UnbuiltScreen<UINewPracticeMode> {
public:
    void ClearCheck() { unbuilt("UINewPracticeMode::ClearCheck"); }
};

}  // namespace tarnhold
