/*
 * Fills one shop box with either the battle pass or the ruby membership, as membership_type says,
 * and opens the matching purchase window on a press. Setup hides the box for other types and for
 * an offer that can't be sold now. Check_N_Refresh can be called again later to redraw the pass's
 * time left.
 */
#include "ui/shop/store/UINewCashShop_MembershipBox.h"

#include "refdata/lobby/RefBattlePass.h"
#include "refdata/shop/RefVIP.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UISaleItem.h"

namespace tarnhold {

void UINewCashShop_MembershipBox::Setup() {
    if (membership_type == membership_battlepass) return showBattlePass();
    // The membership texts are filled only for the ruby type, and the result decides whether the
    // box is seen.
    setShown(node(), membership_type == membership_ruby && showRubyMembership());
}

bool UINewCashShop_MembershipBox::showRubyMembership() {
    const auto item = RefShop::GetRefShopFromType(Product::Membership_Ruby);
    const auto product = item ? shop::storeProduct(Product::Membership_Ruby, item->id) : nullptr;
    // Both the shop row and the store's product are needed, and this returns before any text is
    // touched.
    if (!product) return false;
    txt_title->text = StringManager::GetPacakgeName(item->id);
    txt_desc->text = StringManager::GetPackageDesc(item->id);
    // The first slot row found for this membership stands for the daily amount, and without one
    // the box shows 0.
    const auto first_day = firstRow<RefMemberShipSlot>([&](const auto& day) { return day.membership_id == item->id; });
    txt_extra_amount.at(0)->text = grouped(item->sub_item_list().at(0)->amount);
    txt_extra_amount.at(1)->text = grouped(first_day ? first_day->reward_amount : 0);
    txt_price->text = shop::storePrice(product);
    sale_item->Setup(item->str_param2);

    const int max_days = shop::row<RefMemberShip>(item->id)->max_days;
    const auto member = shop::rows().FindShopUserMemeberShip(item->id);
    // A member row can outlast the membership, so its expiry is checked as well.
    const bool runs = member && !member->isExpired();
    setShown(root_runtime_info, runs);
    // Stacked purchases add up: with 30 max_days, a count of 2 and 12 days used, 30 * 2 - 12
    // leaves 48 days.
    if (runs)
        remain_time_next_buy->text =
            uiText("TIME_STRING_REMAIN", uiText("TIME_STRING_DAY", max_days * member->count - member->days));
    base_desc->text =
        uiText("MEMBERSHIP_INFO_DATE_RETENTION", max_days) + " " + uiText("MEMBERSHIP_ACCUMULAT_PURCHASE_OK");
    return true;
}

void UINewCashShop_MembershipBox::showBattlePass() {
    txt_title->text = uiText("BATTLEPASS_COMMON_TITLE");
    txt_price->text = shop::storePrice(shop::storeProduct(
        Product::BattlePass, RefBattlePassConfig::GetIntValue(hash31("battle_pass_package_purchase_lv1"))));
    setShown(node(), UIBattlePassBuy::isOnSale());
    Check_N_Refresh();
}

void UINewCashShop_MembershipBox::Check_N_Refresh() {
    // The ruby box has no season countdown, so the call does nothing there.
    if (membership_type != membership_battlepass) return;
    const TimeSpan left = userData().RemainNextSeasonTime_BattlePass();
    txt_remain_time->text = uiText("TIME_STRING_REMAIN", StringManager::MakeTimeSpanString2(left));
}

void UINewCashShop_MembershipBox::OnBtnBuy() {
    if (membership_type == membership_ruby) UIEventPackage::instance()->ShowMembershipConfirmBuy();
    if (membership_type == membership_battlepass) UIBattlePassBuy::instance()->Show();
}

}  // namespace tarnhold
