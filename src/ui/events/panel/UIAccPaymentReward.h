#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIAccPaymentReward : public UnbuiltScreen<UIAccPaymentReward> {
public:
    using UIBase::Show;
    void Show(int event_id) { unbuilt("UIAccPaymentReward::Show"); }
};

}  // namespace tarnhold
