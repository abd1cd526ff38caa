#include "refdata/shop/RefVIP.h"

#include "refdata/store/RefDataManager.h"

namespace tarnhold {

Rows<RefVIPPackagePieceItem> RefVIPPackagePieceItem::getItems(int id) {
    Rows<RefVIPPackagePieceItem> items;
    for (const auto& [key, row] : allRows<RefVIPPackagePieceItem>())
        if (row->id == id) items.push_back(row);
    return items;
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
