#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIRanking2 : public UnbuiltScreen<UIRanking2> {
public:
    using UIBase::Show;
    void Show(int page, int content_type) { unbuilt("UIRanking2::Show"); }
};

}  // namespace tarnhold
