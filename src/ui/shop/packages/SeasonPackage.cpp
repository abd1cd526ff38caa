/*
 * Gathers a group of season packages with its products and answers how much of it was bought and
 * whether it can still be. Setup takes the rows, and RefreshPurchaseCount must follow for the
 * totals to be right.
 */
#include "ui/shop/packages/SeasonPackage.h"

#include "ui/shop/ShopKit.h"

namespace tarnhold {

void SeasonPackage::Setup(const Shared<UserShopSeasonPackageGroup>& group) {
    // A null group leaves the former one in place.
    if (!group) return;
    package_group = group;
    list_package_product = rowsIn(shop::rows().product_by_group_map.get(group->group_id));
    product_count = static_cast<int>(list_package_product.size());
}

void SeasonPackage::SetupDummy(int product_ref_id) {
    const auto product = std::make_shared<UserShopSeasonPackageProduct>();
    package_group = std::make_shared<UserShopSeasonPackageGroup>();
    // One id serves as group and product, with a limit of 1 and nothing bought.
    package_group->group_id = product->group_id = product->product_id = product_ref_id;
    package_group->max_purchase_count = product->max_purchase_count = max_purchase_count = product_count = 1;
    current_purchase_count = 0;
    list_package_product = {product};
}

void SeasonPackage::RefreshPurchaseCount() {
    max_purchase_count = package_group->max_purchase_count;
    current_purchase_count = package_group->purchase_count;
    // A group limit of 0 means that the products have their own. Limits of 2 and 3 with 1 and 0
    // bought give 5 and 1.
    if (max_purchase_count != 0) return;
    current_purchase_count = 0;
    for (const auto& product : list_package_product) {
        max_purchase_count += product->max_purchase_count;
        current_purchase_count += product->purchase_count;
    }
}

int SeasonPackage::CheckGroupCount(int product_id) const {
    return std::ranges::any_of(list_package_product, [&](const auto& each) { return each->product_id == product_id; })
               ? product_count
               : 0;
}

bool SeasonPackage::isGroupSoldOut() const {
    return package_group->max_purchase_count != 0 && package_group->purchase_count >= package_group->max_purchase_count;
}

bool SeasonPackage::IsActivePackage_Season() const {
    if (isGroupSoldOut()) return false;
    // The first product speaks for the group, and a limit of 0 means no limit. An empty list
    // throws here.
    const auto& first = list_package_product.at(0);
    return first->max_purchase_count == 0 || first->purchase_count < first->max_purchase_count;
}

}  // namespace tarnhold
