#pragma once

#include "ui/Unbuilt.h"

namespace tarnhold {

class UICashShop_DailyCorner : public UnbuiltScreen<UICashShop_DailyCorner> {
public:
    static int cfg_daily_slot_open_count() {
        unbuilt("UICashShop_DailyCorner::cfg_daily_slot_open_count");
        return 99;
    }
    void ForceRefreshDailySingle() { unbuilt("UICashShop_DailyCorner::ForceRefreshDailySingle"); }
};

}  // namespace tarnhold
