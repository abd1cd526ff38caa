/*
 * Draws the monthly package in one of two looks: an offer with its price, or a running purchase
 * with the time left. Setup stores the product and its rewards, then RefreshBanner derives
 * _package_state from the attendance row and the buffs, and that state picks showOffer or
 * showPurchased. While the purchased look is up, onFrame keeps rewriting the time left.
 * BuyProductMonthly starts an animation whose steps come back through OnAnimationProcess, and one
 * of them refreshes the banner.
 */
#include "ui/shop/vip/UICashShop_Vip_Banner.h"

#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UISaleItem.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/rewards/BuffManager.h"

namespace tarnhold {

Shared<UserAttendance> UICashShop_Vip_Banner::getMonthlyAttendance(int attend_id) {
    return rowWith(userData().attendance_manager()->dic_attendance(), &UserAttendance::attend_id, attend_id);
}

void UICashShop_Vip_Banner::Setup(const Row<RefPurchaseInfo>& product) {
    if (!product) return;
    _ref_purchase_info = product;
    // Must come before RefreshBanner, which takes the attendance id and the list of buffs from
    // _reward_info.
    _reward_info.Setup(shop::row<RefShop>(product->product_ref_id));
    RefreshBanner();
    // Written after the refresh, since the title's key depends on the state that RefreshBanner
    // works out.
    txt_item_title->text =
        StringManager::GetVIPPieceItemTitle(_reward_info.getPackageStringKey(attendance_activated()));
}

void UICashShop_Vip_Banner::RefreshBanner() {
    hideEach(tr_effect_monthly_buy1, tr_effect_monthly_buy2);
    showOnly(tr_effect_buy, -1);
    setShown(node(),
             _ref_purchase_info && shop::bestLeague() >= RefShopConfig::GetIntValue(hash31("premium_pass_league_id")));
    // A hidden banner stops here, so its state and texts stay as they were until a later refresh
    // finds it visible.
    if (!node()->active()) return;

    _user_monthly_amount = getMonthlyAttendance(_reward_info.attendance_id());
    // Both flags need the attendance row: status 0 alone gives 2, buff time alone gives 1, both
    // together 3. A state other than disabled set here therefore means that _user_monthly_amount
    // is not null, which showTimeLeft relies on.
    _package_state = package_state_disabled;
    if (_user_monthly_amount && _user_monthly_amount->status == 0) _package_state |= package_state_att_activated;
    if (_user_monthly_amount && buffTimeLeft() > TimeSpan()) _package_state |= package_state_buff_activated;
    setShown(tr_buy_complete, attendance_activated());
    showOnly(arr_tr_monthly_amount_root, attendance_activated() ? 1 : 0);
    attendance_activated() ? showPurchased() : showOffer();
}

void UICashShop_Vip_Banner::showOffer() {
    const auto direct = _reward_info.getDirectReward();
    const auto daily = _reward_info.getDailyReward();
    // Type -1 stands for no direct reward: its root and tr_add are hidden and no icon is looked
    // up.
    setShown(tr_direct_reward_root, direct.type != -1);
    setShown(tr_add, direct.type != -1);
    if (direct.type != -1) shop::showPaymentIcon(icon_direct_reward, direct.type, direct.ref_id);
    shop::showPaymentIcon(icon_daily_reward, daily.type, daily.ref_id);
    txt_direct_give_amount->text = grouped(direct.amount);
    txt_daily_give_amount->text = grouped(daily.amount);
    txt_total_give_amount->text = grouped(daily.total) + " " + StringManager::GetRewardString(Reward::cash, 0);
    txt_add_benefit->text = buffText();
    txt_buy_price->text = shop::storePrice(_ref_purchase_info);
    if (const auto item = shop::row<RefShop>(_ref_purchase_info->product_ref_id))
        month_sale_item->Setup(item->str_param2);
}

void UICashShop_Vip_Banner::showPurchased() {
    showAll(tr_effect_buy, true);
    const auto daily = _reward_info.getDailyReward();
    txt_buy_daily_give_amount->color = txt_total_give_amount->color;
    txt_buy_daily_give_amount->text =
        uiText("SHIOP_MONTH_EVERY2", grouped(daily.amount) + " " + StringManager::GetRewardString(daily.type, 0));
    txt_add_benefit_in_buyRoot->text = buffText();
    txt_daily_reward_desc->text = uiText("SHOP_MONTH_DESC_3");
    // Hidden when only the buff still runs. This has to precede showTimeLeft, which chooses its
    // text by whether this node is active.
    setShown(txt_remain_period, _package_state != package_state_buff_activated);
    showTimeLeft();
}

void UICashShop_Vip_Banner::onFrame() {
    if (_user_monthly_amount && arr_tr_monthly_amount_root[1]->active()) showTimeLeft();
}

void UICashShop_Vip_Banner::showTimeLeft() {
    if (txt_remain_period->node()->active()) {
        txt_remain_period->text =
            uiText("SHOP_MONTH_REMAIN_5", StringManager::MakeTimeSpanString(_user_monthly_amount->next_remain_time()));
        // With 30 steps of which 12 are attended, 18 days are shown.
        txt_remain_days->text =
            uiText("TIME_STRING_DAY", _user_monthly_amount->max_step - _user_monthly_amount->attend_step);
    } else {
        txt_remain_days->text = buffTimeLeft() > TimeSpan() ? StringManager::MakeTimeSpanString2(buffTimeLeft()) : "";
    }
}

std::string UICashShop_Vip_Banner::buffText() const {
    const int buffs = _reward_info.active_buff_count();
    return uiText("SHOP_MONTH_ADD_BUFF", buffs > 1 ? times(buffs) : "");
}

// Buffs that the player does not own are passed over; the rest compete for the longest time.
TimeSpan UICashShop_Vip_Banner::buffTimeLeft() const {
    TimeSpan longest;
    for (const auto& buff : _reward_info.getActiveBuffList())
        if (const auto own = userData().buff_manager()->getUserBuff(buff->id))
            longest = std::max(longest, own->expire_remain_time());
    return longest;
}

bool UICashShop_Vip_Banner::active_buy() const {
    // With only the buff left, its own time decides; otherwise the unattended steps do. 60 steps
    // with 25 attended leave 35, which gives false; 30 or fewer give true, as does a missing
    // attendance row.
    if (_package_state == package_state_buff_activated) return buffTimeLeft().totalDays() <= 30;
    return !_user_monthly_amount || _user_monthly_amount->max_step - _user_monthly_amount->attend_step <= 30;
}

void UICashShop_Vip_Banner::OnBtnMonthlyAmount() {
    if (shop::sellsForMoney("ALARM_BATTLE_SKILL_HERO_IS_DEAD"))
        SoundControl::PlayUISound(Const::UISound_Default_RubyGet, 2);
}

void UICashShop_Vip_Banner::BuyProductMonthly() {
    start(this, [this]() -> Routine {
        co_await Seconds{monthly_product_delay};
        setShown(tr_effect_monthly_buy1, true);
        setShown(tr_effect_monthly_buy2, true);
        fire(animator_monthly, "active");
    });
}

void UICashShop_Vip_Banner::OnAnimationProcess(int step) {
    if (step == 2) {
        // Refreshed while the effects are still up; step 0 later hides them and returns the
        // animator to idle.
        SoundControl::PlayUISound(Const::UISound_Premium_Activate);
        RefreshBanner();
    } else if (step == 0) {
        hideEach(tr_effect_monthly_buy1, tr_effect_monthly_buy2);
        fire(animator_monthly, "idle");
    }
}

}  // namespace tarnhold
