#pragma once

#include "ui/shop/store/UICashShop_Item.h"

namespace tarnhold {

// A group of the season's packages that are sold one by one.
class UICashshop_MultiPackageSlot : public UICashShop_Item {
public:
    Ref<Text> txt_title, txt_sell_end_time, txt_package_desc;
    Ref<Node> contents_root;
    Ref<UICashShop_SpecialProduct> product_source1;

    using UICashShop_Item::Setup;
    void Setup(const Shared<SeasonPackage>& package, bool is_dummy);
    // False when it is sold out.
    bool RefreshSellEndTime() const;
    void RemoveAllProduct();

    const Shared<SeasonPackage>& season_package() const { return _season_package; }
    const Row<RefPurchaseInfo>& RefDataPurchaseInfo() const { return _ref_purchase_info; }
    int package_key() const { return 0; }

    FIELDS(UICashshop_MultiPackageSlot, txt_title, txt_sell_end_time, txt_package_desc, contents_root, product_source1)

private:
    Shared<SeasonPackage> _season_package;
    Row<RefPurchaseInfo> _ref_purchase_info;  // of the last product that has one
    PooledRows<UICashShop_SpecialProduct> _list_product_item;
};

}  // namespace tarnhold
