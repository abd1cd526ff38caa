/*
 * Shows the raw state of the running membership and walks through a purchase of it. OnBtnBuy
 * passes the limit, the session check and the pre-purchase check in turn, and the store opens
 * after the last.
 */
#include "ui/shop/vip/UIRubyMembership.h"

#include "core/services/LocalPref.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/store/UICashShop_Item.h"
#include "ui/shop/vip/UIMembershipReward.h"

namespace tarnhold {

void UIRubyMembership::Show() {
    UIWindow::Show();
    const auto membership = UIMembershipReward::runningMembership();
    // Without a running membership the window still opens, with its texts left untouched.
    if (!membership) return;
    text_desc_1->text = formatText("MemberShip ID: {0}", membership->membership_id);
    text_desc_2->text = formatText("Current Days : {0}", membership->days);
    text_desc_3->text = "Remain Next Refresh: " + StringManager::MakeTimeSpanString(membership->refresh_remain_time());
}

bool UIRubyMembership::CheckBuyLimit(bool show_msg) const {
    return shop::isOutOfReach(_ref_purchase, show_msg);
}

Ref<UICashShop_Item> UIRubyMembership::membership_ruby() const {
    return node()->getOrAdd<UICashShop_Item>();
}

void UIRubyMembership::OnBtnBuy() {
    // The limit is tested first, so a player who is out of reach gets that message and
    // sellsForMoney is not asked.
    if (CheckBuyLimit(true) || !shop::sellsForMoney("ALARM_BATTLE_SKILL_HERO_IS_DEAD")) return;
    shop::afterSessionCheck(this, [this] {
        const auto item = RefShop::GetRefShopFromType(Product::Membership_Ruby);
        membership_ruby()->Setup(item, Product::Membership_Ruby);
        const auto product = shop::storeProduct(Product::Membership_Ruby, item ? item->id : 0);
        shop::checkPrePurchase(this, product, [product] {
            // The product's id is stored before the store opens, so it is already on the device
            // when the purchase comes back.
            LocalPref::setInt(hash31("purchase_item"), product->id);
            shop::openStore(product->purchase_key, {});
        });
    });
}

}  // namespace tarnhold
