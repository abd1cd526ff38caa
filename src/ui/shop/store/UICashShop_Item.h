#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// A product of the shop, and the way of each purchase from the tap to the reward. Slots of packages derive from it.
class UICashShop_Item : public Component {
public:
    Ref<Text> txt_name, txt_amount, txt_amount_before, txt_amount_x2, txt_price;
    Ref<Node> tr_ruby_icon;
    Ref<Image> img_icon, img_ref_rubygold, img_purchase_ing, img_ribbon;
    Ref<Text> txt_bonus_buy_count, txt_bonus_percent;
    Ref<Node> obj_bonus_icon;
    int obtain_count = 0;  // flying icons, and steps of the account bar

    Row<RefShop> shop_data;
    int product_type = -1;
    std::string platform = "google";
    // Of the latest purchase in the store.
    std::string product_key;
    double product_price = 0;

    const Row<RefShop>& ShopData() const { return shop_data; }
    int ProductType() const { return product_type; }
    const std::string& Platform() const { return platform; }
    const std::string& ProductKey() const { return product_key; }
    double ProductPrice() const { return product_price; }

    // Shows gold or rubies; the second form only keeps what is sold.
    void Setup(const Row<RefShop>& row);
    void Setup(const Row<RefShop>& row, int type) {
        shop_data = row;
        product_type = type;
    }
    int getRubyBonusAmount_N_RefreshValue();
    int getRubyTotalAmount() { return shop_data->amount + getRubyBonusAmount_N_RefreshValue(); }
    // Of a text like "+20%".
    static float ConvertBonusValue(const std::string& bonus);
    int CalcRubyBasicAmount(const std::string& bonus) const;

    void OnBtnBuy();
    void OnBtnBuyGold();
    // Asks the server, then the store, and brings the receipt back. `answered` runs once the server has said yes or no.
    void buyInStore(const Row<RefPurchaseInfo>& product, std::function<void()> answered = {});
    void SendBuyPurchaseReq(const std::string& receipt);
    void SendBuyShopItemReq();

    // After the merge of a purchase.
    void showResult(const RewardSet& rewards, bool with_effect = true);
    Routine ShowObtainEffect(Ref<UIPopup> popup, Row<RefShop> row);
    virtual Routine ShowPackageItemObtainEffect(Ref<UIPopup> popup, RewardSet reward_data);

    FIELDS(UICashShop_Item, txt_name, txt_amount, txt_amount_before, txt_amount_x2, txt_price, tr_ruby_icon, img_icon,
           img_ref_rubygold, img_purchase_ing, img_ribbon, txt_bonus_buy_count, txt_bonus_percent, obj_bonus_icon,
           obtain_count)
    BUTTONS(UICashShop_Item, OnBtnBuy, OnBtnBuyGold)

private:
    void showRubyAmount();
    void onBought(const MsgPackMessage& answer);
    void showMoneyResult();
    std::optional<std::string> boughtPackageName() const;
};

}  // namespace tarnhold
