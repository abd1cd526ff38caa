#pragma once

#include "ui/shop/Forward.h"

namespace tarnhold {

// What the slots of the daily shop and of the guild's have in common.
class WareSlot : public Component {
public:
    Ref<Image> img_base, _img_icon, _img_payment_icon;
    Ref<DText> _txt_product_name, _txt_price;
    Ref<Text> _txt_amount;
    Ref<Button> _btn_buy;
    Ref<Node> _sold_out, _free_noti_icon, tr_free_Effect, legend_card_frame_effect;
    Ref<Animator> animator;

    const Shared<WareRow>& ware() const { return _ware; }
    bool is_free() const { return _ware->payment_amount == 0; }
    bool is_sold_out() const { return _sold_out->active(); }
    bool buyable() const { return !is_sold_out(); }

    void ShowItem();
    void ShowItem_();
    void ShowFreeSlotEffect();
    void OnDeleteBySceneObjectCache();

    // ---- also for the popups. These throw for a ware that can't be shown.
    static void showPrice(const WareRow& ware, Ref<Image> icon, Ref<Text> price);
    // A pooled model in the scale of a preset; `placed` gets it once it is loaded.
    static void loadEmoticon(int emoticon_id, Ref<Node> parent, int preset,
                             std::function<void(Ref<UIEmoticon>)> placed);

    FIELDS(WareSlot, img_base, _img_icon, _img_payment_icon, _txt_product_name, _txt_price, _txt_amount, _btn_buy,
           _sold_out, _free_noti_icon, tr_free_Effect, legend_card_frame_effect, animator)
    CALLS(WareSlot, ShowItem_, ShowFreeSlotEffect, OnDeleteBySceneObjectCache)

protected:
    // Where `fill` fails, the slot hides and the others are none the worse.
    void setUp(const Shared<WareRow>& ware, float delay, const std::function<void()>& fill);
    void showPayment();
    void showReward(Ref<Node> emoticon_parent, int preset);
    void showSoldOut(bool sold_out);
    bool canPayOrTell() const;
    std::string question() const;
    // The request, for as long as the slot's row is the offer that it shows now. The server replaces wares in place,
    // also while the player is being asked.
    std::function<void()> whileUnchanged(std::function<void()> request);

    Shared<WareRow> _ware;

private:
    using Terms = std::array<int, 6>;
    static Terms termsOf(const WareRow& ware);

    Terms _shown_terms{};
    float _show_delay = 0;
    Ref<Node> binded_cash_object;  // the model of an emoticon
};

}  // namespace tarnhold
