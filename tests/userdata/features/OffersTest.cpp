/*
 * Syncs rows for shops, events and ads, moves the clock and checks what the managers report as
 * remaining, open or changed. Time in these rows is relative to their arrival, so each test sends
 * its rows first and then lets time pass. The burning events are different: their panels carry
 * absolute times and reach the hub as runtime design data, and their handlers are called when the
 * state is updated.
 */
#include "../Asking.h"
#include "refdata/shop/RefShop.h"
#include "userdata/events/BurningEventDataManager_Client.h"
#include "userdata/events/EventManager.h"
#include "userdata/shop/AdManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/shop/UserSafeBox.h"

namespace tarnhold {
namespace {

struct Offers : Asking {
    PremiumShopManager& shop = *hub.premidum_shop_manager();
};

TEST_F(Offers, CountdownsRunFromTheArrivalOfTheirOwnRow) {
    // The key is written under both names, so one helper serves tables keyed by slot_id and the ad
    // table, which is keyed by ad_reward_type. The value is one hour in milliseconds.
    const auto hourIn = [&](const char* path, const char* column, int key = 900) {
        sync(path, table({server::rowOf({{"slot_id", key}, {"ad_reward_type", key}, {column, 3'600'000}})}));
    };
    hourIn("/user/shop/schedule/package", "package_sale_remain_time_tick");
    hourIn("/user/shop/crownpackage", "package_end_remain_tick");
    hourIn("/user/purchase/beginner_package", "package_end_remain_tick");
    hourIn("/user/shop/seasonal/package", "package_sales_remain_time_tick");
    hourIn("/user/shop/membership", "next_event_time_remain_tick");
    hourIn("/user/league/package", "remain_end_tick");
    hourIn("/user/event/ruby", "event_remain_time_tick_end");
    hourIn("/user/event/coin", "event_shop_remain_time_tick_end");
    hourIn("/user/ad", "ad_reward_type_tick");
    hourIn("/user/safebox", "remain_next_event_tick");
    // The shop's discount is a table nested inside a column, so it needs a row of its own form.
    sync("/user/shop",
         R"({"c":["list_common_discount_info"],"r":[[{"c":["discount_end_remain_tick"],"r":[[3600000]]}]]})");
    pass(20 * Clock::minute);
    // A second package arrives 20 minutes later in the same table. It must not restart the
    // countdown of the first, which would then show 60 minutes left instead of 40.
    hourIn("/user/shop/schedule/package", "package_sale_remain_time_tick", 901);

    // Each countdown started at 60 minutes and 20 have passed. The half minute of tolerance covers
    // the running time of the test.
    for (int at = 0;
         const TimeSpan left :
         {shop.user_shop_schedule_package.at(900)->remain_package_sale_time(), shop.user_crown_package->sell_end_time(),
          shop.user_shop_beginner_package->sell_end_time(),
          shop.dic_user_shop_seasonal_package.at(900)->refresh_remain_time(),
          shop.dic_user_shop_member_ship.at(900)->refresh_remain_time(),
          shop.user_league_package.at(900)->remain_end_time(), hub.event_manager()->event_ruby_map.at(900)->Remain(),
          hub.event_coin_data_manager()->event_coin_map.at(900)->remain_end_time(), hub.GetAd(900)->remain_time(),
          hub.user_safe_box()->remain_reward_time(),
          shop.premium_shop->list_common_discount_info.at(0)->discount_end_remain_time()})
        EXPECT_NEAR(left.totalMinutes(), 40, 0.5) << at++;
}

TEST_F(Offers, ReceiptsAndSeasonProductsKeepTheirIndexes) {
    sync("/user/purchase/recv", R"({"c":["slot_id","callback","recv"],"r":[[91,true,false]]})");
    sync("/user/purchase/recv", R"({"c":["slot_id","callback","recv"],"r":[[92,true,true]]})");
    // Of the two receipts 92 alone is new. The other has recv false, which agrees with an item
    // still being reported as not received.
    ASSERT_EQ(shop.NewPurchaseRecv().size(), 1);
    EXPECT_EQ(shop.NewPurchaseRecv()[0]->slot_id, 92);
    EXPECT_TRUE(shop.HaveNotReceviedItem());

    sync("/user/shop/season/package/product", R"({"c":["group_id","product_id","purchase_count"],"r":[[77,5,2]]})");
    // The row is held across the season change to see whether a later sync still reaches it.
    const auto product = shop.product_by_group_map.at(77).at(5);
    shop.SeasonChange();
    EXPECT_TRUE(shop.ShopSeasonPackageProduct().empty());
    // The same group and product come again after the list was emptied. The held row has to show
    // the new count of 0 in place of 2, so the index must lead to the same object.
    sync("/user/shop/season/package/product", R"({"c":["group_id","product_id","purchase_count"],"r":[[77,5,0]]})");
    EXPECT_EQ(product->purchase_count, 0);
}

TEST_F(Offers, AnEventIsValidWhileItsShopIsOpen) {
    // Events from the login could be valid themselves and would hide the result.
    hub.event_manager()->Reset();
    // Event 1 closed before it arrived. Event 2 opens after 60 seconds and closes after 180.
    sync("/user/event/token", R"({"c":["slot_id","event_shop_remain_time_tick_beg","event_shop_remain_time_tick_end"],
                                  "r":[[1,-9000,-1],[2,60000,180000]]})");
    // The checks fall at 0, 100 and 200 seconds: before the opening, within it and after the
    // close.
    for (const bool is_open : {false, true, false}) {
        EXPECT_EQ(hub.event_manager()->GetValidUserEventToken() != nullptr, is_open);
        pass(100 * Clock::second);
    }
}

TEST_F(Offers, BurningEventsAndTheirBannersComeAndGo) {
    // The start is captured once, so the panels' times share one origin however long building them
    // takes.
    const auto minute = [start = DateTime::utcNow()](int count) {
        return (start + TimeSpan::fromSeconds(60 * count)).ToString("yyyy-MM-dd HH:mm:ss.f");
    };
    JsonArray panels;
    // Panel 1 is already shown but starts at minute 20, panel 2 is shown and starts at 10, and
    // panel 3 is over. A banner disappears when its event ends.
    for (const auto& [id, shown, begin, end] : {std::tuple{1, -5, 20, 40}, {2, 10, 10, 30}, {3, -9, -9, -1}})
        panels.add(server::rowOf({{"id", id},
                                  {"time_show_beg", minute(shown)},
                                  {"time_show_end", minute(end)},
                                  {"time_event_beg", minute(begin)},
                                  {"time_event_end", minute(end)}}));
    RuntimeDatas::HandleRuntimePacks(
        {{makeShared<RuntimeDataSnapshot>(4, 99, "RefEventPanelBurning", panels.encode())}});

    auto& burning = *BurningEventDataManager_Client::instance();
    std::string heard;
    const auto hear = [&](const char* what) {
        // Each handler appends its mark and the panel's id to one string, so the order of calls is
        // checked along with their number.
        return [&heard, what](const Row<RefEventPanelBurning>& panel) { heard += what + std::to_string(panel->id); };
    };
    burning.RegistEventStateHandler(nullptr, hear(" +"), hear(" -"));
    burning.RegistBannerStateChangeHandler(hear(" show"), hear(" hide"));
    // Panel 1 is visible from the beginning, which is why no show1 is expected later.
    EXPECT_EQ(burning.GetBannerActives().size(), 1);
    // The updates happen at minutes 5, 25, 35 and 45. At 25 both events have begun, and 2 is
    // reported before 1 because it began earlier. Event 2 ends at 30 and event 1 at 40.
    for (const auto& [minutes, expected] :
         {std::pair{5, ""}, {20, " +2 +1 show2"}, {10, " -2 hide2"}, {10, " -1 hide1"}}) {
        const int revision = burning.revision();
        heard.clear();
        pass(minutes * Clock::minute);
        burning.UpdateDateTimeState();
        EXPECT_EQ(heard, expected);
        // The revision rises by one for an update that changed something, however many changes it
        // held, and stays put otherwise.
        EXPECT_EQ(burning.revision(), revision + !heard.empty());
    }
}

}  // namespace
}  // namespace tarnhold
