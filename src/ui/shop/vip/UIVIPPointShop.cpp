/*
 * Fills a window with up to six ruby packs and shows the player's VIP level beside them. Show
 * draws item views from one template, each of which sets itself up from its RefShop row and leaves
 * the purchase to the UICashShop_Item on the same node. Level, points and gauge are read again in
 * each frame, so a change shows without reopening the window.
 */
#include "ui/shop/vip/UIVIPPointShop.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UICashShop_Item.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {

void UIVIPPointShop_Item::Setup(int shop_id) {
    ref_shop = shop::row<RefShop>(shop_id);
    shop_item_template()->Setup(ref_shop, product_type);
    setSprite(item_icon, ref_shop->icon);
    item_name->text = StringManager::GetCommonShopProductName(shop_id);
    item_amount->text = grouped(ref_shop->amount);
    // By the id under which it is bought.
    item_price->text = shop::priceOf(*ref_shop, shop::storeProduct(Product::Normal, shop_id));
    shop::showPaymentIcon(icon_price_type, shop::paymentTypeOf(*ref_shop));
    // Comes after showPaymentIcon, so that a cash price ends up without an icon whatever that call
    // has set.
    setShown(icon_price_type, ref_shop->price_type != Const::ShopPriceType_Cash);
}

Ref<UICashShop_Item> UIVIPPointShop_Item::shop_item_template() const {
    return node()->getOrAdd<UICashShop_Item>();
}

void UIVIPPointShop_Item::OnBtnBuy() {
    shop_item_template()->OnBtnBuy();
}

void UIVIPPointShop::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(item_source, false);
}

void UIVIPPointShop::Show() {
    constexpr int slots = 6;
    UIWindow::Show();
    showLevel();
    // Emptied first, so that the limit of six counts only the packs of this showing.
    list_builded_items.clear();
    for (const auto& [id, row] : allRows<RefShop>())
        if (row->parent_id == 0 && row->type == Const::ShopItemType_Ruby && list_builded_items.size() < slots)
            list_builded_items.add(item_source, item_scroll->content)->Setup(id);
    // The layout must be current before the sizes are compared; scrolling is on only when the
    // packs are taller than the viewport.
    engine::rebuild(item_scroll->content);
    item_scroll->setEnabled(item_scroll->content->size().y > item_scroll->viewport->size().y);
}

void UIVIPPointShop::showLevel() {
    const auto& vip = userData().vip_manager()->vip();
    txt_vip_rank->text = numberText(vip->vip_level);
    txt_vip_exp->text = UIVIPInfo::pointsText(*vip);
    img_vip_exp_gauge->fill_amount = UIVIPInfo::progress();
}

Ref<UICashShop_Item> UIVIPPointShop::Check_N_ShowProductSlot(int purchase_ref_id) const {
    // Searches only what the last Show built: a ruby pack beyond the sixth yields none.
    for (const auto& item : list_builded_items)
        if (item->ref_shop->id == purchase_ref_id) return item->shop_item_template();
    return {};
}

}  // namespace tarnhold
