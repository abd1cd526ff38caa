/*
 * Registers the shop's screens with the gallery: the pages of the cash shop, the package windows,
 * the guild wares and the membership views. The steps either open the shop tab and pick a page, or
 * hand a window a product directly. Products come from the first fitting row of a reference table
 * or are built here as plain objects, which spares the steps a purchase. showSpareSlots goes
 * further and builds views from templates inside the shop's first page.
 */
#include "engine/scene/SceneLoader.h"
#include "gallery/Gallery.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/daily/GuildWarePopups.h"
#include "ui/shop/daily/UIShopDailyItemSlotUnlock.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"
#include "ui/shop/packs/UICashShop_PackageSlot.h"
#include "ui/shop/packs/UIRandomPackInfo.h"
#include "ui/shop/packs/UIReviewerPackage.h"
#include "ui/shop/store/UICashshop_EventShopSlot.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/shop/vip/UICashShop_Vip_Banner.h"
#include "ui/shop/vip/UIMembershipReward.h"
#include "ui/shop/vip/UIRubyMembership.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "ui/shop/vip/UIVIPPointShop.h"

namespace tarnhold::gallery {
namespace {

// Builds a guild ware at a fixed price of 15 guild tokens; only the reward varies. The object is
// not stored in the player's shop rows, so it serves the windows that are handed a product.
Shared<UserShopGuildProductSlot> guildWare(int reward_type, int ref_id, int amount) {
    const auto ware = std::make_shared<UserShopGuildProductSlot>();
    ware->payment_type = Reward::guild_token;
    ware->payment_amount = 15;
    ware->reward_type = reward_type;
    ware->reward_ref_id = ref_id;
    ware->reward_amount = amount;
    return ware;
}

void showRandomPack(Robot&) {
    // Makes six packs, each with 5 of one card. A pack is pushed first and then filled through
    // back(), which is always the one just added.
    RowList<UserShopDailyPackagePack> packs;
    for (const int card : {101, 102, 103, 201, 205, 302}) {
        packs.push_back(std::make_shared<UserShopDailyPackagePack>());
        packs.back()->card_ref_id = card;
        packs.back()->card_amount = 5;
    }
    // Inactive views count here, so the product view is found even while it is hidden. The last
    // one is taken, and it has to be set up before the info window is shown on it.
    const auto view = UIEventPackage::instance()->node()->below<UICashShop_SpecialProduct>(Inactive::count).back();
    view->Setup(packs);
    UIRandomPackInfo::instance()->Show(view);
}

// Makes a view from the named template under the package contents root, shows it and returns it,
// so the caller only has to call Setup. The template must carry a component of type T.
template <class T>
Ref<T> onFirstPage(const char* name) {
    const auto view = SceneObjectCache::Make(engine::findTemplate(name)->get<T>(),
                                             UINewCashShop::instance()->tr_package_contents_root);
    setShown(view, true);
    return view;
}

// Views that no page holds, in place of those that the first one has.
void showSpareSlots(Robot& robot) {
    robot.openTab(LobbyTab::shop);
    // The page's own children are hidden before the new views are made. The other way round, the
    // new ones would be hidden as well, since they hang under the same root.
    for (const auto& own : UINewCashShop::instance()->tr_package_contents_root->children()) own->setActive(false);
    const auto chest = shop::row<RefCardPackGacha>(3);
    onFirstPage<UICashShop_Vip_Banner>("shop_monthly_banner")->Setup(firstRow<RefPurchaseInfo>([](const auto& row) {
        return row.product_type == Product::Membership_Ruby;
    }));
    onFirstPage<UICashshop_EventShopSlot>("shop_event_slot")->Setup();
    onFirstPage<UICashShop_PackageSlot>("shop_draw_slot")->Setup(chest, 0);
    onFirstPage<UICashShop_CardPack_Item>("shop_chest_tile")->Setup(chest, true);
}

}  // namespace

void addShop(Entries& entries) {
    // The order of the names is the order of the pages: the empty name is page 1, .members 2,
    // .chests 3, .treasury 4 and .daily 5. The capture copies page and then raises it, so each
    // step keeps its own number; a name put in the middle shifts those after it.
    for (int page = 1; const std::string name : {"", ".members", ".chests", ".treasury", ".daily"})
        entries.add("UINewCashShop" + name, [page = page++](Robot& robot) {
            robot.openTab(LobbyTab::shop);
            UINewCashShop::instance()->OnBtnSubMenu(page);
        });

    entries.add("UINewCashShop.guild", [](Robot& robot) {
        // The tokens are given before the shop opens, so the page already comes up with a balance
        // of them.
        robot.give(GameConst::RewardType::guild_token, 500);
        robot.openTab(LobbyTab::shop);
        UINewCashShop::instance()->OnBtnSubMenu(UINewCashShop::page_special);
        robot.wait(1);
        // The scroll view is looked for below the current page, so this has to come after
        // OnBtnSubMenu and the wait.
        UINewCashShop::instance()->current_sub_page()->below<ScrollView>(Inactive::count).at(0)->setVerticalPosition(0);
    });
    entries.add("UINewCashShop.spare", showSpareSlots);

    entries.add("UIEventPackage", [](Robot&) {
        // The condition accepts any row, so the window gets the whole table of league packages.
        UIEventPackage::instance()->ShowLeaguePackage(rowsWhere<RefLeaguePackage>([](const auto&) { return true; }));
    });
    entries.add("UIEventPackage.beginner", [](Robot&) {
        // The remaining time counts in milliseconds: 24 * 60 * 60 * 1000 = 86,400,000. It has to
        // be set before UpdateRenewTime, which would otherwise work without it, and both come
        // before the window is shown.
        const auto package = std::make_shared<UserShopBeginnerPackage>();
        package->package_end_remain_tick = 86'400'000;  // a day
        package->UpdateRenewTime();
        UIEventPackage::instance()->ShowBeginnerPackage(package);
    });
    entries.add("UIEventPackage.membership", [](Robot&) { UIEventPackage::instance()->ShowMembershipConfirmBuy(); });
    entries.add("UIEventPackage.first", [](Robot&) {
        UIEventPackage::instance()->ShowPaymentReward(
            firstRow<RefEventIAPFirstSchedule>([](const auto&) { return true; }));
    });
    entries.add("UIStepupPackage", [](Robot&) {
        UIStepupPackage::instance()->ShowStepupPackage(
            firstRow<RefEventSequalPackageProduct>([](const auto&) { return true; }));
    });
    entries.add("UIPackageList", [](Robot&) { UIPackageList::instance()->Show(UIPackageList::Season_Package); });
    entries.add<UIReviewerPackage>();
    entries.add("UIRandomPackInfo", showRandomPack);

    entries.add("UIShopDailyItemSlotUnlock", [](Robot& robot) {
        robot.openTab(LobbyTab::shop);
        UINewCashShop::instance()->OnBtnSubMenu(UINewCashShop::page_special);
        // Takes slot 5 from the player's own shop rows, so that row has to exist, unlike the guild
        // wares below, which are built on the spot.
        UIShopDailyItemSlotUnlock::instance()->Show(shop::rows().user_shop_daily_product_slot.get(5));
    });
    entries.add("UICashShop_DailyItemBuy_Guild", [](Robot&) {
        // Offers 4 of card 205 for the 15 tokens set in guildWare. The empty callback means that
        // nothing follows a purchase.
        UICashShop_DailyItemBuy_Guild::instance()->Show(guildWare(Reward::card, 205, 4), [] {});
    });
    entries.add("UICashShop_DailyEmoBuy_Guild", [](Robot&) {
        UICashShop_DailyEmoBuy_Guild::instance()->Show(guildWare(Reward::honor_player_icon, 5, 1), [] {});
    });

    entries.add("UIVIPInfo", [](Robot& robot) {
        // The points are given first, so the window opens with them already counted.
        robot.give(Reward::vip_point, 400);
        UIVIPInfo::instance()->Show();
    });
    entries.add<UIVIPPointShop>();
    entries.add("UIMembershipReward", [](Robot&) {
        // Builds a membership with days 1 and 2 in days_get, so the window has something to tell
        // apart from the days that follow.
        const auto member = std::make_shared<UserShopMemberShip>();
        member->membership_id = 2601;
        member->days_get = {1, 2};
        UIMembershipReward::instance()->Show(member);
    });
    entries.add<UIRubyMembership>();
}

}  // namespace tarnhold::gallery
