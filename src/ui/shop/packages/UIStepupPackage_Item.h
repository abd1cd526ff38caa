#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// One step of a package, with its price and whether it is the next.
class UIStepupPackage_Item : public Component {
public:
    Ref<Image> uiPackageBase, img_price_ruby;
    Ref<Text> uiPackNameText, uiPriceText, uiBuyButtonText;
    Ref<Button> uiBuyButton;
    Ref<UIItem> uiRewardItem;
    Ref<Node> rewardItemRoot;

    void Setup(const Row<RefEventSequalPackageProduct>& step);
    void Setup(int nProductTYPE, const Row<RefShop>& item, const Row<RefSeasonalPackage>& step);
    static Row<RefPurchaseInfo> GetPurchaseInfo(int type, int ref_id);

    void OnBtnBuy();
    // Pays with rubies, and shows what came.
    void BuySeasonalPackage(const Row<RefShop>& item);

    FIELDS(UIStepupPackage_Item, uiPackageBase, img_price_ruby, uiPackNameText, uiPriceText, uiBuyButtonText,
           uiBuyButton, uiRewardItem, rewardItemRoot)
    BUTTONS(UIStepupPackage_Item, OnBtnBuy)

private:
    // `bought`: the player's last step, if they take part.
    void showStep(int type, const Row<RefShop>& item, int step, std::optional<int> bought);

    int productTYPE = -1;
    Row<RefShop> shop_data;
    Row<RefEventSequalPackageProduct> ref_sequal_product;
    Shared<UserEventSequalPackage> user_sequal_package;
    Row<RefSeasonalPackage> ref_seasonal_package;
    Shared<UserShopSeasonalPackage> user_seasonal_package;
    PooledRows<UIItem> listItems;
};

}  // namespace tarnhold
