#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// A group of the season's packages. Its limit is the group's own, or else the sum of those of its products.
struct SeasonPackage {
    Shared<UserShopSeasonPackageGroup> package_group;
    RowList<UserShopSeasonPackageProduct> list_package_product;
    int product_count = 0, max_purchase_count = 0, current_purchase_count = 0;

    void Setup(const Shared<UserShopSeasonPackageGroup>& group);
    // A preview of one product.
    void SetupDummy(int product_ref_id);
    void RefreshPurchaseCount();
    // 0 unless that product is among them.
    int CheckGroupCount(int product_id) const;
    bool IsActivePackage_Season() const;
    bool isGroupSoldOut() const;
};

}  // namespace tarnhold
