#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICoopInfo : public UnbuiltScreen<UICoopInfo> {
public:
    void OnBtnClose() { unbuilt("UICoopInfo::OnBtnClose"); }
};

}  // namespace tarnhold
