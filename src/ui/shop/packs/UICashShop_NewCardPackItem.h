#pragma once

#include "ui/shop/packs/PackOffer.h"

namespace tarnhold {

// A chest for sale, with the way to the rewards for buying many.
class UICashShop_NewCardPackItem : public Component {
public:
    Ref<Image> img_base, img_cardPack, img_payment;
    Ref<Text> txt_cardpackName, txt_cardpackDesc, txt_paymentAmount, txt_acc_count;
    std::vector<Ref<Node>> tr_box_effects;  // by the digit that its icon's name ends with
    Ref<Node> trLine, tr_btn_reward_normal, tr_btn_reward_active;
    Ref<Slider> gauge_acc_count;

    // Without a pack or a price it hides.
    void Setup(const Row<RefCardPackGacha>& gacha);
    void UpdateBtnRewardInfo(int acc_count);
    const Row<RefCardPackGacha>& refCardPackGacha() const { return _offer.gacha; }
    int card_pack_price() const { return _offer.price; }

    void onFrame() override;

    void OnBtnCardPack();
    void OnBtnRewardInfo();
    // At once, without the details.
    void BuyCardPack();

    FIELDS(UICashShop_NewCardPackItem, img_base, img_cardPack, img_payment, txt_cardpackName, txt_cardpackDesc,
           txt_paymentAmount, txt_acc_count, tr_box_effects, trLine, tr_btn_reward_normal, tr_btn_reward_active,
           gauge_acc_count)
    BUTTONS(UICashShop_NewCardPackItem, OnBtnCardPack, OnBtnRewardInfo, BuyCardPack)

private:
    Rows<RefCardPackGachaACCBuyReward> milestones() const;
    void showPrice();
    void showPurchases();

    PackOffer _offer;
    ScreenTimer _next_price_time;
};

// The row of an earlier shop.
class UICashShop_CardPack_Item : public Component {
public:
    Ref<Node> tr_event_root, tr_basic_root;
    std::vector<Ref<Node>> tr_effect;
    std::vector<Ref<Image>> icon_cardpack_event;
    Ref<Image> icon_cardpack_basic, icon_payment;
    Ref<Text> txt_cardpack_name, txt_payment_amount;

    void Setup(const Row<RefCardPackGacha>& gacha, bool is_event);
    void DisableEffect();
    void ActiveEffect();
    int card_pack_price() const { return _offer.price; }
    void OnBtnCardPack();

    FIELDS(UICashShop_CardPack_Item, tr_event_root, tr_basic_root, tr_effect, icon_cardpack_event, icon_cardpack_basic,
           icon_payment, txt_cardpack_name, txt_payment_amount)
    BUTTONS(UICashShop_CardPack_Item, OnBtnCardPack)

private:
    PackOffer _offer;
};

}  // namespace tarnhold
