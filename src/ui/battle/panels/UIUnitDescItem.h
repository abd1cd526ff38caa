#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

struct RefSingleModeTooltip;

class UIUnitDescItem : public Component {
public:
    void Setup(const RefSingleModeTooltip& ref_tip) { unbuilt("UIUnitDescItem::Setup"); }
};

}  // namespace tarnhold
