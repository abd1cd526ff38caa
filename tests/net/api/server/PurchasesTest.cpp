/*
 * Buys in the shop through the client's own requests and compares the answers with what the player
 * owns afterwards. A purchase has two steps: a check that may refuse it and changes nothing, and a
 * receipt that has been paid for and is honored even where the check would refuse. The tests move
 * the clock to see offers end, seasons sell anew and memberships pay day by day. Several rewards
 * are claimed by a request of their own, and some that weren't claimed arrive by mail.
 */
#include <filesystem>

#include "Shopping.h"
#include "refdata/shop/RefShop.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
namespace Product = GameConst::Purchase::ProductType;

struct PurchasesTest : Shopping {
    // An answer of the check that succeeded, not an error code.
    static constexpr int bought_up = 1;
    // What the check before a purchase says: 0 allowed, 1 bought as often as allowed, or the code of its refusal.
    int check(const std::string& product) {
        const auto answer = ask(HttpClient::Shop_CheckPrePurchase, "tarnhold." + product);
        // Puts two kinds of answer into one number. A successful answer without a check_result
        // gives -1, which equals neither 0 nor 1, so it can't pass for either.
        return resultOf(answer) == ok ? answer.get("check_result").get(-1) : resultOf(answer);
    }
};

TEST_F(PurchasesTest, AReceiptCountsOnceAndTheEventAddsToTheFirstPack) {
    const auto send = [&](const char* store, const char* product, const char* receipt) {
        return resultOf(ask(HttpClient::Shop_Purchase, store, product, receipt));
    };
    const int before = rubies();
    EXPECT_EQ(check("ruby.2"), 0);
    EXPECT_EQ(send("google", "tarnhold.ruby.2", ""), INVALID_PARAM);
    EXPECT_EQ(send("elsewhere", "tarnhold.ruby.2", "paid"), INVALID_PARAM);
    // Neither an empty receipt nor an unknown store gives anything. The receipt text "paid" isn't
    // used up by the refusal either, for it works in the next line.
    EXPECT_EQ(rubies(), before);

    EXPECT_EQ(send("google", "tarnhold.ruby.2", "paid"), ok);
    EXPECT_EQ(send("google", "tarnhold.ruby.2", "paid"), ALREADY_COMPLETED);
    // The event adds a tenth, 42, to the first pack. The second pack brings the plain 420.
    EXPECT_EQ(rubies(), before + 420 + 42);
    EXPECT_EQ(mine("/user/vip").at(0).getInteger("vip_level"), 1);
    EXPECT_EQ(granted(purchase("ruby.2")).getInteger("reward_cash"), 420);
    // Just the rubies of the packs count as bought, 840; the event's 42 don't.
    EXPECT_EQ(mine("/user/game").at(0).getInteger("cash_bought"), 2 * 420);

    becomeNewPlayer();
    // A receipt is used up for everyone: another player can't use it, not even for another
    // product.
    EXPECT_EQ(send("google", "tarnhold.ruby.6", "paid"), ALREADY_COMPLETED);
}

TEST_F(PurchasesTest, APurchaseHasArrivedOnceItIsSaved) {
    keepState();
    // A folder of this name that isn't empty stands where the state file belongs, so saving fails
    // until it is removed.
    const std::string in_the_way = state_folder + "/state.json/in the way";
    std::filesystem::create_directories(in_the_way);
    const support::LogLines log;
    bool arrived = false;
    HttpClient::Shop_Purchase("google", "tarnhold.ruby.2", "paid", [&](const MsgPackMessage& answer) {
        EXPECT_TRUE(answer.succeeded());
        arrived = true;
    });
    // Waits for the second complaint, which proves that saving was tried again, and that the
    // client was still without an answer after it.
    EXPECT_TRUE(world.waitFor([&] { return log.count("a purchase can't be saved") > 1; }));
    EXPECT_FALSE(arrived);

    std::filesystem::remove_all(state_folder + "/state.json");
    EXPECT_TRUE(world.waitFor([&] { return arrived; }));
    const int after = rubies();
    // The answer had promised that the purchase is saved, so the rubies must survive the restart.
    restartServers();
    EXPECT_EQ(rubies(), after);
}

TEST_F(PurchasesTest, EveryPackageOfTheStoreIsSoldAsOftenAsItMayBe) {
    // Both packages need a league the player hasn't reached. Without the league set below, the
    // loop would meet refusals where it expects 0.
    EXPECT_EQ(check("league_3"), INVALID_CONDITION);
    EXPECT_EQ(check("season_large"), INVALID_CONDITION);
    EXPECT_EQ(resultOf(ask(HttpClient::LeaguePackage_Activate, 3)), INVALID_CONDITION);
    setLeague("total_season_max_league_ref_id", 5);
    const auto opened = ask(HttpClient::LeaguePackage_Activate, 3);
    EXPECT_GT(synced(opened, "/user/league/package").at(0).getLong("remain_end_tick"), 0);
    for (const auto& [id, product] : design<RefPurchaseInfo>()) {
        // The products of these two types don't follow the limits counted here; the pass has a
        // test of its own.
        if (product->product_type == Product::Normal || product->product_type == Product::BattlePass) continue;
        SCOPED_TRACE(product->name);
        // A membership may be bought three times over, each other package once.
        const int most = product->product_type == Product::Membership_Ruby ? 3 : 1;
        for (int bought = 0; bought < most; ++bought) {
            EXPECT_EQ(check(product->name), 0);
            EXPECT_GE(granted(purchase(product->name)).getInteger("reward_cash"), 100);
        }
        EXPECT_EQ(check(product->name), 1);
        // Paid for all the same, on another device that had been asked before.
        EXPECT_GE(granted(purchase(product->name)).getInteger("reward_cash"), 100);
    }
    // The loop bought it twice, once more than allowed, and the count still says 1.
    EXPECT_EQ(with(mine("/user/league/package"), "league_ref_id", 5).getInteger("purchase_count"), 1);
    EXPECT_EQ(mine("/user/shop/common/package").at(0).getInteger("package_sales_count"), 1);
    EXPECT_EQ(mine("/user/shop/legend/starter/package").at(0).getInteger("status"),
              GameConst::LegendStarterPackage::Status::sold_out);
}

TEST_F(PurchasesTest, TheCheckBeforeAPurchaseLeavesNoTrace) {
    // The state of the random numbers, as a hash. A check that drew even one would change what the
    // player gets from later draws.
    const auto luck = [&] {
        std::uint64_t state = 0;
        arrange([&](server::Dealing& dealing) { state = dealing.server.luck.stateHash(); });
        return state;
    };
    const auto told = [&] { return MsgPackMessageExtention::getSyncData(news())->child("/user")->map_data.size(); };
    // Takes what is still waiting from the login, so that the next call counts just the entries
    // that come every time.
    news();
    const std::size_t balance = told();  // as always
    const std::uint64_t before = luck();
    for (const char* product : {"tarnhold.first_steps", "tarnhold.ruby.1", "tarnhold.membership_week"}) {
        const auto answer = ask(HttpClient::Shop_CheckPrePurchase, product);
        EXPECT_EQ(answer.get("check_result").get(-1), 0) << product;
        // A change left behind by the check would show up as one more entry in the next news.
        EXPECT_EQ(told(), balance) << product;
        EXPECT_TRUE(listed(answer, "common_output").empty()) << product;
    }
    EXPECT_EQ(luck(), before);
}

TEST_F(PurchasesTest, ThePremiumPassIsBoughtOnce) {
    const JsonObject pass = synced(purchase("pass_plus"), "/user/battlepass").at(0);
    EXPECT_EQ(pass.getInteger("premium_season_type"), 1);
    EXPECT_EQ(pass.getInteger("point"), 500);
    // The two passes share one limit: who has the larger one can't buy the plain one in the same
    // season.
    EXPECT_EQ(check("pass"), 1);

    // Paid for all the same, it is that of the next season.
    purchase("pass");
    for (const int premium : {1, 0}) {
        // The row named pass above hides the method, hence the this. After the first month the
        // second purchase makes the pass premium, and after the next nothing is left of it.
        this->pass(Clock::month);
        EXPECT_EQ(mine("/user/battlepass").at(0).getInteger("premium_season_type"), premium);
    }
}

TEST_F(PurchasesTest, TheOffersOfTheFirstDaysEnd) {
    const char* legend = "/user/shop/legend/starter/package";
    // The offer lasts exactly three days: an hour before the end it is open, and at the end itself
    // it is over.
    pass(3 * Clock::day - Clock::hour);
    EXPECT_EQ(mine(legend).at(0).getInteger("status"), 1);
    pass(Clock::hour);
    EXPECT_NE(mine(legend).at(0).getInteger("status"), 1);
    for (const char* product : {"beginner", "legend_starter", "first_steps", "steps_1"})
        EXPECT_EQ(check(product), INVALID_CONDITION) << product;
    // A player who has paid in time gets it, though the receipt comes late.
    for (const char* product : {"beginner", "legend_starter", "first_steps", "steps_1"})
        EXPECT_EQ(resultOf(purchase(product)), ok) << product;
}

TEST_F(PurchasesTest, StepsAreBoughtInOrderAndAllOfThemEarnTheBonus) {
    for (const char* step : {"steps_1", "steps_2", "steps_3"}) {
        // Asked before each step, with none, one and two of them bought, so the bonus can't come
        // early.
        EXPECT_EQ(resultOf(ask(HttpClient::Event_SequalPackage_Bonus_Receive, 1)), NOT_YET);
        purchase(step);
    }
    EXPECT_EQ(granted(ask(HttpClient::Event_SequalPackage_Bonus_Receive, 1)).getInteger("reward_cash"), 200);
    EXPECT_EQ(resultOf(ask(HttpClient::Event_SequalPackage_Bonus_Receive, 1)), ALREADY_COMPLETED);

    const auto buy = [&](int id) { return ask(HttpClient::ShopBuy, Product::SeasonalPackage_Legend_StepUp, id); };
    // Read after the first bonus, so the difference below is just the price of the two steps, 100
    // and 400. The refused attempt costs nothing.
    const int before = rubies();
    EXPECT_EQ(resultOf(buy(3302)), NOT_YET);
    const JsonObject package = with(synced(buy(3301), "/user/shop/seasonal/package"), "package_id", 2);
    EXPECT_EQ(package.getInteger("product_sequence"), 1);
    EXPECT_EQ(package.getInteger("package_sales_count"), 0);  // or the shop wouldn't show the next step
    // One of two steps isn't enough for this bonus either.
    EXPECT_EQ(resultOf(ask(HttpClient::SeasonalPackage_Bonus_Receive, 2)), NOT_YET);
    EXPECT_EQ(packsIn(buy(3302)), 2);
    EXPECT_EQ(rubies(), before - 100 - 400);
    EXPECT_EQ(packsIn(ask(HttpClient::SeasonalPackage_Bonus_Receive, 2)), 1);
    EXPECT_EQ(resultOf(ask(HttpClient::SeasonalPackage_Bonus_Receive, 2)), ALREADY_COMPLETED);
}

TEST_F(PurchasesTest, ABonusThatWasPaidForOutlastsItsSaleAndSeasonsSellAnew) {
    // The bonus of the three steps isn't claimed here, though all of them are bought.
    for (const char* step : {"steps_1", "steps_2", "steps_3", "season_saint"}) EXPECT_EQ(resultOf(purchase(step)), ok);
    // One hour before the season ends the sale of the steps is long over and its bonus has come by
    // mail, while the season's own package still counts as bought.
    pass(Clock::month - Clock::hour);
    EXPECT_EQ(with(mine("/user/mail"), "reward_type", GameConst::RewardType::cash).getInteger("reward_amount"), 200);
    EXPECT_EQ(check("season_saint"), bought_up);
    pass(Clock::hour);
    EXPECT_EQ(with(mine("/user/mail"), "reward_type", GameConst::RewardType::rune_box).getInteger("reward_id"), 3);
    EXPECT_EQ(resultOf(purchase("season_saint")), ok);
}

TEST_F(PurchasesTest, OnlyTheFreePackageOfTheSeasonIsFree) {
    EXPECT_EQ(resultOf(ask(HttpClient::SeasonPackageFree, 501)), INVALID_CONDITION);
    // Comes before the wrong ids, so that these are refused for what they are and not for the
    // player's league.
    setLeague("total_season_max_league_ref_id", 3);
    for (const int id : {2010, 50101}) EXPECT_EQ(resultOf(ask(HttpClient::SeasonPackageFree, id)), INVALID_PARAM);
    EXPECT_EQ(granted(ask(HttpClient::SeasonPackageFree, 501)).getInteger("reward_gold"), 1000);
    EXPECT_EQ(resultOf(ask(HttpClient::SeasonPackageFree, 501)), REACH_TO_LIMIT);
}

TEST_F(PurchasesTest, AMembershipPaysForEachOfItsDaysWhenTheLobbyAsks) {
    const char* path = "/user/shop/membership";
    const auto refresh = [&] {
        return synced(ask(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::membership), path)
            .at(0);
    };
    const int before = rubies();
    // The first day is paid with the purchase itself: 100 rubies and 20 for day 1.
    EXPECT_EQ(synced(purchase("membership_week"), path).at(0).getJsonArray("days_get").encode(), "[1]");

    pass(2 * Clock::day);
    // Another kind of refresh must not pay the days. It leaves the remaining time at 0, and that
    // makes the lobby send the request that does.
    ask(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::daily_card_shop);
    EXPECT_EQ(mine(path).at(0).getLong("next_event_time_remain_tick"), 0);  // or the lobby wouldn't ask
    // Two days have passed, so days 2 and 3 are paid in one answer. Asking again gives an empty
    // list and no rubies.
    EXPECT_EQ(refresh().getJsonArray("days_get").encode(), "[2,3]");
    EXPECT_EQ(refresh().getJsonArray("days_get").size(), 0);
    EXPECT_EQ(rubies(), before + 100 + 3 * 20);

    // Far beyond the seven days. The refresh pays days 4 to 7 and no more, and then ends the
    // membership.
    pass(20 * Clock::day);
    const JsonObject over = refresh();
    EXPECT_EQ(over.getInteger("expired"), 1);
    EXPECT_EQ(over.getInteger("count"), 0);
    // Were this 0, the lobby would go on asking for a membership that is over.
    EXPECT_GT(over.getLong("next_event_time_remain_tick"), 0);
    pass(Clock::day);
    refresh();
    // Six days of 20 and a seventh of 50. The extra day after the end adds nothing.
    EXPECT_EQ(rubies(), before + 100 + 6 * 20 + 50);
}

TEST_F(PurchasesTest, AMembershipThatHasRunOutIsPaidOffAndBoughtAgain) {
    const int before = rubies();
    for (int weeks = 0; weeks < 3; ++weeks) purchase("membership_week");
    // Three weeks are 21 days. After 20 of them the last is still running, so no more can be
    // bought.
    pass(20 * Clock::day);
    EXPECT_EQ(check("membership_week"), 1);
    pass(Clock::day);
    EXPECT_EQ(synced(purchase("membership_week"), "/user/shop/membership").at(0).getInteger("days"), 1);
    // No refresh was asked for in all this time, so the new purchase must first pay what the old
    // weeks owe, 3 * 270, before it starts again at day 1 with 120.
    EXPECT_EQ(rubies(), before + 3 * (100 + 6 * 20 + 50) + (100 + 20));
}

TEST_F(PurchasesTest, PaymentsEarnTheRewardsOfTheirEvents) {
    EXPECT_EQ(resultOf(ask(HttpClient::Event_IAP_First_Receive, 1)), NOT_YET);
    purchase("ruby.2");
    EXPECT_EQ(granted(ask(HttpClient::Event_IAP_First_Receive, 1)).getInteger("reward_gold"), 2000);
    // The first payment alone stays below the step of 5. The second lifts the sum to 5.98.
    EXPECT_EQ(resultOf(ask(HttpClient::Event_IAP_ACC_Receive, 1, 5.0f)), NOT_YET);

    EXPECT_FLOAT_EQ(synced(purchase("ruby.1"), "/user/event/iap/acc").at(0).getFloat("acc_price"), 5.98f);
    EXPECT_EQ(resultOf(ask(HttpClient::Event_IAP_First_Receive, 1)), ALREADY_COMPLETED);
    // A step is named by its price, and there is none at 4, although the sum is higher than that.
    EXPECT_EQ(resultOf(ask(HttpClient::Event_IAP_ACC_Receive, 1, 4.0f)), INVALID_PARAM);
    const auto step = ask(HttpClient::Event_IAP_ACC_Receive, 1, 5.0f);
    EXPECT_EQ(packsIn(step), 2);
    EXPECT_EQ(synced(step, "/user/event/iap/acc/reward").at(0).getFloat("acc_price"), 5.0f);
    EXPECT_EQ(resultOf(ask(HttpClient::Event_IAP_ACC_Receive, 1, 5.0f)), ALREADY_COMPLETED);
}

TEST_F(PurchasesTest, AReceiptSlotFollowsItsPurchaseAndGivesNothingItself) {
    const char* path = "/user/purchase/recv";
    const auto acquired = ask(HttpClient::Shop_Purchase_Recv_AcquireSlot, "tarnhold.ruby.1");
    const int slot = synced(acquired, path).at(0).getInteger("slot_id");
    EXPECT_EQ(synced(ask(HttpClient::Shop_Purchase_Recv_SetSeq, slot, -1), path).at(0).getInteger("client_seq"), -1);
    // The slot after the one acquired doesn't belong to the player, so it can't be set.
    EXPECT_EQ(resultOf(ask(HttpClient::Shop_Purchase_Recv_SetSeq, slot + 1, 1)), INVALID_PARAM);
    EXPECT_EQ(resultOf(ask(HttpClient::Shop_Purchase_Recv, slot)), NOT_YET);
    // The purchase gives its goods itself and marks the slot as received. Claiming the slot
    // afterwards is therefore refused, or the goods would come twice.
    purchase("ruby.1");
    EXPECT_TRUE(synced(ask(HttpClient::Shop_CheckPrePurchase_Recv), path).at(0).getBool("recv"));
    EXPECT_EQ(resultOf(ask(HttpClient::Shop_Purchase_Recv, slot)), ALREADY_COMPLETED);
}

}  // namespace
}  // namespace tarnhold
