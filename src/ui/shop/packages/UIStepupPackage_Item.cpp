/*
 * Draws one step of a package and starts its purchase. Both Setup methods keep their rows for the
 * purchase and find the player's progress, then hand over to showStep, which does the drawing for
 * either kind. The button can be used only on the step right after the last one bought. OnBtnBuy
 * sends event steps straight to the confirmation window, and seasonal ones through the package
 * window with a callback that pays.
 */
#include "ui/shop/packages/UIStepupPackage_Item.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/store/SeasonalOffer.h"

namespace tarnhold {

void UIStepupPackage_Item::Setup(const Row<RefEventSequalPackageProduct>& step) {
    ref_sequal_product = step;
    user_sequal_package = rowWith(userData().event_manager()->event_sequal_package, &UserEventSequalPackage::package_id,
                                  step->package_id);
    showStep(Product::StepupPackage, RefShop::GetRefShopFromType_ID(Product::StepupPackage, step->product_ref_id),
             step->product_sequence,
             user_sequal_package ? std::optional(user_sequal_package->product_sequence) : std::nullopt);
}

void UIStepupPackage_Item::Setup(int nProductTYPE, const Row<RefShop>& item, const Row<RefSeasonalPackage>& step) {
    ref_seasonal_package = step;
    user_seasonal_package = findRow(shop::rows().dic_user_shop_seasonal_package,
                                    [&](const auto& row) { return row.package_id == step->package_id; });
    showStep(nProductTYPE, item, step->product_sequence,
             user_seasonal_package ? std::optional(user_seasonal_package->product_sequence) : std::nullopt);
}

void UIStepupPackage_Item::showStep(int type, const Row<RefShop>& item, int step, std::optional<int> bought) {
    productTYPE = type;
    shop_data = item;
    const bool legend = type == Product::SeasonalPackage_Legend_StepUp;
    // Steps count from 1 and colours from 0, so step 1 takes the first colour; the tables need an
    // entry for each step.
    uiPackageBase->color =
        (legend ? UIData::clr_shop_package_legend_stepup : UIData::clr_shop_package_stepup)[step - 1];
    uiPackNameText->text = StringManager::GetPacakgeName(item->id);
    uiPriceText->text = shop::priceOf(*item, GetPurchaseInfo(type, item->id));
    setShown(img_price_ruby, item->price_type != Const::ShopPriceType_Cash);

    // With 2 steps bought, step 3 is next, steps 1 and 2 are done, and step 4 cannot be bought
    // yet.
    const bool is_next = bought && step == *bought + 1, is_bought = bought && step <= *bought;
    uiBuyButtonText->text = uiText(is_next     ? "SHOP_PURCHASE_LOOTBOX_BUY_BTN"
                                   : is_bought ? "SHOP_CASHSHOP_PURCHASE_DONE"
                                               : "SHOP_PURCHASE_BUY_IMPOSSIBLE_BTN");
    setUsable(uiBuyButton, is_next);

    setShown(uiRewardItem, false);
    // The row may have shown another step, so its old rewards go before the new ones are added.
    listItems.clear();
    for (const auto& content : item->sub_item_list())
        shop::addReward(listItems, uiRewardItem, content->type, content->ref_id, content->amount, rewardItemRoot);
}

Row<RefPurchaseInfo> UIStepupPackage_Item::GetPurchaseInfo(int type, int ref_id) {
    return shop::storeProduct(type, ref_id);
}

void UIStepupPackage_Item::OnBtnBuy() {
    if (productTYPE == Product::StepupPackage) {
        UIEventPackage::instance()->ShowPackageConfirmBuy(user_sequal_package, ref_sequal_product);
        UIStepupPackage::instance()->Hide();
    } else if (SeasonalOffer::hasBonus(productTYPE)) {
        UIStepupPackage::instance()->ShowSeasonalPackageConfirmBuy(
            productTYPE, user_seasonal_package, ref_seasonal_package,
            whileAlive(this, [this, item = shop_data] { BuySeasonalPackage(item); }));
    }
}

void UIStepupPackage_Item::BuySeasonalPackage(const Row<RefShop>& item) {
    std::vector<Ref<Node>> starts;
    // Collects the icon nodes of the rewards shown, as the places from which buyForRubies lets
    // them start.
    for (const auto& content : listItems) starts.push_back(content->img_icon->node());
    shop::buyForRubies(item, starts);
}

}  // namespace tarnhold
