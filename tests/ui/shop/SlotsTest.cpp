// Views that no road of the game opens yet, each put on the shop's first page by hand.
#include "ShopJourney.h"
#include "engine/scene/SceneLoader.h"
#include "refdata/lobby/RefLeague.h"
#include "server/game/GameServer.h"
#include "ui/shop/packages/SeasonPackage.h"
#include "ui/shop/packages/UICashShop_SpecialProduct.h"
#include "ui/shop/packages/UICashshop_MultiPackageSlot.h"
#include "ui/shop/packages/UIPackageList.h"
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"
#include "ui/shop/packs/UICashShop_PackageSlot.h"
#include "ui/shop/store/UICashshop_EventShopSlot.h"
#include "ui/shop/vip/UICashShop_Vip_Banner.h"
#include "ui/shop/vip/UIMembershipReward.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

// Opens the package page in the constructor, so the base must be ready for a journey by then. The
// views made below hang under that page's root.
struct ShopSlots : Shop {
    ShopSlots() {
        enterLobby();
        openPage(UINewCashShop::page_package);
    }
    // Puts the view under the contents of the package page and switches it on by hand, since
    // nothing in the game does so for it.
    template <class T>
    Ref<T> make(Ref<T> source) {
        const auto made = SceneObjectCache::Make(source, UINewCashShop::instance()->tr_package_contents_root);
        setShown(made, true);
        return made;
    }
    // Finds the template by name, takes its component of type T and leaves the rest to the other
    // overload.
    template <class T>
    Ref<T> make(const std::string& name) {
        return make(engine::findTemplate(name)->get<T>());
    }
    // The texts, of which none may be cut off.
    std::vector<std::string> textsOf(Ref<Component> view) {
        // Sizes and texts have to be final before they are measured. Callers that ignore the
        // returned list still get the check for overflow; empty labels are neither checked nor
        // returned.
        settle();
        std::vector<std::string> words;
        for (const auto& label : all<Text>(view)) {
            if (label->text.empty()) continue;
            EXPECT_FALSE(label->overflows()) << label->text;
            words.push_back(label->text);
        }
        return words;
    }
};

TEST_F(ShopSlots, PreviewsShowTheContentsOfTheirPackage) {
    const auto slot = make(UIPackageList::instance()->package_source);
    // The same slot serves three setups in a row, so products left over from the one before would
    // show up as a wrong count. The expected numbers come from the tables and follow changes of
    // their rows.
    const auto expectContents = [&](std::string name, std::size_t contents) {
        EXPECT_EQ(slot->txt_name->text, name);
        EXPECT_EQ(all<UICashShop_SpecialProduct>(slot).size(), contents);
        textsOf(slot);
    };
    // Any row will do, but there must be one: at(0) throws on an empty table.
    const auto league = rowsWhere<RefLeaguePackage>([](const auto&) { return true; }).at(0);
    const int id = league->league_ref_id;
    slot->SetupDummy(id);
    expectContents(StringManager::GetPacakgeName(id),
                   rowsWhere<RefLeaguePackageProduct>([&](auto& row) { return row.league_ref_id == id; }).size());

    const auto scheduled = firstRow<RefScheduledPackage>([](const auto&) { return true; });
    slot->SetupDummy_ScheduledPack(scheduled);
    // The name goes by the product's reference, while the contents are gathered from the whole
    // row.
    expectContents(StringManager::GetScheduledPackageName(scheduled->product_ref_id),
                   shop::contentsOf(*scheduled).size());

    const auto beginner = RefShop::GetRefShopFromType(Const::ShopItemType_BeginnerPackage);
    slot->SetupDummy_Beginner(beginner->id);
    expectContents(StringManager::GetPacakgeName(beginner->id), beginner->sub_item_list().size());
}

TEST_F(ShopSlots, AGroupOfPackagesTellsHowManyAreLeft) {
    const auto slot = make(UIPackageList::instance()->multy_package_source);
    const auto package = makeShared<SeasonPackage>();
    package->SetupDummy(rowsWhere<RefShop>([](const auto& row) {
                            // A parent of 0 marks a row that belongs to no other, so the group is
                            // set up from its head and not from one of its parts.
                            return row.parent_id == 0 && row.type == Const::ShopItemType_SeasonPackage;
                        })
                            .at(0)
                            ->id);
    slot->Setup(package, false);
    EXPECT_EQ(all<UICashShop_SpecialProduct>(slot).size(), 1U);
    // One purchase is allowed and none has been made, so one is left.
    EXPECT_EQ(slot->txt_sell_end_time->text, uiText("SHOP_SPECIALMONTH_LIMIT1", 1));
    textsOf(slot);

    package->package_group->purchase_count = 1;
    // With one of one bought nothing is left, and setting up the slot again has to hide it.
    slot->Setup(package, false);
    EXPECT_FALSE(slot->node()->active());
}

TEST_F(ShopSlots, ADrawCostsWhatTheShopAsksForTheSameChest) {
    const auto gacha = shop::row<RefCardPackGacha>(3);
    const auto slot = make<UICashShop_PackageSlot>("shop_draw_slot");
    const auto tile = make<UICashShop_CardPack_Item>("shop_chest_tile");
    slot->Setup(gacha, 0);
    tile->Setup(gacha, false);
    for (const Ref<Component>& view : {Ref<Component>(slot), Ref<Component>(tile)}) textsOf(view);
    // The slot's number is the measure for its own label, for the tile and, further down, for the
    // chest on the shop's page.
    const int price = slot->card_pack_price();
    EXPECT_EQ(slot->txt_price->text, grouped(price));
    EXPECT_EQ(tile->card_pack_price(), price);

    slot->Setup(shop::row<RefCardPackGacha>(1), 0);  // free by the clock
    // Either the button or the waiting time is shown, never both and never neither. Which one
    // depends on the clock, so the check asks only that they differ.
    EXPECT_NE(slot->btn_get->node()->active(), slot->txt_next_get_time->node()->active());

    // The shop's own chest is sought on its page, which has to be opened first.
    openPage(UINewCashShop::page_card_pack);
    EXPECT_EQ(find<UICashShop_NewCardPackItem>([](auto& each) {
                  return each.refCardPackGacha()->id == 3;
              })->card_pack_price(),
              price);
}

TEST_F(ShopSlots, TheMonthlyBannerOffersItsPackageAndTheEventSlotAppearsWithAnEvent) {
    const auto banner = make<UICashShop_Vip_Banner>("shop_monthly_banner");
    const auto product =
        shop::storeProduct(Product::Membership_Ruby, RefShop::GetRefShopFromType(Product::Membership_Ruby)->id);
    banner->Setup(product);
    ASSERT_TRUE(banner->node()->active());
    EXPECT_FALSE(banner->attendance_activated());
    // The banner takes its price from the store's product, so both texts must agree.
    EXPECT_EQ(banner->txt_buy_price->text, shop::storePrice(product));
    textsOf(banner);
    banner->BuyProductMonthly();
    // Gives the effect of the purchase time to end; it must not stay on the banner.
    wait(3);
    EXPECT_FALSE(banner->tr_effect_monthly_buy1->active());

    const auto slot = make<UICashshop_EventShopSlot>("shop_event_slot");
    slot->Setup();
    // Holds with and without a running event: the slot is visible exactly when the player has a
    // valid event coin.
    EXPECT_EQ(slot->node()->active(), userData().event_coin_data_manager()->GetValidUserEventCoin() != nullptr);
    if (slot->node()->active()) textsOf(slot);
}

TEST_F(ShopSlots, AMemberIsToldOfAllRubiesAlsoWhenADayOfTheNextPeriodWasPaid) {
    const auto membership = makeShared<UserShopMemberShip>();
    membership->membership_id = 2601;
    // Eight days in all: the seven ordinary ones bring 7 × 20 = 140, and the seventh day of the
    // period adds 50, which makes 190. Day 6 stands there twice, once for each period, and has to
    // count twice.
    membership->days_get = {6, 7, 1, 2, 3, 4, 5, 6};
    const auto popup = UIMembershipReward::instance();
    popup->Show(membership);
    EXPECT_EQ(popup->text_day_ruby->text, "190");  // 20 a day, and 50 on the seventh
    popup->OnBtnClose();
}

TEST_F(ShopSlots, TheLoginOffersTheLatestPackageOfTheLeagues) {
    const auto popup = UIEventPackage::instance();
    popup->Check_N_Show(true, true);
    EXPECT_FALSE(popup->node()->active());
    const auto rows = rowsIn(shop::rows().user_league_package);
    // Without a package of the leagues there must be no slot at all, which is why the key is
    // compared only where there is one.
    EXPECT_EQ(popup->slot() != nullptr, !rows.empty());
    if (popup->slot()) EXPECT_EQ(popup->slot()->package_key(), rows.back()->league_ref_id);
    popup->OnBtnClose();
}

TEST_F(ShopSlots, APurchaseThatEndsElsewhereIsMergedShownAndForgotten) {
    openPage(UINewCashShop::page_economies);
    const auto screen = UINewCashShop::instance();
    const auto slot = find<UICashShop_Item>([](auto& each) { return each.shop_data && each.shop_data->id == 2; });
    // The key ties the steps below together: the server's slot, the sequence number and the
    // release all go by it.
    const std::string key = shop::storeProduct(Product::Normal, 2)->purchase_key;
    int server_slot = 0;
    HttpClient::Shop_Purchase_Recv_AcquireSlot(key, [](const MsgPackMessage&) {});
    settle();
    // Reads the sequence number from the server's own row and, on the way, notes the row's id as
    // server_slot. It has to run once before that id is passed on below. With several rows the
    // last one counts.
    const auto clientSeq = [&] {
        int seq = 0;
        arrange([&](server::Dealing& dealing) {
            for (const auto& [id, row] : dealing.player.rows.table("/user/purchase/recv")) {
                server_slot = static_cast<int>(id);
                seq = row.integer("client_seq");
            }
        });
        return seq;
    };
    // The slot is acquired, but the game hasn't begun to receive yet. The number goes from 0 to 1
    // at the start and to -1 at the release.
    EXPECT_EQ(clientSeq(), 0);
    screen->StartClientPurchaseRecvSeq(key, server_slot);
    settle();
    EXPECT_EQ(clientSeq(), 1);
    EXPECT_EQ(screen->GetPurchaseServerSlotID(key), server_slot);

    slot->obtain_count = 3;
    // Hands the end of a purchase to the screen directly, with empty data, as if it had been
    // completed somewhere else.
    screen->PostProcess_(makeShared<SyncData>(), nullptr, slot);
    EXPECT_TRUE(sees("SHOP_CASHSHOP_COMPLETE_BUY_CASH"));
    confirm();
    watchRewards();

    // Comes after the rewards have been shown. From here on neither the server nor the screen may
    // treat the purchase as under way.
    screen->ReleaseClientPurchaseTransaction(key, false);
    settle();
    EXPECT_EQ(clientSeq(), -1);
    EXPECT_FALSE(screen->IsPurchaseRecvProcessing(key));
}

}  // namespace
}  // namespace tarnhold
