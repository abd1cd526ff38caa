#include "ShopJourney.h"
#include "core/constants/NetConst.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "net/wire/BattleRecords.h"
#include "refdata/lobby/RefLeague.h"
#include "robot/Match.h"
#include "server/game/GameServer.h"
#include "ui/events/panel/UIEventPanel.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/shop/daily/GuildWarePopups.h"
#include "ui/shop/daily/UICashShop_GuildItem.h"
#include "ui/shop/packages/UIStepupPackage.h"
#include "ui/shop/store/UICashShop_Hero_Item.h"
#include "ui/shop/store/UINewCashShop_TopBanner.h"
#include "ui/shop/vip/UIVIPInfo.h"
#include "ui/startup/UIStartup.h"
#include "userdata/player/CoinManager.h"
#include "userdata/rewards/VIPManager.h"

namespace tarnhold {
namespace {

struct Offers : Shop {
    static int tokens() { return static_cast<int>(userData().coin()->guild_token); }
    // Searched for anew at each call, by what the ware brings, so that a test doesn't hold on to a
    // card from before a purchase.
    Ref<UICashShop_GuildItem> guildCard() {
        return find<UICashShop_GuildItem>([](auto& each) { return each.ware()->reward_type == Reward::card; });
    }
    // Opens the box and returns its pay button, found by climbing from the price text, without
    // pressing it. The caller can then prepare a mishap that meets the payment itself.
    Ref<Button> askForGuildCard() {
        tap(guildCard()->_btn_buy);
        return waitFor<UICashShop_DailyItemBuy_Guild>()->view->txt_buy_payment->node()->above<Button>();
    }
    // The box that leads back to start-up, and on to the lobby.
    void logInAgain() {
        // The order is that of the screens: the notice, start-up, the lobby and its greetings,
        // which would otherwise cover the shop.
        waitFor("the box of a lost connection", [&] { return sees("ERROR_CLIENT_SESSION_INVALID"); });
        settle();
        confirm();
        waitFor("the lobby", [] { return !UIStartup::isShown(); });
        settle();
        closeGreetings();
    }
};

TEST_F(Offers, AGuildWareCostsTheTokensShownAndIsNeverPaidForTwice) {
    expectError("");  // of the lost answer
    enterLobby();
    give(Reward::guild_token, 100);
    openPage(UINewCashShop::page_special);
    // The balance and price are read before the first purchase, and the later checks count from
    // them.
    const int had = tokens(), price = guildCard()->ware()->payment_amount;
    EXPECT_EQ(guildCard()->_txt_price->text, std::to_string(price));
    tap(askForGuildCard());
    watchRewards();
    EXPECT_EQ(tokens(), had - price);
    EXPECT_EQ(guildCard()->txt_remain_purchase_count->text, "4/5");

    const auto buy = askForGuildCard();
    network().next(Mishap::answer_lost);
    tap(buy);
    watchRewards();
    // The lost answer makes the client ask again for something already paid. With 100 tokens and a
    // price of 10 the two purchases leave 80; a repeated request that was charged again would
    // leave 70.
    EXPECT_EQ(tokens(), had - 2 * price);
    EXPECT_EQ(guildCard()->txt_remain_purchase_count->text, "3/5");
}

TEST_F(Offers, GoldFromTheGuildIsCountedUpFromWhatThePlayerHad) {
    enterLobby();
    give(Reward::guild_token, 100);
    arrange([](server::Dealing& dealing) {
        // The first ware is turned into 500 gold on the server before the page opens, so the card
        // and its box are built from the changed row.
        server::SyncRow& ware = dealing.player.rows.table("/user/shop/guildproduct/slot").begin()->second;
        ware.set("reward_type", Reward::gold);
        ware.set("reward_amount", 500);
    });
    openPage(UINewCashShop::page_special);
    tap(find<UICashShop_GuildItem>([](auto& each) { return each.ware()->reward_type == Reward::gold; })->_btn_buy);
    // Reads the number the player sees, not the stored one: "12,500" loses its comma and becomes
    // 12500.
    const auto shown = [] {
        std::string digits = UIAccount::instance()->gold->text;
        std::erase(digits, ',');
        return std::stoll(digits);
    };
    const std::int64_t had = shown();
    touch(UIPopupRoot::newest()->buttons[2]->node());
    std::int64_t last = had;
    // Each look must find no less than the last and less than 500 more, so the number may neither
    // fall back nor jump to its end in one step. From 1,200 it might pass 1,450 on its way to
    // exactly 1,700.
    waitFor("all of it", [&] {
        EXPECT_GE(shown(), last);
        EXPECT_LT(shown(), last + 500);
        last = shown();
        return last == had + 500;
    });
}

TEST_F(Offers, AHeroIsTriedInAMatchAndHired) {
    enterLobby(support::Account::beginner);
    give(Reward::cash, 10'000);
    give(Reward::gold, 100'000);
    openPage(UINewCashShop::page_package);
    // Asked for afresh each time, since the trial match and the purchase both change what the page
    // shows.
    const auto offer = [] { return UINewCashShop::instance()->item_hero_slot; };
    const Row<RefShop> sold = offer()->selected();
    EXPECT_EQ(RefMilestoneByLeague::HeroRewardPoint(sold->ref_id), -1);  // the road brings others for nothing
    tap(offer()->node()->find("try"));
    robot::Match trial(*this, engine::findActive<MatchClient>());
    // The trial must be played with the hero on sale, who leads the deck.
    EXPECT_EQ(trial.brain().getDeckList().at(0)->ref_id, sold->ref_id);
    trial.end();

    openPage(UINewCashShop::page_package);
    // The price may be in gold or in rubies. Their sum falls by it in either case, so the test
    // needn't know which.
    const std::int64_t had = gold() + rubies();
    tap(offer()->btn_buy);
    confirm();
    watchRewards();
    EXPECT_TRUE(userData().FindCard(sold->ref_id));
    EXPECT_EQ(gold() + rubies(), had - static_cast<int>(sold->price));
    // Once hired, the hero mustn't be offered again: the slot either disappears or turns to
    // another one.
    if (offer()->node()->active()) EXPECT_NE(offer()->selected()->ref_id, sold->ref_id);
}

TEST_F(Offers, BannersGoWithWhatTheySell) {
    using Banner = UINewCashShop_TopBanner;
    enterLobby();
    // Gathers the types of the visible banners, passing over empty places, and then leaves the
    // shop so that the next call opens the page anew.
    const auto offers = [this] {
        openPage(UINewCashShop::page_membership);
        std::vector<int> types;
        for (const auto& banner : UINewCashShop::instance()->top_banners)
            if (banner && banner->node()->active()) types.push_back(banner->banner_type);
        openTab(LobbyTab::battle);
        return types;
    };
    const auto before = offers();
    // Each of the three banners loses its ground in a different way: the premium pass is owned,
    // all six ruby packs are bought, and the step-up sale ends in the three days that pass.
    arrange([](server::Dealing& dealing) {
        server::SyncRows& rows = dealing.player.rows;
        rows.row("/user/battlepass").set("premium_season_type", GameConst::BattlePass::Premium::Type::premium);
        for (auto& [id, event] : rows.table("/user/event/ruby"))
            for (int pack = 1; pack <= 6; ++pack) event.set("purchase_count_" + std::to_string(pack), 1);
    });
    pass(TimeSpan::fromMilliseconds(3 * server::Clock::day));
    const auto after = offers();
    for (const int type : {Banner::BattlePass, Banner::Economies_Event_Ruby, Banner::StepUp_Package}) {
        EXPECT_EQ(std::ranges::count(before, type), 1) << type;
        EXPECT_EQ(std::ranges::count(after, type), 0) << type;
    }
}

TEST_F(Offers, AWindowGoesWithTheSaleThatItShows) {
    enterLobby(support::Account::beginner);
    openPage(UINewCashShop::page_package);
    tap(box(Product::StepupPackage)->btn_buy);
    waitFor<UIEventPackage>();
    // The window is still open when its sale ends. It must say so first and then close by itself.
    pass(TimeSpan::fromMilliseconds(3 * server::Clock::day));
    EXPECT_TRUE(sees("SHOP_SALE_OVER"));
    wait(2);
    EXPECT_FALSE(UIEventPackage::isShown());
    // An offer that is no longer on the page can't be found by box, which throws, so the exception
    // is the proof that it has gone.
    for (const int type : {Product::StepupPackage, Product::CommonPackage, Product::LegendStarterPackage})
        EXPECT_THROW(box(type), robot::RobotError) << type;
}

TEST_F(Offers, CountDownOnTheirPageAndLeaveIt) {
    enterLobby(support::Account::beginner);
    openPage(UINewCashShop::page_package);
    const auto left = [&] { return box(Product::CommonPackage)->txt_remain_time->text; };
    const std::string before = left();
    // The sale lasts 72 hours here. After 71 the offer is still there with a different text, and
    // one more hour takes it off the page without the page being opened again.
    pass(TimeSpan::fromSeconds(71 * 3600));
    wait(2);
    EXPECT_NE(left(), before);
    pass(TimeSpan::fromSeconds(3600));
    wait(2);
    EXPECT_THROW(left(), robot::RobotError);
}

TEST_F(Offers, WhoPaysWhileTheSaleEndsGetsWhatTheyPaidFor) {
    enterLobby(support::Account::beginner);
    openPage(UINewCashShop::page_package);
    const std::int64_t had = rubies();
    tap(box(Product::CommonPackage)->btn_buy);
    touch(waitFor<UIEventPackage>()->slot()->btn_package_buy->node());
    // The store's panel must be up before the clock moves, so that the payment begins within the
    // sale and is completed after it.
    waitForStore();
    pass(TimeSpan::fromMilliseconds(3 * server::Clock::day));
    tap(StandInPanel::shown()->btn_yes);
    EXPECT_FALSE(sees("SHOP_SALE_OVER"));
    confirm();
    watchRewards();
    // The purchase counts although the offer has run out meanwhile, and brings its 350 rubies in
    // full.
    EXPECT_EQ(rubies(), had + 350);
    EXPECT_FALSE(UIEventPackage::isShown());
}

TEST_F(Offers, ASeasonsStepsBeginAnewBeforeThePlayersEyes) {
    enterLobby();
    openPage(UINewCashShop::page_package);
    // Two steps are bought first, so that a return to the beginning can be told from an offer that
    // never moved.
    for (int step = 1; step <= 2; ++step) {
        tap(box(Product::SeasonalPackage_Legend_StepUp)->btn_buy);
        confirm();
        watchRewards();
    }
    tap(box(Product::SeasonalPackage_Legend_StepUp)->node()->find("steps"));
    waitFor<UIStepupPackage>();
    pass(TimeSpan::fromMilliseconds(server::Clock::month));
    const auto season_end = waitFor<UISeasonEnd>();
    // The season's end has several pages, so each look also touches the current one until the
    // window is gone.
    waitFor("the shop", [&] {
        touch(season_end->txt_page->node());
        return !UISeasonEnd::isShown();
    });
    EXPECT_FALSE(UIStepupPackage::isShown());
    // Beneath the closed windows the box must already hold the first step of the new season.
    EXPECT_EQ(box(Product::SeasonalPackage_Legend_StepUp)->shop_data()->id, 3301);
}

TEST_F(Offers, PackagesOfALeagueOfTheFirstDaysAndOfEveryDay) {
    enterLobby();
    openPage(UINewCashShop::page_package);
    tap(UINewCashShop::instance()->item_package_leage->btn_buy);
    // Read before the purchase, because the slot may hold something else afterwards.
    const int league = UIEventPackage::instance()->slot()->shop_data->ref_id;
    buyOfferedPackage();
    EXPECT_EQ(rowWith(shop::rows().user_league_package, &UserLeaguePackage::league_ref_id, league)->purchase_count, 1);

    const std::int64_t had = rubies();
    for (const int type : {Product::CommonPackage, Product::LegendStarterPackage}) {
        // Counts just the rubies among the contents, as a package may also bring other things: 300
        // rubies and a card give 300. It is summed before buying, while the box still shows this
        // package.
        int gains = 0;
        for (const auto& item : box(type)->shop_data()->sub_item_list())
            if (item->type == Reward::cash) gains += item->amount;
        const std::int64_t before = rubies();
        tap(box(type)->btn_buy);
        buyOfferedPackage();
        EXPECT_EQ(rubies(), before + gains);
    }
    EXPECT_GT(rubies(), had);
    EXPECT_THROW(box(Product::LegendStarterPackage), robot::RobotError);
    for (const auto& banner : UINewCashShop::instance()->top_banners)
        if (banner->banner_type == UINewCashShop_TopBanner::Beginner_Pacakge) EXPECT_FALSE(banner->node()->active());
    // A purchase still pending would be delivered again at the next start.
    EXPECT_TRUE(platform().billing->pending().empty());
}

TEST_F(Offers, TheFirstPurchaseBringsItsRewardOnce) {
    enterLobby();
    // Goes the whole way from the lobby each time, so the button reflects what the player has
    // bought by then.
    const auto openReward = [&] {
        openTab(LobbyTab::battle);
        UIEventPanel::instance()->Show();
        settle();
        tapText("EVENT_FIRST_PURCHASE_TITLE");
        return waitFor<UIEventPackage>()->btn_paymentEvent;
    };
    EXPECT_FALSE(openReward()->enabled());
    // One step back for the package's window and one for the event panel beneath it.
    back();
    back();
    openPage(UINewCashShop::page_economies);
    askStoreFor(1);
    tap(StandInPanel::shown()->btn_yes);
    confirm();
    watchRewards();

    openTab(LobbyTab::battle);
    EXPECT_TRUE(UIEventPanel::hasFirstPaymentGift());
    EXPECT_TRUE(marksAnOffer());
    // The second tap comes before the reward has been shown, and the gift must still be counted as
    // received once.
    tapTwice(openReward()->node());
    EXPECT_FALSE(UIEventPanel::hasFirstPaymentGift());
    watchRewards();
    EXPECT_EQ(rowsIn(userData().event_manager()->event_iap_first).at(0)->received, 1);
    EXPECT_FALSE(UIEventPackage::isShown());
}

TEST_F(Offers, AVipTakesTheRewardsOfTheLevel) {
    enterLobby();
    give(Reward::vip_point, 500);  // for two levels at once
    openPage(UINewCashShop::page_membership);
    tapText("SHOP_VIP_TITLE");
    const auto& benefits = *waitFor<UIVIPInfo>()->benefit_view;
    // The reward is taken by reference, so its state can be compared before and after the tap. The
    // same two members serve whichever level the view currently shows.
    const auto take = [&](const auto& reward) {
        ASSERT_EQ(reward.reward_state, VIPRewardState::Activate);
        tap(reward.root);
        watchRewards();
        EXPECT_EQ(reward.reward_state, VIPRewardState::Rewarded);
    };
    take(benefits.daily_reward);
    take(benefits.special_reward);
    // The points lifted the player two levels, so a special reward of the lower one is still
    // waiting. The mark must go once that has been taken.
    EXPECT_TRUE(benefits.mark_of_lower_level->active());
    tap(benefits.btn_pre_level);
    take(benefits.special_reward);
    tap(benefits.btn_next_level);
    EXPECT_FALSE(benefits.mark_of_lower_level->active());
    const Ref<Node> mark = UINewCashShop::instance()->tr_noti_vip_gift.at(0);
    EXPECT_TRUE(mark->active()) << "for the points of the day";
    tap(UIVIPInfo::instance()->btn_daily_point_reward);
    wait(1);
    EXPECT_FALSE(mark->active());
}

TEST_F(Offers, WhatIsPaidForArrivesOnceThoughTheSessionEndsMeanwhile) {
    expectError("");
    enterLobby();
    openPage(UINewCashShop::page_package);
    // The session fails at both possible moments: first the server has handed over the goods and
    // its answer is lost, then it refuses the request before doing anything.
    for (const bool served : {true, false}) {
        tap(box(Product::StepupPackage)->btn_buy);
        // Summed up before the payment, because a bought step makes room for the next one in the
        // same box.
        int gains = 0;
        for (const auto& item : box(Product::StepupPackage)->shop_data()->sub_item_list())
            if (item->type == Reward::cash) gains += item->amount;
        touch(waitFor<UIEventPackage>()->slot()->btn_package_buy->node());
        waitForStore();
        const std::int64_t expected = rubies() + gains;
        served ? network().next(Mishap::answer_lost) : refuseNext(NetConst::ErrorCode::CLIENT_SESSION_INVALID);
        if (served) {
            tap(StandInPanel::shown()->btn_yes);
            confirm();
            watchRewards();
        } else {
            // Here no reward window can be awaited, as the refusal leads back to start-up. The
            // store still holds the payment, and the goods must arrive after the new login.
            touch(StandInPanel::shown()->btn_yes->node());
            logInAgain();
            openPage(UINewCashShop::page_package);
        }
        // Once and no more: both a lost package and one delivered twice would miss this sum.
        EXPECT_EQ(rubies(), expected);
        EXPECT_TRUE(platform().billing->pending().empty());
    }
    EXPECT_EQ(box(Product::StepupPackage)->shop_data()->id, 2703);
}

}  // namespace
}  // namespace tarnhold
