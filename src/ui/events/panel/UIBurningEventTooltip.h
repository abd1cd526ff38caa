#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIBurningEventTooltip : public Component {
public:
    enum class TipPart : int { PVP, Coop };
    void ShowTip(TipPart part) { unbuilt("UIBurningEventTooltip::ShowTip"); }
};

}  // namespace tarnhold
