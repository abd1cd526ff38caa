/*
 * Fills one banner of the shop with the offer that banner_type names, and opens that offer on a
 * press. Setup calls showOffer, whose result decides whether the banner is seen. The methods
 * behind it look up a current offer and keep its rows in members, which OnBtnClick reads later, so
 * Setup has to run before a press. The legend step-up is the exception, as its press looks the
 * offer up again.
 */
#include "ui/shop/store/UINewCashShop_TopBanner.h"

#include <set>

#include "refdata/shop/RefVIP.h"
#include "ui/events/panel/UIAccPaymentReward.h"
#include "ui/events/pass/UIBattlePassBuy.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/store/UINewCashShop.h"

namespace tarnhold {

void UINewCashShop_TopBanner::Setup() {
    setShown(item_bonus_source, false);
    // The old bonus items go before showOffer, which may add new ones for the legend step-up.
    item_bonus_item.clear();
    setShown(node(), showOffer());
}

bool UINewCashShop_TopBanner::showOffer() {
    switch (banner_type) {
        case Beginner_Pacakge:
            return showBeginnerPackage();
        case BattlePass:
            txt_title->text = uiText("BATTLEPASS_COMMON_TITLE");
            return UIBattlePassBuy::isOnSale();
        case MemberShip_Ruby:
            return showMembership();
        case StepUp_Package:
            return showStepUp();
        case ACC_Package:
            return showPaymentEvent();
        case Economies_Event_Ruby:
            return showRubyEvent();
        case Legend_StepUp:
            return showLegendStepUp();
        default:
            return false;
    }
}

// The result is always true, so a caller can write its condition, then && and this call: the texts
// change only when there is an offer.
bool UINewCashShop_TopBanner::showTexts(std::string title, std::string description) {
    txt_title->text = std::move(title);
    txt_desc->text = std::move(description);
    return true;
}

bool UINewCashShop_TopBanner::showBeginnerPackage() {
    constexpr int id = GameConst::Purchase::CommonPackage::Beginner_Package;
    _ref_common_package = shop::row<RefCommonPackage>(id);
    // The player's row counts only while time is left and the limit isn't reached: with a
    // sales_count of 1 and one already bought, 1 < 1 fails and the banner hides. The check of the
    // reference row comes first, because the limit is read from it.
    _user_common_package = findRow(shop::rows().dic_user_shop_common_package, [&](const auto& row) {
        return _ref_common_package && row.package_id == id && row.refresh_remain_time() >= TimeSpan() &&
               row.package_sales_count < _ref_common_package->sales_count;
    });
    return _user_common_package && showTexts(StringManager::GetPacakgeName(id), StringManager::GetPackageDesc(id));
}

bool UINewCashShop_TopBanner::showMembership() {
    const auto item = RefShop::GetRefShopFromType(Product::Membership_Ruby);
    if (!item) return false;
    // With 300 at once and a total of 3000 over 30 days, the three texts are 300, 100 and 3300.
    // The daily amount is a whole-number division that drops the remainder, and 0 days give 0
    // instead of a division by zero.
    const auto [days, total] = RefMemberShipSlot::GetTotalDayAndAmountMemebership(item->id);
    const int at_once = item->sub_item_list().at(0)->amount;
    setText(shop::entry(txt_extra_desc, 0), grouped(at_once));
    setText(shop::entry(txt_extra_desc, 1), grouped(days > 0 ? total / days : 0));
    setText(shop::entry(txt_extra_desc, 2), grouped(at_once + total));
    return showTexts(StringManager::GetPacakgeName(item->id), StringManager::GetPackageDesc(item->id));
}

bool UINewCashShop_TopBanner::showStepUp() {
    // A press trusts this member, so an offer from an earlier Setup must not stay in it. The
    // player's row needs no reset, as it is read only when the step is set.
    _ref_sequal_product = nullptr;
    for (const auto& [package_id, schedule] : allRows<RefEventSequalPackageSchedule>()) {
        const auto progress =
            rowWith(userData().event_manager()->event_sequal_package, &UserEventSequalPackage::package_id, package_id);
        if (!progress || progress->refresh_remain_time() < TimeSpan()) continue;
        // The loop goes on after a match, so a later schedule with a next step replaces an earlier
        // one.
        if (const auto step = nextStepOf(*schedule, *progress)) {
            _ref_sequal_product = step;
            _user_event_sequal_package = progress;
        } else if (!_ref_sequal_product &&
                   progress->product_sequence == std::ssize(schedule->list_ref_sequal_product)) {
            return false;
        }
    }
    // A step without a row in the shop can't be sold, so it is dropped, which hides the banner and
    // disarms the press.
    if (_ref_sequal_product &&
        !RefShop::GetRefShopFromType_ID(Product::StepupPackage, _ref_sequal_product->product_ref_id))
        _ref_sequal_product = nullptr;
    return _ref_sequal_product && showTexts(uiText("PACKAGE_BANNER_STEP_TITLE"),
                                            StringManager::GetPackageDesc(_ref_sequal_product->product_ref_id));
}

bool UINewCashShop_TopBanner::showPaymentEvent() {
    // The id stays at -1 until each check below has passed, and OnBtnClick opens nothing for -1.
    _acc_payment_reward_event_id = -1;
    const DateTime now = DateTime::utcNow();
    // Both ends of the event count as inside it, and the times are compared in UTC.
    const auto event = firstRow<RefEventIAPACCSchedule>(
        [&](const auto& each) { return each.event_begin <= now && now <= each.event_end; });
    if (!event) return false;
    // The set merges rewards of the same sum into one stage: rewards at 10, 10 and 30 make two
    // stages. Once the player has as many reward rows as there are stages, the banner has nothing
    // left to offer.
    std::set<float> sums;
    for (const auto& [key, reward] : allRows<RefEventIAPACCReward>())
        if (reward->event_id == event->event_id) sums.insert(reward->acc_price);
    const auto taken = findRows(userData().event_manager()->event_iap_acc_reward,
                                [&](const auto& row) { return row.event_id == event->event_id; });
    if (sums.empty() || taken.size() == sums.size()) return false;
    _acc_payment_reward_event_id = event->event_id;
    return true;
}

bool UINewCashShop_TopBanner::showRubyEvent() {
    const auto running =
        findRows(userData().event_manager()->event_ruby_map, [](const auto& event) { return event.hasBonus(); });
    // One running event with a bonus is enough to show the banner.
    return !running.empty() && showTexts(uiText("EVENT_JEWEL_PLUS_TITLE"), uiText("EVENT_JEWEL_PLUS_DESC1", 2));
}

bool UINewCashShop_TopBanner::showLegendStepUp() {
    // This must come first, as it fills _legend_step for the lines below.
    if (!UpdateLegendStepUpPackage()) return false;
    const int package_id = _legend_step.package->package_id;
    // Each step name goes to the text at its sequence less one, so the order of the table's rows
    // doesn't matter.
    for (const auto& [key, step] : allRows<RefSeasonalPackage>())
        if (step->package_id == package_id)
            setText(shop::entry(txt_extra_desc, step->product_sequence - 1),
                    StringManager::GetPacakgeName(step->product_ref_id));
    SetBonusItems(package_id);
    return showTexts(uiText("PACKAGE_BANNER_LEGEND_STEP_TITLE"),
                     StringManager::GetPackageDesc(_legend_step.step->product_ref_id));
}

bool UINewCashShop_TopBanner::UpdateLegendStepUpPackage() {
    const auto offers = SeasonalOffer::all();
    const auto found = std::ranges::find(offers, Product::SeasonalPackage_Legend_StepUp, &SeasonalOffer::type);
    // When nothing is found, _legend_step keeps its old value, so callers have to check the result
    // before they read it.
    if (found != offers.end()) _legend_step = *found;
    return found != offers.end();
}

void UINewCashShop_TopBanner::SetBonusItems(int package_id) {
    shop::showSeasonalBonus(item_bonus_item, item_bonus_source, package_id);
}

void UINewCashShop_TopBanner::OnBtnClick() {
    switch (banner_type) {
        case Beginner_Pacakge:
            if (_user_common_package)
                UIEventPackage::instance()->ShowPackageConfirmBuy(_user_common_package, _ref_common_package);
            return;
        case BattlePass:
            return UIBattlePassBuy::instance()->Show();
        case MemberShip_Ruby:
            return UIEventPackage::instance()->ShowMembershipConfirmBuy();
        case StepUp_Package:
            if (_ref_sequal_product)
                UIEventPackage::instance()->ShowPackageConfirmBuy(_user_event_sequal_package, _ref_sequal_product);
            return;
        case ACC_Package:
            if (_acc_payment_reward_event_id != -1) UIAccPaymentReward::instance()->Show(_acc_payment_reward_event_id);
            return;
        case Economies_Event_Ruby:
            return UINewCashShop::instance()->ShowRubyPart();
        case Legend_StepUp:
            return openLegendStepUp();
    }
}

void UINewCashShop_TopBanner::openLegendStepUp() {
    // The offer may have ended or moved to another step since Setup, so it is looked up afresh and
    // a press does nothing if it is gone.
    if (!UpdateLegendStepUpPackage()) return;
    // The names follow the order of the members in SeasonalOffer and have to change along with it.
    const auto& [package, step, type] = _legend_step;
    // A step already bought leads to the view of the package's steps, and one still to be bought
    // to the confirmation.
    if (_legend_step.isBought())
        UIStepupPackage::instance()->ShowSeasonalPackage(type, package, step);
    else
        UIEventPackage::instance()->ShowPackageConfirmBuy(type, package, step, {});
}

}  // namespace tarnhold
