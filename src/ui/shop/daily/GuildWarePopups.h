#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// The part that the two popups of the guild's shop share.
class GuildWarePopup : public Component {
public:
    Ref<Image> img_icon, img_buy_payment;
    Ref<Text> txt_title, txt_desc, txt_buy_payment;

    // Empty for what needs none.
    static std::string nameOf(const WareRow& ware);

    void open(const WareRow& ware, std::function<void()> buy);
    // The model is given back with the next ware.
    void showEmoticon(int emoticon_id, Ref<Node> parent, bool plays);
    // Once; none after that, and after closing.
    std::function<void()> takeBuyAction() { return std::exchange(buy_process_hooker, {}); }

    FIELDS(GuildWarePopup, img_icon, img_buy_payment, txt_title, txt_desc, txt_buy_payment)

private:
    std::function<void()> buy_process_hooker;
    Ref<UIEmoticon> emoticon;
    int _openings = 0;
};

// Asks before cards and tickets are bought.
class UICashShop_DailyItemBuy_Guild : public UIWindow<UICashShop_DailyItemBuy_Guild> {
public:
    Ref<GuildWarePopup> view;
    Ref<Node> tr_root_box;
    Ref<Image> img_box;
    Ref<Text> txt_amount;
    std::vector<Ref<Node>> tr_grade_effects;

    using UIWindow::Show;
    void Show(const Shared<UserShopGuildProductSlot>& row, std::function<void()> buy);
    void Hide() override;
    int effect_index() const;
    void OnAppearIconEffect();
    void OnBtnBuy();
    void OnBtnClose() { Hide(); }

    FIELDS(UICashShop_DailyItemBuy_Guild, view, tr_root_box, img_box, txt_amount, tr_grade_effects)
    BUTTONS(UICashShop_DailyItemBuy_Guild, OnBtnBuy, OnBtnClose)
    CALLS(UICashShop_DailyItemBuy_Guild, OnAppearIconEffect)

private:
    void showTicket(const RefCardTicket& ticket, int amount);

    Shared<UserShopGuildProductSlot> guild_product_slot;
};

// The same for player icons, skins and emoticons.
class UICashShop_DailyEmoBuy_Guild : public UIWindow<UICashShop_DailyEmoBuy_Guild> {
public:
    Ref<GuildWarePopup> view;
    Ref<Node> img_root, emo_root, emo_pivot;

    using UIWindow::Show;
    void Show(const Shared<UserShopGuildProductSlot>& row, std::function<void()> buy);
    void Hide() override;
    void OnAppearIconEffect() {}
    void OnBtnBuy();
    void OnBtnClose() { Hide(); }

    FIELDS(UICashShop_DailyEmoBuy_Guild, view, img_root, emo_root, emo_pivot)
    BUTTONS(UICashShop_DailyEmoBuy_Guild, OnBtnBuy, OnBtnClose)
};

}  // namespace tarnhold
