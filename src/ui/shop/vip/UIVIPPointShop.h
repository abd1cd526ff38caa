#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// Lies on one node with the UICashShop_Item that buys for it.
class UIVIPPointShop_Item : public Component {
public:
    static constexpr int product_type = 25;

    Ref<Image> item_icon, icon_price_type;
    Ref<Text> item_name, item_amount, item_price;
    Row<RefShop> ref_shop;

    void Setup(int shop_id);
    Ref<UICashShop_Item> shop_item_template() const;
    void OnBtnBuy();

    FIELDS(UIVIPPointShop_Item, item_icon, icon_price_type, item_name, item_amount, item_price)
    BUTTONS(UIVIPPointShop_Item, OnBtnBuy)
};

// The ruby packs, whose purchase brings VIP points.
class UIVIPPointShop : public UIWindow<UIVIPPointShop> {
public:
    Ref<Text> txt_vip_rank, txt_vip_exp;
    Ref<Image> img_vip_exp_gauge;
    Ref<UIVIPPointShop_Item> item_source;
    Ref<ScrollView> item_scroll;

    void InitSingleton() override;
    void Show() override;
    // Returns none unless it was built.
    Ref<UICashShop_Item> Check_N_ShowProductSlot(int purchase_ref_id) const;
    void onFrame() override { showLevel(); }
    void OnBtnClose() { Hide(); }

    FIELDS(UIVIPPointShop, txt_vip_rank, txt_vip_exp, img_vip_exp_gauge, item_source, item_scroll)
    BUTTONS(UIVIPPointShop, OnBtnClose)

private:
    void showLevel();

    PooledRows<UIVIPPointShop_Item> list_builded_items;
};

}  // namespace tarnhold
