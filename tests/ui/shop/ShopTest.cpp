#include "ShopJourney.h"
#include "core/constants/NetConst.h"
#include "server/LocalServers.h"
#include "server/game/GameServer.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/pack_info/UIShopCardPackInfo.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/lobby/main/LobbyTab.h"
#include "ui/lobby/menu/UIMenu_Button_Shop.h"
#include "ui/shop/daily/UICashShop_DailyCorner.h"
#include "ui/shop/daily/UICashShop_DailyItem.h"
#include "ui/shop/daily/UIShopDailyItemSlotUnlock.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/packages/UIStepupPackage_Item.h"
#include "ui/shop/packs/UICashShop_NewCardPackItem.h"
#include "ui/shop/store/PartialBuyItemManager_Client.h"
#include "ui/shop/store/PartialBuyItem_Calc.h"
#include "ui/shop/store/UINewCashShop_MembershipBox.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {
namespace {

TEST_F(Shop, GoldCostsTheRubiesShownHoweverOftenOneTapsAndARefusalCostsNothing) {
    enterLobby();
    openPage(UINewCashShop::page_economies);
    const std::int64_t had_gold = gold(), had_rubies = rubies();
    tap(buyButton(11));
    // Armed after the tap that opens the question, so that it meets the purchase which the
    // confirmation sends.
    refuseNext(NetConst::ErrorCode::INVALID_PARAM);
    confirm();
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", NetConst::ErrorCode::INVALID_PARAM)));
    EXPECT_EQ(rubies(), had_rubies);

    EXPECT_EQ(buyButton(11)->find("price/amount")->get<Text>()->text, "60");
    tapTwice(buyButton(11));
    // The first confirmation answers the question and the second closes the message of success. A
    // box still open after that would come from the second touch.
    confirm();
    EXPECT_TRUE(sees("SHOP_CASHSHOP_COMPLETE_BUY_GOLD"));
    confirm();
    EXPECT_FALSE(UIPopupRoot::newest());
    watchRewards();
    // 1000 gold for 60 rubies, a single time: a purchase done twice would show 2000 and 120.
    EXPECT_EQ(gold(), had_gold + 1000);
    EXPECT_EQ(rubies(), had_rubies - 60);
}

TEST_F(Shop, RubiesBringTheirBonusOnceAndOpenTheVipPoints) {
    enterLobby();
    openPage(UINewCashShop::page_economies);
    const std::int64_t had = rubies();
    askStoreFor(2);
    // Leaving the store must cost nothing and must not use up the bonus, which the first round
    // below still expects.
    back();
    EXPECT_EQ(rubies(), had);

    // The first purchase brings 420 rubies and a bonus of 42, so 462; the second brings the plain
    // 420. The slot has to show the right sum before each payment.
    for (const int shown : {462, 420}) {
        const std::int64_t before = rubies();
        EXPECT_EQ(buyButton(2)->parent()->get<UICashShop_Item>()->getRubyTotalAmount(), shown);
        askStoreFor(2);
        tap(StandInPanel::shown()->btn_yes);
        confirm();
        watchRewards();
        EXPECT_EQ(rubies(), before + shown);
        // A purchase left pending would be delivered again at a later start.
        EXPECT_TRUE(platform().billing->pending().empty());
    }

    openPage(UINewCashShop::page_membership);
    tapText("SHOP_VIP_TITLE");
    // Noted before the tap, as the points are only required to grow, not to reach a given number.
    const int points = userData().vip_manager()->vip()->vip_point;
    tap(waitFor<UIVIPInfo>()->btn_daily_point_reward);
    EXPECT_GT(userData().vip_manager()->vip()->vip_point, points);
    EXPECT_FALSE(UIVIPInfo::instance()->btn_daily_point_reward->enabled());
}

TEST_F(Shop, APurchaseWhoseAnswerIsLostArrivesOnce) {
    expectError("");
    enterLobby();
    // Either the request hangs or its answer gets lost. The game can't tell these apart, so the
    // next start has to settle both without delivering twice.
    for (const Mishap mishap : {Mishap::stalls, Mishap::answer_lost}) {
        openPage(UINewCashShop::page_economies);
        // Worked out anew in each round, because the slot's total may include a bonus that the
        // round before has used up.
        const std::int64_t expected = rubies() + buyButton(1)->parent()->get<UICashShop_Item>()->getRubyTotalAmount();
        askStoreFor(1);
        network().next(mishap);
        // A touch and a single frame, then the end of the game: the payment is made, but its
        // delivery has not been confirmed to the game.
        touch(StandInPanel::shown()->btn_yes->node());
        frame();
        quit();
        enterLobby();
        // An exact sum catches both a purchase that is lost and one that is delivered twice.
        EXPECT_EQ(rubies(), expected);
        EXPECT_TRUE(platform().billing->pending().empty());
    }
}

TEST_F(Shop, APurchaseThatTheServerRefusesIsPromisedAndArrives) {
    enterLobby();
    openPage(UINewCashShop::page_economies);
    const std::int64_t expected = rubies() + buyButton(1)->parent()->get<UICashShop_Item>()->getRubyTotalAmount();
    askStoreFor(1);
    // The store has its money by the time the server refuses, so the player is promised the goods
    // instead of being shown a plain failure.
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    tap(StandInPanel::shown()->btn_yes);
    EXPECT_TRUE(sees("SHOP_PURCHASE_DELAYED"));
    confirm();
    // Nothing is bought again; the restart alone has to bring the rubies.
    quit();
    enterLobby();
    EXPECT_EQ(rubies(), expected);
    EXPECT_TRUE(marksAnOffer());  // the gift for a first purchase
}

TEST_F(Shop, WhoBuysAgainWhatHasArrivedUnheardIsToldSoAndPaysNothing) {
    enterLobby();
    openPage(UINewCashShop::page_economies);
    askStoreFor(1);
    refuseNext(NetConst::ErrorCode::INVALID_CONDITION);
    tap(StandInPanel::shown()->btn_yes);
    confirm();
    // The refused purchase is still pending here, and at(0) throws if it isn't. Its receipt has to
    // be read before the second attempt clears the list.
    const std::string receipt = platform().billing->pending().at(0).receipt;
    // Marks the receipt as used on the server while the game still holds it as pending, as if the
    // delivery had happened and nobody had told the game.
    servers().run([&] { servers().game().used_receipts.insert(receipt); });
    tap(buyButton(1));
    confirm();
    // The old purchase is settled before a new one starts, so no panel opens and no second payment
    // can be made.
    EXPECT_FALSE(StandInPanel::shown());
    EXPECT_TRUE(sees("SHOP_PURCHASE_ARRIVED"));
    EXPECT_TRUE(platform().billing->pending().empty());
}

TEST_F(Shop, StepsAreBoughtInTurnAndThenTheBonusIsTaken) {
    enterLobby();
    openPage(UINewCashShop::page_package);
    const std::int64_t had = rubies();
    for (const int step : {2701, 2702, 2703}) {
        // The box is sought anew in each round: after a purchase the same type has to show the
        // next step, 2701, then 2702, then 2703. A wrong step stops the test before it pays for
        // it.
        ASSERT_EQ(box(Product::StepupPackage)->shop_data()->id, step);
        tap(box(Product::StepupPackage)->btn_buy);
        payForOfferedPackage();
        // The last step also opens a pack of cards. Each poll touches that screen until the title
        // of the runes shows, and only then can the rewards be watched.
        if (step == 2703)
            waitFor("the box of runes", [this] {
                if (UINewOpenCardPack::isShown()) touch(UINewOpenCardPack::instance()->node());
                return sees("RUNE_TITLE");
            });
        watchRewards();
    }
    // 2020 rubies from the three steps. The bonus isn't in it, since it has to be taken by hand.
    EXPECT_EQ(rubies(), had + 120 + 600 + 1300);
    EXPECT_FALSE(box(Product::StepupPackage)->btn_buy->enabled());
    // Kept as a reference, because the mark must be on while the bonus waits and off once it is
    // taken.
    const Ref<Node> mark_of_page = UINewCashShop::instance()->tr_icon_notice;
    EXPECT_TRUE(mark_of_page->active());

    tap(box(Product::StepupPackage)->node()->find("steps"));
    const std::int64_t before_bonus = rubies();
    // Two touches on the bonus must bring 200 rubies, not 400.
    tapTwice(waitFor<UIStepupPackage>()->uiBounsRewardButton->node());
    watchRewards();
    EXPECT_EQ(rubies(), before_bonus + 200);
    EXPECT_EQ(rowsIn(userData().event_manager()->event_sequal_package).at(0)->bonus_recevied, 1);
    // With the steps bought and the bonus taken the package leaves the page, so the search for its
    // box fails.
    EXPECT_THROW(box(Product::StepupPackage), robot::RobotError);
    EXPECT_FALSE(mark_of_page->active());
}

TEST_F(Shop, SeasonalPackagesAndAMembership) {
    enterLobby();
    openPage(UINewCashShop::page_package);
    const std::int64_t had = rubies();
    const auto list = UINewCashShop::instance()->current_sub_page()->get<ScrollView>();
    tap(box(Product::SeasonalPackage_Legend_StepUp)->btn_buy);
    // Read while the question is open, to show that the refresh after the purchase leaves the list
    // where the player had scrolled it.
    const float place = list->content->position().y;
    confirm();
    watchRewards();
    EXPECT_EQ(list->content->position().y, place);
    EXPECT_EQ(rubies(), had - 100);
    // The first step cost 100 rubies; the same box now asks 400 for the next one.
    EXPECT_EQ(box(Product::SeasonalPackage_Legend_StepUp)->txt_price->text, "400");

    tap(box(Product::SeasonalPackage_Saint)->btn_buy);
    buyOfferedPackage();
    // The rubies paid for the first package stay gone: 1200 less 100 is a gain of 1100.
    EXPECT_EQ(rubies(), had - 100 + 1200);

    openPage(UINewCashShop::page_membership);
    const auto membership = UINewCashShop::instance()->items_membership_box.at(1);
    // A second purchase extends the running period instead of replacing it: 6 days left, and 7
    // more make 13.
    for (const int days_left : {6, 13}) {
        tap(membership->node()->find("btn_buy"));
        buyOfferedPackage();
        EXPECT_EQ(membership->remain_time_next_buy->text,
                  uiText("TIME_STRING_REMAIN", uiText("TIME_STRING_DAY", days_left)));
    }
}

TEST_F(Shop, TheSeasonsGiftIsClaimedOnce) {
    enterLobby();
    openPage(UINewCashShop::page_package);
    const std::int64_t had = gold();
    tap(box(Const::ShopItemType_SeasonPackage)->btn_buy);
    // A confirmation is enough here; the store isn't asked.
    confirm();
    watchRewards();
    EXPECT_EQ(gold(), had + 1000);
    EXPECT_THROW(box(Const::ShopItemType_SeasonPackage), robot::RobotError);
}

TEST_F(Shop, AChestCostsWhatItsRowSaysAndCountsTowardItsRewards) {
    enterLobby();
    openPage(UINewCashShop::page_card_pack);
    const auto chest = find<UICashShop_NewCardPackItem>([](auto& each) { return each.refCardPackGacha()->id == 3; });
    const std::int64_t had = rubies();
    // The image itself is no button, so the nearest button above it is tapped.
    tap(chest->img_payment->node()->above<Button>());
    tap(waitFor<UIShopCardPackInfo>()->txt_buy_payment->node()->above<Button>());
    watchRewards();
    // The difference is formatted like the label, so a price of four digits or more compares with
    // its separators.
    EXPECT_EQ(grouped(had - rubies()), chest->txt_paymentAmount->text);
    EXPECT_EQ(chest->txt_acc_count->text, "(1/30)");

    // The free one then says when it is free again.
    const auto gift = find<UICashShop_NewCardPackItem>([](auto& each) { return each.refCardPackGacha()->id == 1; });
    // The details have to show the same text as the tile, whether that is the word for free or the
    // time left.
    const auto openGift = [&] {
        tap(gift->txt_paymentAmount->node()->above<Button>());
        const auto details = waitFor<UIShopCardPackInfo>();
        EXPECT_EQ(details->txt_buy_payment->text, gift->txt_paymentAmount->text);
        tap(details->txt_buy_payment->node()->above<Button>());
    };
    EXPECT_EQ(gift->txt_paymentAmount->text, uiText("SHOP_COMBO_FREE"));
    openGift();
    watchRewards();
    EXPECT_NE(gift->txt_paymentAmount->text, uiText("SHOP_COMBO_FREE"));
    openGift();
    // While the gift isn't free the button gives nothing, so the details stay open.
    EXPECT_TRUE(UIShopCardPackInfo::isShown());
}

TEST_F(Shop, TheDailyPageSellsWhatItShowsAlsoOnTheNextDay) {
    const auto buyCard = [&] {
        const auto slot = find<UICashShop_DailyItem>(
            [](auto& each) { return !each.is_lock() && !each.is_free() && each.ware()->reward_type == Reward::card; });
        const std::string price = slot->_txt_price->text;
        // A card may cost gold or rubies. Comparing the sum of both finds the price without asking
        // which it is.
        const std::int64_t had = gold() + rubies();
        tap(slot->_btn_buy);
        EXPECT_NE(UIPopupRoot::newest()->txt_desc->text.find(price), std::string::npos);
        confirm();
        watchRewards();
        EXPECT_EQ(grouped(had - gold() - rubies()), price);
        EXPECT_TRUE(slot->is_sold_out());
    };
    // These two search again at each call, so they follow the slots as they are sold, opened or
    // replaced.
    const auto gift = [&] { return find<UICashShop_DailyItem>([](auto& each) { return each.is_free(); }); };
    const auto locked = [&] { return find<UICashShop_DailyItem>([](auto& each) { return each.is_lock(); }); };
    enterLobby();
    openPage(UINewCashShop::page_special);
    const Ref<Node> picture = UIAccount::instance()->icon_honor->node();
    // Rewards must leave the picture in the account bar where it was.
    const Float3 place_of_picture = picture->worldPosition();
    tap(gift()->_btn_buy);
    watchRewards();
    EXPECT_TRUE(gift()->is_sold_out());
    EXPECT_TRUE(UIMenu_Button_Shop::instance()->tr_free_product->active());  // there is a free chest, too
    EXPECT_FALSE(UINewCashShop::instance()->tr_noti_daily_free_product_remain->active());
    EXPECT_EQ(picture->worldPosition(), place_of_picture);
    buyCard();

    // Noted before the slot is opened, because locked() would afterwards find another slot or
    // none.
    const int place = locked()->slot_idx();
    tap(locked()->_btn_buy);
    tap(waitFor<UIShopDailyItemSlotUnlock>()->btn_unlock_now);
    EXPECT_FALSE(UICashShop_DailyCorner::instance()->IsLockDailySlot(place));

    // The day changes while another page is open, so the daily page has to show new wares when it
    // is opened again, not only while it is on show.
    openPage(UINewCashShop::page_economies);
    pass(TimeSpan::fromSeconds(24 * 3600));
    wait(3);
    // A new day can bring greetings, which would cover the shop.
    closeGreetings();
    EXPECT_TRUE(UINewCashShop::instance()->tr_noti_daily_free_product_remain->active());
    openPage(UINewCashShop::page_special);
    EXPECT_FALSE(gift()->is_sold_out());
    buyCard();
}

TEST_F(Shop, APlaceOpensWithTheLevelOfTheKeepThoughTheShopWasSeenBefore) {
    enterLobby();
    openPage(UINewCashShop::page_special);
    const int place = find<UICashShop_DailyItem>([](auto& each) { return each.is_lock(); })->slot_idx();
    openTab(LobbyTab::battle);
    // Raises the keep to just the level that this place asks for. The page was built at the lower
    // level, so opening it again must check the condition anew.
    userData().game_data()->castle_level = UICashShop_DailyCorner::GetUnlockConditionLevel(place);
    openPage(UINewCashShop::page_special);
    EXPECT_FALSE(UICashShop_DailyCorner::instance()->IsLockDailySlot(place));
}

TEST_F(Shop, AWareThatIsReplacedWhileThePlayerIsAskedIsNotBought) {
    enterLobby();
    openPage(UINewCashShop::page_special);
    const auto slot = find<UICashShop_DailyItem>(
        [](auto& each) { return !each.is_lock() && !each.is_free() && each.ware()->reward_type == Reward::card; });
    tap(slot->_btn_buy);
    // One more than the question has shown, changed between the question and its answer. The
    // purchase has to compare the two and stop.
    slot->ware()->payment_amount += 1;
    const std::int64_t had = gold() + rubies();
    confirm();
    EXPECT_TRUE(sees("SHOP_OFFER_CHANGED"));
    EXPECT_EQ(gold() + rubies(), had);
}

TEST_F(Shop, MissingGoldIsBoughtAtThePriceShownAndTheActionGoesOn) {
    enterLobby();
    // The rate falls with the amount: 1000 gold cost 60 rubies, while 10,000 cost 500, which is 50
    // a thousand. A single missing coin still costs a whole ruby. For 5500 a difference of one is
    // accepted.
    for (const auto [missing, price] : {std::pair{1, 1}, {1000, 60}, {5500, 300}, {10'000, 500}, {200'001, 9001}})
        EXPECT_NEAR(PartialBuyItem_Calc::CalcPriceRuby_Buy_Gold(missing), price, missing == 5500 ? 1 : 0) << missing;

    // Exactly 3250 more than the account holds, whatever it starts with.
    const int cost = static_cast<int>(gold()) + 3250;
    const std::int64_t had = rubies();
    int resumed = 0;
    EXPECT_FALSE(PartialBuyItemManager_Client::CheckPurchasePossible(Reward::gold, cost, [&] { ++resumed; }));
    settle();
    // Read before the confirmation closes the box, as this is the price the player agrees to.
    const int shown = UIPopupRoot::newest()->ruby_count;
    confirm();
    EXPECT_EQ(resumed, 1);
    // The gold is filled up to the cost and not spent, since the resumed action here only counts
    // its calls.
    EXPECT_EQ(gold(), cost);
    EXPECT_EQ(rubies(), had - shown);
}

}  // namespace
}  // namespace tarnhold
