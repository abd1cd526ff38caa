/*
 * Registers the shop's screens, popups and list items, with one registerType call for each folder
 * of the shop. The headers included here bring in the types, and some bring in several, so the
 * lists name more types than there are shop headers. A new type has to be named in one of the
 * calls as well as included.
 */
#include "match/client/RegisterTypes.h"

#include "ui/Game.h"
#include "ui/shop/daily/GuildWarePopups.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/daily/UICashShop_DailyItem.h"
#include "ui/shop/daily/UICashShop_GuildItem.h"
#include "ui/shop/daily/UIShopDailyItemSlotUnlock.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UICashshop_MultiPackageSlot.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/packages/UISaleItem.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/packages/UIStepupPackage_Item.h"
#include "ui/shop/packs/UICashShop_CardPack_Banner.h"
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"
#include "ui/shop/packs/UICashShop_PackageSlot.h"
#include "ui/shop/packs/UIRandomPackInfo.h"
#include "ui/shop/packs/UIReviewerPackage.h"
#include "ui/shop/store/UICashShop_Economies.h"
#include "ui/shop/store/UICashShop_Hero_Item.h"
#include "ui/shop/store/UICashShop_Item.h"
#include "ui/shop/store/UICashShop_Reward.h"
#include "ui/shop/store/UICashshop_EventShopSlot.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/shop/store/UINewCashShop_MembershipBox.h"
#include "ui/shop/store/UINewCashShop_PacakgeBox.h"
#include "ui/shop/store/UINewCashShop_SeasonalItemGroup.h"
#include "ui/shop/store/UINewCashShop_TopBanner.h"
#include "ui/shop/vip/UICashShop_Vip_Banner.h"
#include "ui/shop/vip/UIMembershipReward.h"
#include "ui/shop/vip/UIRubyMembership.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "ui/shop/vip/UIVIPPointShop.h"

namespace tarnhold {

void ui::registerShopTypes() {
    // From store/. UINewCashShop_LegendStarterPacakgeBox and UINewCashShop_SeasonGiftBox have no
    // header of their own name among the includes.
    registerType<UINewCashShop, UICashShop_Item, UINewCashShop_TopBanner, UINewCashShop_MembershipBox,
                 UINewCashShop_PacakgeBox, UINewCashShop_LegendStarterPacakgeBox, UINewCashShop_SeasonGiftBox,
                 UINewCashShop_SeasonalItemGroup, UICashShop_Reward, UICashShop_Hero_Item, UICashShop_Economies,
                 UICashshop_EventShopSlot>();
    // From packages/, one type for each header.
    registerType<UIEventPackage, UIStepupPackage, UIStepupPackage_Item, UIPackageList, UICashShop_SpecialPackageSlot,
                 UICashShop_SpecialProduct, UICashshop_MultiPackageSlot, UISaleItem>();
    // From daily/, where five headers give eight types; the two Buy_Guild types and
    // UICashShop_DailyPackageSubItem have no header of their own name.
    registerType<UICashShop_DailyCorner, UICashShop_DailyItem, UICashShop_DailyPackageSubItem, UICashShop_GuildItem,
                 UIShopDailyItemSlotUnlock, GuildWarePopup, UICashShop_DailyItemBuy_Guild,
                 UICashShop_DailyEmoBuy_Guild>();
    // From packs/. UICashShop_CardPack_Item is not the CardPack_Item that Forward.h declares.
    registerType<UICashShop_CardPack_Banner, UICashShop_NewCardPackItem, UICashShop_CardPack_Item,
                 UICashShop_PackageSlot, UIRandomPackInfo, UIReviewerPackage>();
    // From vip/. Mind the spelling, which is VIP in some types and Vip in others.
    registerType<UIVIPInfo, UIVIPBenefits, UIVipBenefitItem, UIVIPPointShop, UIVIPPointShop_Item, UICashShop_Vip_Banner,
                 UIMembershipReward, UIRubyMembership>();
}

}  // namespace tarnhold
