#pragma once

#include "refdata/store/RefDataItem.h"
#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class Item_CardPack;
class MsgPackMessage;
class UIShopCardPackInfo_CardItem;
struct RefCardPack;
struct RefCardPackGacha;
struct WareRow;

// A chest of the shop with its contents and its price.
class UIShopCardPackInfo : public UIWindow<UIShopCardPackInfo> {
public:
    Ref<Node> tr_gold_reward, tr_total_card_reward;
    Ref<Image> img_cardpack, img_buy_payment;  // the first where there is no model
    Ref<Text> txt_title, txt_reward_gold, txt_reward_total_card, txt_buy_payment, txt_desc;
    Ref<Text> txt_at_least;  // above the cards that are sure
    std::vector<Ref<Node>> tr_grade_effects;
    std::vector<Ref<UIShopCardPackInfo_CardItem>> arr_reward_card;  // by rarity - 2

    using UIWindow::Show;
    // It buys this one itself.
    void Show(const Row<RefCardPackGacha>& refGacha);
    // A slot of the daily shop or of the guild's, which the hook buys.
    void Show(const Shared<WareRow>& product_slot, std::function<void()> hook);
    void Hide() override;
    void InitUserData() override { _call_buy = false; }
    void onFrame() override;

    int card_pack_id() const;
    int effect_index() const;

    void OnAppearIconEffect();
    void OnBtnBuyCardPack();
    void OnBtnClose() { Hide(); }

    FIELDS(UIShopCardPackInfo, tr_gold_reward, tr_total_card_reward, img_cardpack, img_buy_payment, txt_title,
           txt_reward_gold, txt_reward_total_card, txt_buy_payment, txt_desc, txt_at_least, tr_grade_effects,
           arr_reward_card)
    BUTTONS(UIShopCardPackInfo, OnBtnBuyCardPack, OnBtnClose)
    CALLS(UIShopCardPackInfo, OnAppearIconEffect)

private:
    static constexpr int card_pack_refid_to_sequence_start = 3;

    void forgetOffer();
    void loadOffer();
    void showOffer(const RefCardPack& pack, Ref<Item_CardPack> model);
    void showContents(int league_id);
    void showPrice();
    void onBought(const MsgPackMessage& answer);

    Row<RefCardPackGacha> refCardPackGacha;
    Shared<WareRow> _product_slot;
    std::function<void()> buy_process_hooker;
    bool _call_buy = false;
    Ref<Item_CardPack> _current_item;
    ScreenTimer _next_price_time;  // the free chest's price is a clock until it is free again
};

}  // namespace tarnhold
