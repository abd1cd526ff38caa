#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIEventTooltipTouch : public Component {
public:
    void SetText(int reward_type, int ref_id) { unbuilt("UIEventTooltipTouch::SetText"); }
    void SetText(const std::string& title, const std::string& desc) { unbuilt("UIEventTooltipTouch::SetText"); }
};

}  // namespace tarnhold
