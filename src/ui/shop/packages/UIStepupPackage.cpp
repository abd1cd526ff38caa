/*
 * Runs the window that lists the steps of one package, either an event package or a seasonal one.
 * Each way in looks up its rows, clears the package shown before, stores the new one, and then
 * calls Setup and Show. Setup rebuilds the bonus, the steps and the remaining time from the stored
 * rows. Which of the two player rows is set decides the branch taken for the bonus, the time and
 * the claim. A claimed bonus is presented first, and only then does the window hide and the shop
 * refresh.
 */
#include "ui/shop/packages/UIStepupPackage.h"

#include "ui/events/Countdown.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIStepupPackage_Item.h"
#include "ui/shop/store/SeasonalOffer.h"
#include "ui/shop/store/UINewCashShop.h"

namespace tarnhold {

void UIStepupPackage::InitSingleton() {
    UIWindow::InitSingleton();
    // These serve as templates or start out closed, so they must not be seen before Setup has run.
    hideEach(uiStepupPackageItem, uiStepupBonusItem, uiBonus_icon_notice);
}

void UIStepupPackage::onFrame() {
    // Tested on each frame, so the window closes by itself when the sale ends while it is open.
    if (shop::isOver(_sale_end)) Hide();
}

void UIStepupPackage::onHidden() {
    shop::refreshPackageShortcut();
}

// Runs before a new package is stored, so that rows of an event package and of a seasonal one are
// never held together. A leftover event row would win in SetupRemainTime and OnBtnGet, which test
// it first.
void UIStepupPackage::forgetPackage() {
    refSchedule = nullptr;
    userEventSequal = nullptr;
    userShopSeasonalPackage = nullptr;
    _sale_end.reset();
}

void UIStepupPackage::ShowStepupPackage(const Row<RefEventSequalPackageProduct>& step) {
    const auto schedule = step ? shop::row<RefEventSequalPackageSchedule>(step->package_id) : nullptr;
    // A missing step or schedule leaves the window and its present package untouched, because
    // nothing is forgotten until the lookup has succeeded.
    if (!schedule) return;
    forgetPackage();
    productTYPE = Product::StepupPackage;
    refSchedule = schedule;
    // May find nothing when the player has no row for this package; the steps are still listed,
    // but no time is shown.
    userEventSequal = rowWith(userData().event_manager()->event_sequal_package, &UserEventSequalPackage::package_id,
                              step->package_id);
    Setup();
    Show();
}

void UIStepupPackage::ShowSeasonalPackage(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                          const Row<RefSeasonalPackage>& step) {
    // The step is only required to exist; what gets listed comes from the package_id of the
    // player's row.
    if (!row || !step || !shop::row<RefSeasonalSchedule>(row->package_id)) return;
    forgetPackage();
    productTYPE = nProductTYPE;
    userShopSeasonalPackage = row;
    Setup();
    Show();
}

void UIStepupPackage::ShowSeasonalPackageConfirmBuy(int nProductTYPE, const Shared<UserShopSeasonalPackage>& row,
                                                    const Row<RefSeasonalPackage>& step,
                                                    std::function<void()> callback_result) {
    Hide();
    UIEventPackage::instance()->ShowPackageConfirmBuy(nProductTYPE, row, step, std::move(callback_result));
}

void UIStepupPackage::Setup() {
    RemoveItems();
    SetupBonusItem();
    SetupItems();
    SetupRemainTime();
}

void UIStepupPackage::RemoveItems() {
    listPackageItems.clear();
    listBonusItems.clear();
}

Rows<RefSeasonalPackage> UIStepupPackage::seasonalSteps() const {
    return rowsWhere<RefSeasonalPackage>(
        [&](const auto& step) { return step.package_id == userShopSeasonalPackage->package_id; });
}

void UIStepupPackage::SetupBonusItem() {
    const auto add = [&](const auto& bonus) {
        shop::addReward(listBonusItems, uiStepupBonusItem, bonus->reward_type, bonus->reward_ref_id,
                        bonus->reward_amount);
    };
    // Closed up front, so that the return below for a package without a bonus row leaves nothing
    // to claim.
    showClaim(false);
    if (userEventSequal) {
        std::ranges::for_each(refSchedule->list_ref_sequal_bonus, add);
        // Claimable once the last step is bought and the bonus not yet taken: with 5 steps, a
        // product_sequence of 5 opens it and 4 does not.
        showClaim(userEventSequal->product_sequence >= std::ssize(refSchedule->list_ref_sequal_product) &&
                  userEventSequal->bonus_recevied != 1);
    } else if (const auto& row = userShopSeasonalPackage; SeasonalOffer::hasBonus(productTYPE)) {
        const auto bonus =
            firstRow<RefSeasonalBonus>([&](const auto& each) { return each.package_id == row->package_id; });
        if (!bonus) return;
        add(bonus);
        showClaim(row->product_sequence == std::ssize(seasonalSteps()) && !row->bonus_received);
    }
}

void UIStepupPackage::showClaim(bool open) {
    setUsable(uiBounsRewardButton, open);
    setShown(uiBonus_icon_notice, open);
}

void UIStepupPackage::SetupItems() {
    if (refSchedule)
        for (const auto& step : refSchedule->list_ref_sequal_product)
            listPackageItems.add(uiStepupPackageItem, itemRoot)->Setup(step);
    // seasonalSteps reads userShopSeasonalPackage, so a product type with a bonus must come with
    // that row.
    if (!SeasonalOffer::hasBonus(productTYPE)) return;
    for (const auto& step : seasonalSteps())
        if (const auto item = RefShop::GetRefShopFromType_ID(productTYPE, step->product_ref_id))
            listPackageItems.add(uiStepupPackageItem, itemRoot)->Setup(productTYPE, item, step);
}

void UIStepupPackage::SetupRemainTime() {
    const bool takes_part = userEventSequal || userShopSeasonalPackage;
    setShown(tr_remain_time_ui, false);
    if (!takes_part) return;
    const TimeSpan left =
        userEventSequal ? userEventSequal->refresh_remain_time() : userShopSeasonalPackage->refresh_remain_time();
    // Turns the time left into a fixed end for onFrame. It is set even where the label stays
    // hidden, as for the legend package, so those windows have an end too.
    _sale_end = DateTime::utcNow() + left;
    setShown(tr_remain_time_ui, productTYPE != Product::SeasonalPackage_Legend_StepUp && !events::isOpenEnded(left));
    uiRemainTimeText->text = uiText("PACKAGE_TIME_LIMIT") + timeLeft(left);
}

void UIStepupPackage::OnBtnGet() {
    const auto claimed = [this](const MsgPackMessage& answer) {
        // Closes the claim before the presentation starts, so that the button cannot send a second
        // request while the rewards fly.
        showClaim(false);
        start(UIMain::instance(), presentBonus(rewardsOf(answer)));
        if (productTYPE != Product::SeasonalPackage_Legend_StepUp) return;
        UIMenu_Button_Shop::instance()->RefreshFreeProductRemain();
        UINewCashShop::instance()->RefreshFreeItemRemain();
    };
    const AnswerSteps steps{.then = claimed};
    if (userEventSequal)
        HttpClient::Event_SequalPackage_Bonus_Receive(userEventSequal->package_id, underLockAndIndicator(this, steps));
    else if (userShopSeasonalPackage && SeasonalOffer::hasBonus(productTYPE))
        HttpClient::SeasonalPackage_Bonus_Receive(userShopSeasonalPackage->package_id,
                                                  underLockAndIndicator(this, steps));
}

Routine UIStepupPackage::presentBonus(RewardSet rewards) {
    // The flights start from the bonus rows of this window, so it stays open until they are done
    // and hides only afterwards.
    co_await UIRewardRoot::present(flightsOf(listBonusItems), rewards);
    Hide();
    shop::refreshWhenShown();
}

}  // namespace tarnhold
