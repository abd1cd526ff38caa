/*
 * Lists the daily packages sold on this platform, one pooled slot for each purchase row. Show
 * fills the list before the window opens, and closing empties it.
 */
#include "ui/shop/packs/UIReviewerPackage.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"

namespace tarnhold {

void UIReviewerPackage::InitUserData() {
    hideEach(node(), item_source);
}

void UIReviewerPackage::Show() {
    Setup();
    UIWindow::Show();
}

void UIReviewerPackage::Setup() {
    // The rows are kept once found; an empty result is looked up again at the next Setup.
    if (_list_purchase_info.empty())
        _list_purchase_info = rowsWhere<RefPurchaseInfo>([](const auto& product) {
            return product.product_type == Product::DailyPackage && product.platform == shop::platform;
        });
    // A filled list stays as it is, which is why RefreshPackageList empties it before calling
    // Setup.
    if (!_list_item.empty()) return;
    for (const auto& product : _list_purchase_info)
        _list_item.add(item_source, contents_root)
            ->Setup(shop::row<RefShop>(product->product_ref_id), Shared<UserShopDailyPackage>());
    setShown(txt_empty, _list_item.empty());
}

void UIReviewerPackage::RefreshPackageList() {
    RemoveItemList();
    Setup();
}

void UIReviewerPackage::RemoveItemList() {
    _list_item.clear();
}

void UIReviewerPackage::OnBtnClose() {
    RemoveItemList();
    Hide();
}

}  // namespace tarnhold
