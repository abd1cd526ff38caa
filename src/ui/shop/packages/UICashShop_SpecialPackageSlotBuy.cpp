/*
 * Takes a package from the tap to the delivered rewards. A tap passes the local checks and a
 * session check before the store is asked, and the product type noted on the way tells EndEvent_
 * how to finish. Presenting the rewards marks the slot as delivering, which refuses further taps,
 * and afterwards refreshes the shop and the package windows that are still open.
 */
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packs/UIReviewerPackage.h"
#include "ui/shop/store/UINewCashShop.h"

namespace tarnhold {

void UICashShop_SpecialPackageSlot::OnBtnBuyPackage() {
    if (_is_btn_buy_down || _delivering || !mayStartPurchase()) return;
    _is_btn_buy_down = true;
    // Captures nothing, so it works even if the slot is gone by then. Both steps below receive it,
    // because a flag left true would block buying in all slots.
    const auto release = [] { _is_btn_buy_down = false; };
    // What is sold is fixed at the tap, so a slot set up anew during the session check does not
    // change the purchase.
    const auto ask = [this, release, sold = soldProduct()] {
        product_type = sold.first;
        buyInStore(shop::storeProduct(sold.first, sold.second), release);
    };
    shop::afterSessionCheck(this, ask, release);
}

bool UICashShop_SpecialPackageSlot::mayStartPurchase() {
    if (CheckBuyLimit(true)) return false;
    const int type = shop_data ? shop_data->type : 0;
    const bool free_crown = type == Const::ShopItemType_CrownPackage_Free;
    if ((free_crown || type == Const::ShopItemType_CrownPackage) && warnsOfCrownStep()) return false;
    // Neither of these goes to the store: the tap ends here for a free crown package and for a
    // season package of price type 0.
    if (free_crown || (type == Const::ShopItemType_SeasonPackage && shop_data->price_type == 0)) return false;
    return shop::sellsForMoney("ALARM_BATTLE_SKILL_HERO_IS_DEAD");
}

bool UICashShop_SpecialPackageSlot::warnsOfCrownStep() const {
    const auto& progress = shop::rows().user_crown_package;
    // No progress counts as step 0: a package of step 1 is then too early (0 < 1), and no longer
    // so once step_seq is 1.
    const bool too_early = (progress ? progress->step_seq : 0) < shop_data->crown_package_step();
    if (too_early) warn("SHOP_COMBO_WARNING");
    return too_early;
}

std::pair<int, int> UICashShop_SpecialPackageSlot::soldProduct() const {
    if (_league_package) return {Product::LeaguePackage, _league_package->league_ref_id};
    if (_ref_scheduled_pack) return {Product::ScheduledPackage, _ref_scheduled_pack->product_ref_id};
    if (!shop_data) return {};
    switch (shop_data->type) {
        case Const::ShopItemType_CrownPackage:
            return {Product::CrownPackage, shop_data->id};
        case Const::ShopItemType_SeasonPackage:
            return {Product::SeasonPackage, shop_data->id};
        case Const::ShopItemType_BeginnerPackage:
            return {Product::BeginnerPackage, shop_data->id};
        default:
            return {shop_data->type, shop_data->id};
    }
}

// The player may close the popup between two flights, so where they start is noted first.
Routine UICashShop_SpecialPackageSlot::ShowPackageItemObtainEffect(Ref<UIPopup> ui_popup, RewardSet reward_data) {
    _delivering = true;
    if (btn_package_buy) btn_package_buy->interactable = false;
    SetUIBuyCount("", false);  // it is from before the purchase
    std::vector<UIRewardRoot::MoveInfo> rewards;
    for (const auto& product : _list_prduct_item) {
        // For a skin that the player already had at set-up this holds its price, so the price is
        // presented instead. Random packs are left out, having no single reward that could start
        // from icon_product.
        const auto& content = product->CashshopByResult();
        if (!product->IsRandomPack())
            rewards.emplace_back(content.reward_type, content.reward_ref_id, content.reward_value,
                                 product->icon_product->node());
    }
    UIScreenLock::Hide();
    co_await UIRewardRoot::present(rewards, reward_data, {.after_box = ui_popup, .greets_new_cards = true});

    shop::refreshWhenShown();
    if (UIEventPackage::isShown() && _delivering) {  // not one that was opened since
        UIEventPackage::instance()->OnBtnClose();
        UIEventPanel::instance()->Setup();
    }
    if (UIReviewerPackage::isShown()) UIReviewerPackage::instance()->RefreshPackageList();
}

void UICashShop_SpecialPackageSlot::EndEvent() {
    start(engine::root(), EndEvent_());
}

Routine UICashShop_SpecialPackageSlot::EndEvent_() {
    UINewCashShop::instance()->Setup();
    // product_type was set when the store was asked. Crown and season packages wait until the card
    // pack view is closed and no money is awaited, looking every 0.1 seconds, and then finish with
    // the screen lock on.
    if (product_type != Product::CrownPackage && product_type != Product::SeasonPackage) {
        UIScreenLock::Hide();
        co_return;
    }
    while (UINewOpenCardPack::isShown() || UIAccount::instance()->awaitsMoney()) co_await Seconds{0.1};
    UIScreenLock::Show();  // until the list has closed the gap
}

}  // namespace tarnhold
