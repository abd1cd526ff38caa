#include "refdata/shop/RefShop.h"

#include "core/constants/Const.h"
#include "refdata/battle/RefActor.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

// RefShop

// Looked up at each call: rows that held each other would never be let go.
Rows<RefShop> RefShop::sub_item_list() const {
    return rowsWhere<RefShop>([&](const auto& item) { return item.parent_id == id && id != 0; });
}

Row<RefShop> RefShop::GetRefShopFromType(int type) {
    return firstRow<RefShop>([&](const auto& item) { return item.type == type; });
}

Row<RefShop> RefShop::GetRefShopFromType_ID(int type, int id) {
    const auto item = RefDataManager::GetRefData<RefShop>(id);
    return item && item->type == type ? item : Row<RefShop>();
}

Row<RefShop> RefShop::FindHeroRefShopData(int ref_hero_id) {
    return firstRow<RefShop>(
        [&](const auto& item) { return item.type == shop_item_type_hero_card && item.ref_id == ref_hero_id; });
}

int RefShop::GetHeroShopItems(Rows<RefShop>& list) {
    for (const auto& [id, item] : allRows<RefShop>()) {
        if (item->parent_id != 0 || item->type != shop_item_type_hero_card) continue;
        const auto actor = RefActor::GetActor(item->ref_id);
        if (actor && actor->type == Const::ActorType_Hero && actor->isReleased()) list.push_back(item);
    }
    return static_cast<int>(list.size());
}

// RefPurchaseInfo

Row<RefPurchaseInfo> RefPurchaseInfo::GetPurchaseInfo(int check_product_type, int check_product_ref_id,
                                                      std::string_view check_platform) {
    return firstRow<RefPurchaseInfo>([&](const auto& row) {
        return row.product_type == check_product_type && row.product_ref_id == check_product_ref_id &&
               row.platform == check_platform;
    });
}

Row<RefPurchaseInfo> RefPurchaseInfo::GetPurchaseInfo(std::string_view purchase_key) {
    return firstRow<RefPurchaseInfo>([&](const auto& row) { return row.purchase_key == purchase_key; });
}

Row<RefPurchaseInfo> RefPurchaseInfo::GetPurchaseInfo_CheckType(int check_product_type,
                                                                std::string_view check_platform) {
    return firstRow<RefPurchaseInfo>(
        [&](const auto& row) { return row.product_type == check_product_type && row.platform == check_platform; });
}

std::vector<std::string> RefPurchaseInfo::GetProductIDList(std::string_view check_platform) {
    std::vector<std::string> keys;
    if (check_platform.empty()) return keys;
    for (const auto& [id, row] : allRows<RefPurchaseInfo>())
        if (row->platform == check_platform) keys.push_back(row->purchase_key);
    return keys;
}

}  // namespace tarnhold
