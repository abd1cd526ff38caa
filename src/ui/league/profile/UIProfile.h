#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIProfile : public UnbuiltScreen<UIProfile> {
public:
    void SetMyInfo(int page) { unbuilt("UIProfile::SetMyInfo"); }
    void OnBtnClose() { unbuilt("UIProfile::OnBtnClose"); }
};

}  // namespace tarnhold
