#pragma once

#include "platform/Platform.h"
#include "platform/StandInPanel.h"
#include "robot/WatchRewards.h"
#include "support/Journey.h"
#include "ui/lobby/menu/UISC_Packages.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "ui/shop/ShopKit.h"
#include "ui/shop/packages/UICashShop_SpecialPackageSlot.h"
#include "ui/shop/packages/UIEventPackage.h"
#include "ui/shop/store/UINewCashShop.h"
#include "ui/shop/store/UINewCashShop_PacakgeBox.h"

namespace tarnhold {

// In the shop, before the stand-in store.
struct Shop : support::Journey {
    using Mishap = robot::WatchedNetwork::Mishap;

    static std::int64_t gold() { return userData().game_data()->gold; }
    static std::int64_t rubies() { return userData().game_data()->Cash(); }

    // Pages count from 1 and tab_menus from 0, so page 1 taps entry 0. A page of 0 would wrap to a
    // huge index, which at() rejects.
    void openPage(int page) {
        openTab(LobbyTab::shop);
        tap(waitFor<UINewCashShop>()->tab_menus.at(static_cast<std::size_t>(page - 1)).img_sub_btn);
    }

    // The first fit wins. Where nothing fits it fails with a RobotError, which tests also use to
    // prove that a box has gone.
    template <class T, class Fits>
    Ref<T> find(Fits fits) {
        for (const Ref<T>& each : all<T>(UINewCashShop::instance()))
            if (fits(*each)) return each;
        fail("the shop has no such " + std::string(engine::className<T>()));
    }
    Ref<Node> buyButton(int shop_id) {
        return find<UICashShop_Item>([&](auto& slot) { return slot.shop_data->id == shop_id; })
            ->node()
            ->find("btn_buy");
    }
    // Boxes without shop data are passed over, since the type can't be read from them.
    Ref<UINewCashShop_PacakgeBox> box(int type) {
        return find<UINewCashShop_PacakgeBox>(
            [&](auto& each) { return each.shop_data() && each.shop_data()->type == type; });
    }

    // One of those on the battle tab, for a gift that waits behind it.
    static bool marksAnOffer() {
        const auto& offers = UIMainBattle3::instance()->shortcut_packages->arr_pakcage_items;
        return std::ranges::any_of(offers, [](const auto& offer) { return offer->rt_noti->activeInScene(); });
    }

    // The second tap comes while the request is under way.
    void tapTwice(Ref<Node> node) {
        // Set before the first touch, so that it meets whatever request that touch sends.
        network().next(Mishap::stalls);
        touch(node);
        touch(node);
        network().release();
        settle();
    }

    void waitForStore() {
        waitFor("the store", [] { return static_cast<bool>(StandInPanel::shown()); });
    }
    // Ends with the store's panel open and unanswered; the caller pays with btn_yes or leaves.
    void askStoreFor(int shop_id) {
        tap(buyButton(shop_id));
        touch(UIPopupRoot::newest()->buttons[2]->node());
        waitForStore();
    }
    void watchRewards() { robot::watchRewards(*this); }
    // Stops before the rewards, because a package may put other screens in front of them.
    void payForOfferedPackage() {
        touch(waitFor<UIEventPackage>()->slot()->btn_package_buy->node());
        waitForStore();
        tap(StandInPanel::shown()->btn_yes);
        confirm();
    }
    void buyOfferedPackage() {
        payForOfferedPackage();
        watchRewards();
        EXPECT_FALSE(UIEventPackage::isShown());
    }
};

}  // namespace tarnhold
