#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIEventPackageReward : public Component {
public:
    void SetActive(bool active) { unbuilt("UIEventPackageReward::SetActive"); }
    void SetAmount(const std::string& amount) { unbuilt("UIEventPackageReward::SetAmount"); }
    static bool IsEventTime_AccPaymentReward() {
        unbuilt("UIEventPackageReward::IsEventTime_AccPaymentReward");
        return false;
    }
};

}  // namespace tarnhold
