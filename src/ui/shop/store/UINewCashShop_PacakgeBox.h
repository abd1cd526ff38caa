/*
 * Declares the shop's package box and two special boxes built on it. The base keeps a pair of rows
 * for each kind of package, beside the shop row, the purchase row and the timer they share. The
 * derived boxes fill themselves through showPackage and bring their own sort order, and the
 * starter box also its own refresh. Their Setup hides the base's overloads, so each is set up only
 * through its own.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// A package on the shop's first page. Each Setup is for one kind.
class UINewCashShop_PacakgeBox : public Component {
public:
    Ref<Text> txt_title, txt_desc, txt_price, txt_remain_time, txt_buy_count;
    Ref<Image> img_base, img_background;
    Ref<Image> img_price_ruby;
    Ref<UISaleItem> sale_item;
    std::vector<Ref<Text>> txt_product_amount;  // each on a tile,
    std::vector<Ref<Image>> img_product;        // with its picture
    Ref<UIItem> item_bonus_source;
    Ref<Button> btn_buy;
    // The index is product_sequence - 1, as for the effects below.
    std::vector<Ref<UINewCashShop_SeasonalItemGroup>> _list_seasonal_item_group;  // by step
    std::vector<Ref<Node>> _list_tf_stepup_effect;                                // by step
    Ref<Node> tr_icon_notice;                                                     // a bonus waits

    void Setup(const Row<RefEventSequalPackageProduct>& product, const Shared<UserEventSequalPackage>& row);
    void Setup(const Shared<UserShopCommonPackage>& row, const Row<RefCommonPackage>& package);
    void Setup(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row, const Row<RefSeasonalPackage>& step);
    void Setup(Rows<RefLeaguePackage> packages);
    // Each Setup calls this first, because a box can be reused for another kind.
    void Init();
    void SetupPurchase(int check_product_type, int check_product_ref_id);
    void SetupBonusRate(const std::string& bonus_rate, int defalut_type = 0);
    void SetBonusItems(const Row<RefEventSequalPackageProduct>& product);
    void SetBonusItems(int package_id);
    void RemoveAllBonusItems();
    // Called by each Setup that starts a countdown and then by onFrame whenever the timer is due.
    virtual void Check_N_Refresh();
    void onFrame() override;

    // The lowest stands first.
    virtual int sort_order() const { return _sort_order != -1 ? _sort_order : sortOrderOf(_ref_purchase); }
    // The value -1 means no order of its own, so passing it returns the box to the order of its
    // product.
    virtual void set_sort_order(int order) { _sort_order = order; }
    static int sortOrderOf(const Row<RefPurchaseInfo>& product) {
        // The view sequence weighs more than the id as long as ids stay below 10000: sequence 3
        // with id 120 gives 30120, ahead of sequence 4 with id 5 at 40005. A box without a product
        // gets 999999 and so comes behind sequences below 99.
        return product ? product->id + product->view_sequence * 10000 : 999999;
    }
    // Null when the last showPackage found no row in the shop.
    const Row<RefShop>& shop_data() const { return _shop_data; }

    void OnBtnBuy();
    void OnBtnLeaguePack();
    void OnBtnShowStepupPopup();
    // Pays with rubies, and shows what came.
    void BuySeasonalPackage(const Row<RefShop>& item);

    FIELDS(UINewCashShop_PacakgeBox, txt_title, txt_desc, txt_price, txt_remain_time, txt_buy_count, img_base,
           img_background, img_price_ruby, sale_item, txt_product_amount, img_product, item_bonus_source, btn_buy,
           _list_seasonal_item_group, _list_tf_stepup_effect, tr_icon_notice)
    BUTTONS(UINewCashShop_PacakgeBox, OnBtnBuy, OnBtnLeaguePack, OnBtnShowStepupPopup)

protected:
    // Name, description, contents and price. Without such a row of the shop it hides.
    bool showPackage(int shop_type, int shop_id);
    void showTimeLeft(TimeSpan time_left);

    Row<RefShop> _shop_data;
    // Stopped means that the box has no countdown to redraw.
    ScreenTimer _next_refresh_time;

private:
    void showProgress(TimeSpan time_left, bool all_bought);

    // At most one of the three user rows is set after a Setup, and that one tells the kind of
    // package. Each is read together with the reference row declared below it.
    Shared<UserEventSequalPackage> _user_sequal_package;
    Row<RefEventSequalPackageProduct> _ref_sequal_product;
    Shared<UserShopCommonPackage> _user_shop_common_package;
    Row<RefCommonPackage> _ref_common_package;
    Shared<UserShopSeasonalPackage> _user_shop_seasonal_package;
    Row<RefSeasonalPackage> _ref_seasonal_package;
    Rows<RefLeaguePackage> _list_ref_league_package;
    // Null when the store has no such product, which also moves the box to the end.
    Row<RefPurchaseInfo> _ref_purchase;
    PooledRows<UIItem> _list_bonus_items;
    int _productTYPE = -1;  // of a seasonal package
    int _sort_order = -1;
};

// The starter package keeps its own user row and leaves the base's rows empty, so it has a buy
// button of its own. Its fixed order of 1 puts it right after the gift at 0, and set_sort_order
// has no effect on it.
class UINewCashShop_LegendStarterPacakgeBox : public UINewCashShop_PacakgeBox {
public:
    void Setup(const Shared<UserShopLegendStarterPackage>& row);
    void Check_N_Refresh() override;
    int sort_order() const override { return 1; }
    void OnBtnBuyLegendPackage();

    BUTTONS(UINewCashShop_LegendStarterPacakgeBox, OnBtnBuyLegendPackage)

private:
    Shared<UserShopLegendStarterPackage> _userStarterPackage;
};

// What the shop's season gives away.
class UINewCashShop_SeasonGiftBox : public UINewCashShop_PacakgeBox {
public:
    void Setup(const Row<RefShop>& gift);
    int sort_order() const override { return 0; }
    void OnBtnClaim();

    BUTTONS(UINewCashShop_SeasonGiftBox, OnBtnClaim)
};

}  // namespace tarnhold
