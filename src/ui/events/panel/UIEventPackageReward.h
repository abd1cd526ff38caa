#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIEventPackageReward : public Component {
public:
    static bool IsEventTime_AccPaymentReward() {
        unbuilt("UIEventPackageReward::IsEventTime_AccPaymentReward");
        return false;
    }
};

}  // namespace tarnhold
