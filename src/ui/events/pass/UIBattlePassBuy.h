#pragma once

#include <array>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

class UICashShop_Item;
class UICommander_EmoItem;
struct BattlePassRewardInfo;

// All that the premium pass brings of one thing.
class UIBattlePassBuy_Item : public Component {
public:
    Ref<Node> tr_reward_amount;
    std::vector<Ref<Image>> arr_img_reward;
    Ref<Text> txt_reward_amount;
    Ref<UICommander_EmoItem> item_emoticon;

    void setup(const BattlePassRewardInfo& reward_info);

    FIELDS(UIBattlePassBuy_Item, tr_reward_amount, arr_img_reward, txt_reward_amount, item_emoticon)
};

// Sells the premium pass of the season, for money.
class UIBattlePassBuy : public UIWindow<UIBattlePassBuy> {
public:
    Ref<UIBlurredBackground> background;
    Ref<Text> txt_remain_time, txt_payment;
    Ref<Button> btn_buy;
    std::array<Ref<UIBattlePassBuy_Item>, 3> item_goods;  // gold, rubies, anything else
    std::vector<Ref<UIBattlePassBuy_Item>> item_highlight, item_emoticon;

    // Once a season, and not in its last minutes.
    static bool isOnSale();
    void Show() override;
    void OnBtnBuy();
    void OnBtnClose();
    // The shop's call, once the pass is the player's.
    void BuyComplete();

    void onFrame() override;

    FIELDS(UIBattlePassBuy, background, txt_remain_time, txt_payment, btn_buy, item_goods, item_highlight,
           item_emoticon)
    BUTTONS(UIBattlePassBuy, OnBtnBuy, OnBtnClose)

private:
    static bool CompareReward(const Shared<BattlePassRewardInfo>& x, const Shared<BattlePassRewardInfo>& y);
    void showRewards();
    void showPayment();
    void showSeasonTime();
    void set_buyable(bool buyable);
    void BuyPremium();

    Ref<UICashShop_Item> buy_item;
    bool can_buy_mission_pass = true;
    ScreenTimer _next_update_time;
};

}  // namespace tarnhold
