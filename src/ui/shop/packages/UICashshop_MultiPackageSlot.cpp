/*
 * Lists the products of one season package under a common title and purchase limit. Setup stores
 * the package first, because RefreshSellEndTime reads it to decide whether the slot is shown, and
 * then fills the texts and adds a pooled view for each product.
 */
#include "ui/shop/packages/UICashshop_MultiPackageSlot.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/SeasonPackage.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"

namespace tarnhold {

void UICashshop_MultiPackageSlot::Setup(const Shared<SeasonPackage>& package, bool is_dummy) {
    _ref_purchase_info = nullptr;
    _season_package = package;
    RemoveAllProduct();
    // A preview is shown even if its group is sold out. Otherwise a sold-out slot is hidden and
    // left empty, with the old products already removed.
    setShown(node(), is_dummy || RefreshSellEndTime());
    if (!node()->active()) return;

    product_type = Product::CommonShopPackage;
    const std::string description = txt_package_desc ? uiText("SHOP_SPECIALMONTH_DESC") : "";
    txt_title->text = StringManager::GetSeasonPackageName(package->package_group->group_id);
    txt_title->align = description.empty() ? engine::Align::lowerCenter : engine::Align::middleCenter;
    shop::showUnlessEmpty(txt_package_desc, description);

    setShown(product_source1, false);
    for (const auto& product : package->list_package_product) {
        const auto view = _list_product_item.add(product_source1, contents_root);
        view->Setup(product);
        view->product_parent = this;
        // The last product with a store row wins; products without one do not reset it.
        if (view->RefDataPurchaseInfo()) _ref_purchase_info = view->RefDataPurchaseInfo();
    }

    const int limit = package->package_group->max_purchase_count;
    // A limit of 0 hides the line, whatever text it is given below.
    setShown(txt_sell_end_time, limit != 0);
    txt_sell_end_time->text =
        limit == 1 ? uiText("SHOP_SPECIALMONTH_LIMIT1", package->max_purchase_count)
                   : uiText("SHOP_SPECIALMONTH_LIMIT2", package->max_purchase_count, package->current_purchase_count);
}

bool UICashshop_MultiPackageSlot::RefreshSellEndTime() const {
    return _season_package && !_season_package->isGroupSoldOut();
}

void UICashshop_MultiPackageSlot::RemoveAllProduct() {
    _list_product_item.clear();
}

}  // namespace tarnhold
