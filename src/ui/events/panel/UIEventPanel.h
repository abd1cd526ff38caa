#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIEventPanel : public UnbuiltScreen<UIEventPanel> {
public:
    void Setup() { unbuilt("UIEventPanel::Setup"); }
    void addShowPackageID(int package_id) { unbuilt("UIEventPanel::addShowPackageID"); }
    void RefreshPackageNotice(int product_type) { unbuilt("UIEventPanel::RefreshPackageNotice"); }
    void CheckFirstPaymentReward() { unbuilt("UIEventPanel::CheckFirstPaymentReward"); }
};

}  // namespace tarnhold
