#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICoopEditSlot : public UnbuiltScreen<UICoopEditSlot> {
public:
    void OnBtnClose() { unbuilt("UICoopEditSlot::OnBtnClose"); }
};

}  // namespace tarnhold
