#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICardStatistics : public UnbuiltScreen<UICardStatistics> {
public:
    void ShowCardStatistics() { unbuilt("UICardStatistics::ShowCardStatistics"); }
};

}  // namespace tarnhold
