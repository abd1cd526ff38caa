#include "refdata/shop/RefVIP.h"

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

Rows<RefVIPPackagePieceItem> RefVIPPackagePieceItem::getItems(int id) {
    return rowsWhere<RefVIPPackagePieceItem>([&](const auto& item) { return item.id == id; });
}

std::pair<int, int> RefMemberShipSlot::GetTotalDayAndAmountMemebership(int shop_id) {
    int days = 0, amount = 0;
    for (const auto& [key, row] : allRows<RefMemberShipSlot>()) {
        if (row->membership_id != shop_id) continue;
        ++days;
        amount += row->reward_amount;
    }
    return {days, amount};
}

}  // namespace tarnhold
