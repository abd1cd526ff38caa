#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"
#include "ui/framework/popups/UIPopupRoot.h"

namespace tarnhold {

struct RefEventCoin;
struct RefEventCoinShop;

// One product. It hides itself for a kind that it can't show.
class UIEventShopItem : public Component {
public:
    Ref<Image> icon_coin, icon_cardpack, icon_honor;
    Ref<Text> txt_price, txt_product_count, txt_product, txt_name_card;
    Ref<Button> btn_buy;
    Ref<Node> tr_reward, tr_cardpack, effect_ani;

    void Setup(const Row<RefEventCoinShop>& shop_data);
    void OnBtnBuy();
    void EndEvent();

    FIELDS(UIEventShopItem, icon_coin, icon_cardpack, icon_honor, txt_price, txt_product_count, txt_product,
           txt_name_card, btn_buy, tr_reward, tr_cardpack, effect_ani)
    BUTTONS(UIEventShopItem, OnBtnBuy)

private:
    bool showProduct(const RefEventCoinShop& product);
    void showPack(const RefEventCoinShop& product);
    void label(const std::string& name, const std::string& count);
    void buy();
    Routine endPurchase();

    Row<RefEventCoinShop> ref_shop_product;
};

// Sells things for the coins of an event.
class UIEventShop : public UIWindow<UIEventShop> {
public:
    using Heights = std::array<float, 4>;  // for up to two products, three, four, and more

    Ref<Node> contents_root, rt_pivot, rt_scroll_rect, rt_inbase;
    Ref<UIEventShopItem> item_source;
    Ref<Text> txt_shop_name, txt_shop_desc, txt_shop_desc_bottom, txt_my_event_coin;
    Ref<Image> icon_event_coin, icon_banner;
    Ref<Animator> animator_ui;
    Heights ref_pivot_height{}, ref_scorll_rect_height{}, ref_inbase_height{};

    static std::string nameOf(int event_id);

    void InitSingleton() override;
    using UIWindow::Show;
    void Show(const Row<RefEventCoin>& event);
    void Setup();
    // The server has sent other tables.
    void OnOffersChanged();
    // It closes with its event.
    void onFrame() override;
    void RemoveAllShopProduct() { list_shop_item.clear(); }
    // Before the player buys; the question goes with the event.
    void ask(const std::string& product, std::function<void()> buy);
    void PlaySellAnimation();
    void SetBtnBuyInteractable(bool b);
    void OnBtnClose();

    FIELDS(UIEventShop, contents_root, rt_pivot, rt_scroll_rect, rt_inbase, item_source, txt_shop_name, txt_shop_desc,
           txt_shop_desc_bottom, txt_my_event_coin, icon_event_coin, icon_banner, animator_ui, ref_pivot_height,
           ref_scorll_rect_height, ref_inbase_height)
    BUTTONS(UIEventShop, OnBtnClose)

private:
    void fitHeights();

    Row<RefEventCoin> ref_event_coin;
    PooledRows<UIEventShopItem> list_shop_item;
    Ref<UIPopup> _question;
    int _listed_event = 0, cur_langue_type = -1;  // of the items
};

}  // namespace tarnhold
