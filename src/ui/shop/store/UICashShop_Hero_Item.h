/*
 * Declares the hero page of the shop: a list of offers, the index of the one on show, and a small
 * controller for the page dots. The arrows and the buttons all work on that index. It has to be
 * valid before selected() is used, which showOffer sees to by hiding the component when nothing is
 * left.
 */
#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// Sells the heroes that the player lacks, one at a time.
class UICashShop_Hero_Item : public Component {
public:
    struct PageListDotController {
        // Places in state_colors, so its two colours must be in this order.
        static constexpr int unselect_state = 0, select_state = 1;

        Ref<Node> root;
        Ref<Image> dot_source;
        std::array<Color, 2> state_colors;
        FIELDS(PageListDotController, root, dot_source, state_colors)

        void SetDoctCount(int count);
        void SetSelection(int page) const;

        PooledRows<Image> list_dots;
    };

    Ref<Image> upside_bg, img_hero_portrait, icon_payment;
    Ref<Text> txt_hero_name, txt_hero_desc, txt_payment_amount;
    Ref<Button> btn_left, btn_right, btn_buy;
    PageListDotController dot_list_controller;

    void Setup();
    void OnAquireHero(int ref_hero_id);
    // With forced the hero is drawn even if the previous selection was the same one.
    void SetSelectIndex(int index, bool forced);
    // Throws if nothing is selected, since -1 turns into an index far beyond the list.
    const Row<RefShop>& selected() const { return list_hero_shops.at(static_cast<std::size_t>(select_index)); }

    // May ask for -1 at the first page; SetSelectIndex ignores that.
    void OnSelectLeft() { SetSelectIndex(select_index - 1, false); }
    void OnSelectRight() { SetSelectIndex(select_index + 1, false); }
    void OnBtnCardInfo();
    void OnBtnExprerience();
    void OnBtnBuy();

    FIELDS(UICashShop_Hero_Item, upside_bg, img_hero_portrait, icon_payment, txt_hero_name, txt_hero_desc,
           txt_payment_amount, btn_left, btn_right, btn_buy, dot_list_controller)
    BUTTONS(UICashShop_Hero_Item, OnSelectLeft, OnSelectRight, OnBtnCardInfo, OnBtnExprerience, OnBtnBuy)

private:
    void showOffer(int index);
    void showHero(const RefShop& offer);
    void buy(const RefShop& offer);

    Rows<RefShop> list_hero_shops;
    // -1 while nothing is on offer.
    int select_index = -1;
};

}  // namespace tarnhold
