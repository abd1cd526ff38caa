/*
 * Declares the banner of the monthly package, a component that switches between an offer and a
 * running purchase. Setup must hand it a product before RefreshBanner can show it. The refresh
 * folds attendance and buffs into _package_state, and the public queries answer from that stored
 * value, so they are as fresh as the last refresh.
 */
#pragma once

#include "ui/shop/vip/VIPRewardInfo.h"

namespace tarnhold {

struct UserAttendance;

// The monthly package: what it gives, and once it is bought how long it lasts.
class UICashShop_Vip_Banner : public Component {
public:
    // Bit flags: 1 for a running buff, 2 for a running attendance, and 1 | 2 = 3 for both.
    static constexpr int package_state_disabled = 0, package_state_buff_activated = 1, package_state_att_activated = 2,
                         package_state_both_activated = 3;

    Ref<Node> tr_buy_complete, tr_effect_monthly_buy1, tr_effect_monthly_buy2, tr_direct_reward_root, tr_add;
    std::vector<Ref<Node>> tr_effect_buy;
    // Indexed by attendance_activated(): 0 holds the offer, 1 the purchase, and one of them is
    // shown at a time.
    std::array<Ref<Node>, 2> arr_tr_monthly_amount_root;  // before and after the purchase
    Ref<Text> txt_item_title, txt_remain_period, txt_remain_days, txt_direct_give_amount, txt_daily_give_amount,
        txt_total_give_amount, txt_add_benefit, txt_add_benefit_in_buyRoot, txt_buy_daily_give_amount, txt_buy_price,
        txt_daily_reward_desc;
    Ref<Image> icon_direct_reward, icon_daily_reward;
    Ref<Animator> animator_monthly;
    Ref<UISaleItem> month_sale_item;
    // Seconds that BuyProductMonthly waits before it shows the effects.
    float monthly_product_delay = 1;

    static Shared<UserAttendance> getMonthlyAttendance(int attend_id);

    void Setup(const Row<RefPurchaseInfo>& product);
    void RefreshBanner();
    // Forgets the state: -1 equals none of the constants above, and the next RefreshBanner of a
    // visible banner works it out anew.
    void RefreshState() { _package_state = -1; }
    int package_state() const { return _package_state; }
    const Row<RefPurchaseInfo>& ref_purchase_info() const { return _ref_purchase_info; }
    // True also when the attendance is over and only the buff still runs.
    bool attendance_activated() const { return _package_state != package_state_disabled; }
    // No more than a month of it is left.
    bool active_buy() const;
    void onFrame() override;

    void OnBtnMonthlyAmount();
    void BuyProductMonthly();
    void OnAnimationProcess(int step);

    FIELDS(UICashShop_Vip_Banner, tr_buy_complete, tr_effect_monthly_buy1, tr_effect_monthly_buy2,
           tr_direct_reward_root, tr_add, tr_effect_buy, arr_tr_monthly_amount_root, txt_item_title, txt_remain_period,
           txt_remain_days, txt_direct_give_amount, txt_daily_give_amount, txt_total_give_amount, txt_add_benefit,
           txt_add_benefit_in_buyRoot, txt_buy_daily_give_amount, txt_buy_price, txt_daily_reward_desc,
           icon_direct_reward, icon_daily_reward, animator_monthly, month_sale_item, monthly_product_delay)
    BUTTONS(UICashShop_Vip_Banner, OnBtnMonthlyAmount)
    CALLS(UICashShop_Vip_Banner, OnAnimationProcess)
    CUES("active: 2 0")

private:
    void showOffer();
    void showPurchased();
    void showTimeLeft();
    std::string buffText() const;
    TimeSpan buffTimeLeft() const;  // of the longest; 0 when none runs

    Row<RefPurchaseInfo> _ref_purchase_info;
    VIPRewardInfo _reward_info;
    // Looked up again by each RefreshBanner of a visible banner; null while the player has no
    // attendance row for the package.
    Shared<UserAttendance> _user_monthly_amount;
    int _package_state = -1;
};

}  // namespace tarnhold
