#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UITooltipText : public Component {
public:
    void Setup(const std::string& title, const std::string& tooltip_text) { unbuilt("UITooltipText::Setup"); }
};

}  // namespace tarnhold
