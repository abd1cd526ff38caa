#include "refdata/modes/RefSchedule.h"

#include <algorithm>
#include <cmath>

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

int RefTime2Cash::CalcCost(double remain_rate) {
    remain_rate = std::min(remain_rate, 1.0);
    const RefTime2Cash* lower = nullptr;
    const RefTime2Cash* upper = nullptr;
    for (const auto& [key, row] : allRows<RefTime2Cash>()) {
        if (row->minute <= remain_rate && (!lower || row->minute > lower->minute)) lower = row.get();
        if (row->minute >= remain_rate && (!upper || row->minute < upper->minute)) upper = row.get();
    }
    if (!upper) upper = lower;  // the table should end at 1
    if (!upper) return 0;
    // On a band's edge both are the same row: the band's full price.
    const double begin = lower ? lower->minute : 0;
    const double share = upper == lower ? 1 : (remain_rate - begin) / (upper->minute - begin);
    return toInt32(std::ceil(static_cast<float>(share * upper->cost + upper->base_cost)));
}

}  // namespace tarnhold
