#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UIVIPInfo : public UnbuiltScreen<UIVIPInfo> {
public:
    void UpdatedDailyRewardable() { unbuilt("UIVIPInfo::UpdatedDailyRewardable"); }
};

}  // namespace tarnhold
