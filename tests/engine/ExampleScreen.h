#pragma once

#include <array>

#include "engine/ComponentSingleton.h"
#include "engine/Names.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/LoopScrollRect.h"

// A shop that declares each kind of field and uses every widget.
namespace tarnhold::example {

using engine::Ease;

struct UIPrice : Component {
    Ref<Image> icon;
    Ref<Text> txt_amount;
    FIELDS(UIPrice, icon, txt_amount)
};

// One row of the list of offers.
struct UIOffer : Component {
    Ref<Text> txt_name;
    Ref<UIPrice> price;
    Ref<Button> btn_pick;
    int index = -1;
    void ScrollCellIndex(int i);
    void OnBtnPick();
    FIELDS(UIOffer, txt_name, price, btn_pick)
    CALLS(UIOffer, ScrollCellIndex)
    BUTTONS(UIOffer, OnBtnPick)
};

struct Badge {
    Ref<Image> picture;
    int level = 1;
    FIELDS(Badge, picture, level)
};

struct UIPurse : ComponentSingleton<UIPurse> {
    int gold = 100;
    Ref<Text> txt_gold;
    FIELDS(UIPurse, txt_gold)
};

struct UIExampleShop : Component {
    Ref<UIPurse> purse;
    Ref<UIExampleShop> parent_shop;  // of its own class: never made
    Ref<CanvasGroup> group;
    Ref<Text> txt_bought;
    Ref<Button> btn_buy, btn_close;
    Ref<Toggle> toggle_gift;
    Ref<Slider> slider_count;
    Ref<InputField> input_name;
    LoopOf<UIOffer> list_offers;
    Ref<ScrollSnap> pages;
    Ref<Node> tr_icons;
    Ref<UIPrice> price, source_price;
    std::array<Ref<Image>, 3> img_stars;
    std::vector<Badge> badges;
    std::vector<Color> clr_levels;
    Color clr_title;
    Ease zoom_type = Ease::linear;
    float zoom_time = 0.25f;
    Float2 offset;
    std::string currency = "gold";
    OrderedMap<std::string, int> limits;
    Shared<Sprite> sprite_on;

    int picked = -1, tab = 0;
    std::string closed_by;
    void OnBtnBuy();
    void OnBtnClose() { node()->setActive(false); }
    void OnTab(int number) { tab = number; }
    void onCreated() override;

    FIELDS(UIExampleShop, purse, parent_shop, group, txt_bought, btn_buy, btn_close, toggle_gift, slider_count,
           input_name, list_offers, pages, tr_icons, price, source_price, img_stars, badges, clr_levels, clr_title,
           zoom_type, zoom_time, offset, currency, limits, sprite_on)
    BUTTONS(UIExampleShop, OnBtnBuy, OnBtnClose, OnTab)
};

inline void UIOffer::ScrollCellIndex(int i) {
    index = i;
    txt_name->text = "Offer " + std::to_string(i);
    price->txt_amount->text = std::to_string(i * 10);
}

inline void UIOffer::OnBtnPick() {
    node()->above<UIExampleShop>()->picked = index;
}

inline void UIExampleShop::onCreated() {
    txt_bought->text = "Nothing bought";
    slider_count->setRange(1, 5);
    list_offers->totalCount = 10000;
    list_offers->RefillCells();
}

inline void UIExampleShop::OnBtnBuy() {
    const int count = static_cast<int>(slider_count->get() + 0.5f);
    txt_bought->text = std::to_string(count) + " of offer " + std::to_string(picked) + " for " + input_name->get() +
                       (toggle_gift->isOn() ? ", as a gift" : "");
    purse->gold -= count;
}

inline void registerExample() {
    registerType<UIPrice, UIOffer, UIPurse, UIExampleShop>();
}

}  // namespace tarnhold::example
