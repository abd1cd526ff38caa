/*
 * Checks the shop through the requests a client sends, from plain purchases and changed prices to
 * daily slots, guild wares, draws, VIP rewards and the safe box. A test typically gives the player
 * a currency, notes gold() and rubies(), asks for something and compares the result code, the
 * granted rewards and the synced rows. Time moves when a test calls pass(), so waits and renewals
 * can be checked to the exact tick. The expected prices and amounts follow the design tables and
 * have to change along with them.
 */
#include <limits>
#include <set>

#include "Shopping.h"
#include "core/time/StoppedClock.h"
#include "engine/storage/Files.h"
#include "refdata/battle/RefActor.h"
#include "refdata/loader/RuntimeDataMonitor.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/modes/RefSchedule.h"
#include "refdata/store/RefConfig.h"
#include "server/game/player/League.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using namespace GameConst::Purchase::ProductType;
namespace RewardType = GameConst::RewardType;

struct ShopTest : StoppedClock, Shopping {
    // Lets a request carry the versions of the tables this client knows, which the server compares
    // with its own before it sells.
    void AppendContentVersion(MsgPackMessage& request) override { tables.AppendContentVersion(request); }
    RuntimeDataMonitor tables;  // knows none at first
};

constexpr const char* daily_slots = "/user/shop/dailyproduct/slot";
constexpr const char* guild_slots = "/user/shop/guildproduct/slot";

TEST_F(ShopTest, GoldAndHeroesAreBought) {
    give(RewardType::cash, 1000);
    const int gold_before = gold(), rubies_before = rubies();
    // Ware 11 gives 1000 gold for 60 rubies; the hero 1004 below costs 800.
    EXPECT_EQ(granted(ask(HttpClient::ShopBuy, Normal, 11)).getInteger("reward_gold"), 1000);
    EXPECT_EQ(gold(), gold_before + 1000);

    EXPECT_EQ(synced(ask(HttpClient::ShopBuy, Normal, 1004), "/user/card").at(0).getInteger("ref_id"), 1004);
    EXPECT_EQ(resultOf(ask(HttpClient::ShopBuy, Normal, 1004)), ALREADY_COMPLETED);
    // Just the two purchases were paid, so the refused second try for the hero cost nothing.
    EXPECT_EQ(rubies(), rubies_before - 60 - 800);
}

TEST_F(ShopTest, APriceThatHasChangedIsPaidOnlyOnceTheClientKnowsIt) {
    namespace files = engine::files;
    // The tables are copied into the test's own folder, so the edits below leave the source as it
    // is.
    const std::string source = support::sourceFile("data/pushed"), folder = state_folder + "/pushed";
    for (const std::string& file : files::list(source))
        files::write(folder + "/" + file, files::read(source + "/" + file).value());
    // From here on the server follows this copy: files written to it later take effect without
    // another readFrom().
    servers.run([&] { servers.game().pushed().readFrom(folder); });
    // Plays the client's download. Only type and version are handed over, without contents, as the
    // versions are what the requests report.
    const auto fetchTables = [&] {
        servers.run([&] {
            for (const auto& [type, version] : servers.game().pushed().versions())
                tables.Update({type, version, {}, {}});
        });
    };
    give(RewardType::cash, 1000);
    // The client must know the tables as they were before the edit, otherwise it would have no old
    // version to be refused for.
    fetchTables();
    const int rubies_before = rubies();

    std::string shop = files::read(folder + "/RefShop.json").value();
    // 11 is the length of the text replaced. Should the table no longer contain it, find() gives
    // npos and replace() throws, so the test cannot pass without its edit.
    shop.replace(shop.find("\"price\": 60"), 11, "\"price\": 75");
    files::write(folder + "/RefShop.json", shop);
    EXPECT_EQ(ask(HttpClient::ShopBuy, Normal, 11).error_message(), "SHOP_OFFER_CHANGED");
    EXPECT_EQ(ask(HttpClient::ShopBuyCount, PartialOf, 101, 500).error_message(), "SHOP_OFFER_CHANGED");
    // The edit touched the price of ware 11, yet this product is refused too, as the version
    // belongs to the whole table.
    EXPECT_EQ(ask(HttpClient::Shop_CheckPrePurchase, "tarnhold.ruby.1").error_message(), "SHOP_OFFER_CHANGED");
    EXPECT_EQ(rubies(), rubies_before);
    fetchTables();
    EXPECT_EQ(resultOf(ask(HttpClient::ShopBuy, Normal, 11)), ok);
    // The new price of 75 is taken once; the refused tries before it cost nothing.
    EXPECT_EQ(rubies(), rubies_before - 75);

    // A bonus that ends sooner than it was told is still the player's for the day.
    std::string event = files::read(folder + "/RefEventPanelRuby.json").value();
    // 25 is again the length of the text replaced.
    event.replace(event.find("\"time_event_end\": \"day 7\""), 25, "\"time_event_end\": \"day 0\"");
    files::write(folder + "/RefEventPanelRuby.json", event);
    EXPECT_EQ(ask(HttpClient::Shop_CheckPrePurchase, "tarnhold.ruby.1").error_message(), "SHOP_OFFER_CHANGED");
    // Just the check ahead of a purchase refuses. The purchase itself still goes through and
    // brings 88 rubies, bonus included.
    purchase("ruby.1");
    EXPECT_EQ(rubies(), rubies_before - 75 + 88);
}

// The packs: 1000 for 60, 10000 for 500, 100000 for 4500.
TEST_F(ShopTest, MissingGoldCostsWhatThePacksSuggest) {
    give(RewardType::cash, 100'000);
    // Fractions are rounded up: 490 gold at the smallest pack's rate of 0.06 come to 29.4 and cost
    // 30, and 200'001 at the largest pack's 0.045 come to 9000.045 and cost 9001.
    for (const auto [amount, price] : {std::pair{1, 1}, {490, 30}, {5501, 301}, {10'000, 500}, {200'001, 9001}}) {
        const int gold_before = gold(), rubies_before = rubies();
        ask(HttpClient::ShopBuyCount, PartialOf, 101, amount);
        EXPECT_EQ(gold() - gold_before, amount);
        EXPECT_EQ(rubies_before - rubies(), price) << amount;
    }
}

TEST_F(ShopTest, WhatIsNotForSaleSoIsRefused) {
    const int gold_before = gold(), rubies_before = rubies();
    // Ware 13 is for sale and fails for want of rubies. Ware 4 of the event shop fails for want of
    // coins; EventCoinsBuyTheWaresOfTheirEvent buys it with them.
    const std::tuple<int, int, int> purchases[] = {
        {Normal, 1, INVALID_PARAM},      // rubies, for money only
        {Normal, 101, INVALID_PARAM},    // sold by count
        {Normal, 22002, INVALID_PARAM},  // the gold in a package
        {Normal, 3301, INVALID_PARAM},
        {Normal, 13, NOT_ENOUGH_CASH},
        {CommonPackage, 2010, INVALID_PARAM},
        {SeasonalPackage_Saint, 3101, INVALID_PARAM},
        {SeasonalPackage_Saint, 3301, INVALID_PARAM},
        {Skin_InGameDiscount, 100002, INVALID_PARAM},
        {Emoticon_InGame, 99, INVALID_PARAM},
        {EventCoinShop, 4, INVALID_CONDITION},
    };
    for (const auto [type, id, code] : purchases)
        EXPECT_EQ(resultOf(ask(HttpClient::ShopBuy, type, id)), code) << type << " " << id;
    // A negative count would turn the price around. The largest int is a valid count, so its price
    // has to be worked out without overflow before it is found too high.
    const std::tuple<int, int, int> counts[] = {{101, 0, INVALID_PARAM},
                                                {101, -500, INVALID_PARAM},
                                                {11, 5, INVALID_PARAM},
                                                {101, std::numeric_limits<int>::max(), NOT_ENOUGH_CASH}};
    for (const auto [id, count, code] : counts)
        EXPECT_EQ(resultOf(ask(HttpClient::ShopBuyCount, PartialOf, id, count)), code) << count;
    // Compared once after all the tries, so a refusal that took or gave anything would show here.
    EXPECT_EQ(gold(), gold_before);
    EXPECT_EQ(rubies(), rubies_before);
}

TEST_F(ShopTest, WhatThisWorldLacksIsRefused) {
    // All six are asked while the list is built, from top to bottom, before the first answer is
    // checked.
    const std::pair<MsgPackMessage, int> answers[] = {
        {ask(HttpClient::ProductShop_RefreshSlot), NOT_YET},
        {ask(HttpClient::CardShop_BuyNormal, 101, 1), INVALID_PARAM},
        {ask(HttpClient::CardShop_BuySpecial, 0), INVALID_PARAM},
        {ask(HttpClient::CrownPackageFree, 501), INVALID_PARAM},
        {ask(HttpClient::RecyclePack_Complete, 1), INVALID_PARAM},
        {ask(HttpClient::RecyclePack_ChangeAll, 1), INVALID_PARAM},
    };
    for (const auto& [answer, code] : answers) EXPECT_EQ(resultOf(answer), code);
}

TEST_F(ShopTest, LooksAreSoldOnceAndAsTheLoginTells) {
    const JsonObject window = with(listed(welcome, "client_skin"), "skin_id", 100001);
    // These ticks count from now: a begin below zero has passed and an end above zero is still to
    // come, so the skin is on sale in the game while its sale outside has ended.
    EXPECT_LT(window.getLong("ingame_promotion_begin_tick"), 0);
    EXPECT_GT(window.getLong("ingame_promotion_end_tick"), 0);
    EXPECT_LT(window.getLong("outgame_promotion_end_tick"), 0);
    const JsonObject discounts = listed(welcome, "client_skin_discount").at(0);
    EXPECT_EQ(discounts.getJsonArray("discount_hero_skin_id").getInteger(0), 100001);
    // The whole array is compared as text, so a second discounted skin would fail as well.
    EXPECT_EQ(discounts.getJsonArray("discount_castle_skin_id").encode(), "[101]");
    EXPECT_GT(with(listed(welcome, "client_emoticon"), "emoticon_id", 7).getLong("ingame_promotion_end_tick"), 0);

    give(RewardType::cash, 1000);
    const int before = rubies();
    const auto skin = ask(HttpClient::ShopBuy, Skin_InGameDiscount, 100001);
    EXPECT_EQ(synced(skin, "/user/skin/skin").at(0).getInteger("skin_id"), 100001);
    const auto emoticon = ask(HttpClient::ShopBuy, Emoticon_InGame, 7);
    // with() throws when no row has the value, so this checks that the emoticon is among the
    // player's.
    EXPECT_NO_THROW(with(synced(emoticon, "/user/skin/emoticon"), "emoticon_id", 7));
    EXPECT_EQ(resultOf(ask(HttpClient::ShopBuy, Skin_InGameDiscount, 100001)), ALREADY_COMPLETED);
    // The skin costs 280 and the emoticon 60; the refused second skin adds nothing.
    EXPECT_EQ(rubies(), before - 280 - 60);
}

TEST_F(ShopTest, EventCoinsBuyTheWaresOfTheirEvent) {
    // give() takes the amount before the id, so these are 30 coins of event 21. A server::Reward
    // has them the other way round.
    give(RewardType::event_coin, 30, 21);
    const auto bought = ask(HttpClient::ShopBuy, EventCoinShop, 4);
    EXPECT_EQ(granted(bought).getInteger("reward_gold"), 200);
    // Ware 4 costs 20 of the 30 coins.
    EXPECT_EQ(with(synced(bought, "/user/event/coin"), "event_id", 21).getInteger("count"), 10);
}

TEST_F(ShopTest, DailyWaresAreSoldOnceADayAndSlotsUnlockInOrder) {
    const Rows slots = synced(welcome, daily_slots);
    // A set counts a ware offered in two slots once, so six here means six different ones.
    std::set<int> wares;
    for (const JsonObject& slot : slots) wares.insert(slot.getInteger("pid"));
    EXPECT_EQ(wares.size(), 6);
    // Slot 0 is the gift of the day and costs nothing.
    EXPECT_EQ(with(slots, "slot_id", 0).getInteger("payment_amount"), 0);

    const int gold_before = gold(), rubies_before = rubies();
    const auto bought = ask(HttpClient::ProductShop_BuySpecial, 1);
    EXPECT_TRUE(with(synced(bought, daily_slots), "slot_id", 1).getBool("sold_out"));
    // The card received must be the one the slot showed at login, which also relies on the rows
    // coming in the order of their slot_id.
    EXPECT_EQ(rowsOf(granted(bought).getJsonObject("array_reward_card_item")).at(0).getInteger("ref_id"),
              slots[1].getInteger("reward_ref_id"));
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_BuySpecial, 1)), ALREADY_COMPLETED);
    EXPECT_EQ(gold(), gold_before - slots[1].getInteger("payment_amount"));

    // Slot 3 is still locked and cannot be bought from, and slot 4 cannot be unlocked ahead of it.
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_BuySpecial, 3)), INVALID_CONDITION);
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_SlotUnlock, 4)), INVALID_CONDITION);
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_SlotUnlock, 3)), ok);
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_SlotUnlock, 3)), ALREADY_COMPLETED);
    // Unlocking slot 3 cost 50 rubies; the refused tries were free.
    EXPECT_EQ(rubies(), rubies_before - 50);

    pass(Clock::day);
    const auto renewed = ask(HttpClient::RefreshTimeBasedContent, GameConst::TimeBasedContentType::daily_card_shop);
    // With the clock stopped the rest is exactly a day; on a running one some ticks would already
    // be gone.
    EXPECT_EQ(synced(renewed, "/user/shop/dailyproduct").at(0).getLong("remain_next_event_tick"), Clock::day);
    EXPECT_EQ(synced(renewed, "/user/shop/dailypackage").at(0).getLong("next_update_remain_time_tick"), Clock::day);
    // Slot 1 can be bought again after its renewal, and slot 3 stays unlocked from the day before.
    for (const int slot : {0, 1, 3}) EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_BuySpecial, slot)), ok) << slot;

    give(RewardType::gold, 1000);
    give(RewardType::skill_point, 5);
    ask(HttpClient::Upgrade_Skill, GameConst::Skill::ID::skill_id_special_card_buy_count);
    // The upgraded skill allows a second purchase from one slot on the same day, so the third is
    // the first to be refused.
    for (const int result : {ok, ok, int{ALREADY_COMPLETED}})
        EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_BuySpecial, 2)), result);
}

TEST_F(ShopTest, ThePlacesThatOpenLastSellWhatTheirLocksSay) {
    arrange([](server::Dealing& dealing) { server::moveTo(dealing, 1500); });
    // The wares change from day to day, and a single day could fit the locks by luck.
    for (int day = 0; day < 10; ++day) {
        pass(Clock::day);
        // arrange() reads the server's rows directly, so the login gives the server a request of
        // the new day to deal with before that.
        login();
        arrange([](server::Dealing& dealing) {
            const auto cardAt = [&](int place) -> const RefActor& {
                return dealing.server.row<RefActor>(
                    dealing.player.rows.row(daily_slots, place).integer("reward_ref_id"));
            };
            EXPECT_EQ(cardAt(3).tier, 2);
            EXPECT_EQ(cardAt(4).tier, 3);
            EXPECT_EQ(cardAt(5).rarity, GameConst::RefActor::Rarity::unique);
        });
    }
}

// Copies that are of no use would come back as less gold than they cost.
TEST_F(ShopTest, TheDailyShopSellsNoCardsThatAreFullAndAlwaysHasItsGift) {
    const int gift = 0, useful = 102;
    // The first round leaves card 102 as the only useful one. The second fills that too, and then
    // just the gift may remain.
    for (const std::vector<int>& expected : {std::vector{gift, useful}, std::vector{gift}}) {
        arrange([&](server::Dealing& dealing) {
            for (const auto& [id, ware] : dealing.server.rows<RefDailyProductShop>())
                if (ware->reward_type == RewardType::card && std::ranges::count(expected, ware->reward_ref_id) == 0)
                    dealing.player.rows.add(
                        "/user/card", ware->reward_ref_id,
                        server::rowOf({{"ref_id", ware->reward_ref_id}, {"level", 15}, {"count", 1'000'000}}));
        });
        pass(Clock::day);
        std::vector<int> sold;
        // A slot with an amount of 0 has nothing to sell and is left out.
        for (const JsonObject& slot : mine(daily_slots))
            if (slot.getInteger("reward_amount") > 0) sold.push_back(slot.getInteger("reward_ref_id"));
        // Comparing the lists also checks the order, with the gift in front, and that 102 does not
        // fill several slots.
        EXPECT_EQ(sold, expected);
    }
}

TEST_F(ShopTest, TheHighestVipHasAllSlotsThatTheCornerShows) {
    give(RewardType::vip_point, 1'000'000);
    // The slots are drawn at the renewal, so a day has to pass after the rise in level.
    pass(Clock::day);
    EXPECT_EQ(mine(daily_slots).size(), 8);
    // The table finds its values by the hash of their names. The number told there and the rows of
    // the server must agree.
    EXPECT_EQ(design<RefDailyProductShopConfig>().at(hash31("daily_product_shop_slot_size"))->value, 8);
    // Slots count from 0, so 7 is the last of the eight.
    EXPECT_EQ(resultOf(ask(HttpClient::ProductShop_BuySpecial, 7)), ok);
}

// A tap on a ware of any other kind does nothing.
TEST_F(ShopTest, TheGuildShopHasOnlyWaresThatItsSlotsCanSell) {
    using namespace RewardType;
    const std::set<int> kinds{RewardType::gold,  cash, card_ticket, card, unpack_card_pack,
                              honor_player_icon, skin, emoticon};
    // A ware of a kind outside the set fails here with its id.
    for (const auto& [id, ware] : design<RefGuildProductShop>()) EXPECT_TRUE(kinds.contains(ware->reward_type)) << id;
}

TEST_F(ShopTest, AGuildWareIsSoldSoManyTimes) {
    // The player has no guild tokens yet.
    EXPECT_EQ(resultOf(ask(HttpClient::GuildProductShop_Buy, 2)), INVALID_CONDITION);
    give(RewardType::guild_token, 100);
    EXPECT_EQ(resultOf(ask(HttpClient::GuildProductShop_Buy, 3)), INVALID_PARAM);  // for higher castles
    for (const int left : {2, 1, 0}) {
        const JsonObject slot = with(synced(ask(HttpClient::GuildProductShop_Buy, 2), guild_slots), "slot_id", 2);
        EXPECT_EQ(slot.getInteger("remain_purchase_count"), left);
        // purchase_count is the number allowed and stays at 3; remain_purchase_count is the one
        // that falls.
        EXPECT_EQ(slot.getInteger("purchase_count"), 3);
    }
    EXPECT_EQ(resultOf(ask(HttpClient::GuildProductShop_Buy, 2)), REACH_TO_LIMIT);
    // Three purchases at 15 tokens leave 55. That would pay for a fourth, so it was the limit that
    // refused it.
    EXPECT_EQ(mine("/user/coin").at(0).getInteger("guild_token"), 100 - 3 * 15);
}

// Slot 7 has the emoticons.
TEST_F(ShopTest, TheGuildShopNeitherOffersNorSellsALookThatThePlayerHas) {
    // A function and not a value, as the slot's ware changes with each day that passes.
    const auto slot = [this] { return with(mine(guild_slots), "slot_id", 7); };
    give(RewardType::guild_token, 1000);
    // The player gets the very emoticon on offer now, so the slot still shows it but must not sell
    // it.
    give(RewardType::emoticon, 1, slot().getInteger("reward_ref_id"));
    EXPECT_EQ(resultOf(ask(HttpClient::GuildProductShop_Buy, 7)), ALREADY_COMPLETED);

    // With 7 to 11 in hand, 12 is the last emoticon the shop can still offer.
    for (int id = 7; id < 12; ++id) give(RewardType::emoticon, 1, id);
    pass(Clock::day);
    EXPECT_EQ(slot().getInteger("reward_ref_id"), 12);
    EXPECT_EQ(resultOf(ask(HttpClient::GuildProductShop_Buy, 7)), ok);
    pass(Clock::day);
    // After 12 is bought too, nothing is left to offer. The row stays, and a count below zero
    // marks it as empty.
    EXPECT_LT(slot().getInteger("purchase_count"), 0);
}

// Slot 8 has the skins. Another one would take the place of the first for good.
TEST_F(ShopTest, TheGuildShopHasOneSkinForEachActor) {
    constexpr int first_isolde = 100001, second_isolde = 100002;
    // Both skins belong to the same actor, so having the first must keep the second out of the
    // slot.
    give(RewardType::skin, 1, first_isolde);
    // The ware changes by the day, so many days are tried; the first wrong one ends the test.
    for (int day = 0; day < 60; ++day) {
        pass(Clock::day);
        ASSERT_NE(with(mine(guild_slots), "slot_id", 8).getInteger("reward_ref_id"), second_isolde);
    }
}

// ---- draws

TEST_F(ShopTest, PacksAreDrawnForRubiesAndTheirNumberIsRewarded) {
    give(RewardType::cash, 1000);
    const int before = rubies();
    EXPECT_EQ(packsIn(ask(HttpClient::CardPackGacha_Buy, 3, 9)), 9);
    // The reward for ten packs waits until ten are drawn. Nine is no step of the rewards, so it is
    // invalid although nine were drawn.
    EXPECT_EQ(resultOf(ask(HttpClient::CardPackGacha_ACC_Buy_Reward_Receive, 3, 10)), NOT_YET);
    EXPECT_EQ(resultOf(ask(HttpClient::CardPackGacha_ACC_Buy_Reward_Receive, 3, 9)), INVALID_PARAM);

    // Of five levels of the discount, the player's league points let two apply.
    setLeague("cur_point", 250);
    // The skill is written straight into the player's rows at level 5, without paying for
    // upgrades.
    arrange([](server::Dealing& dealing) {
        dealing.player.rows.add("/user/skill", 11, server::rowOf({{"slot_id", 11}, {"ref_id", 11}, {"level", 5}}));
    });
    ask(HttpClient::CardPackGacha_Buy, 3, 1);
    // Nine packs at the full 60 and the tenth at 59 make 599 rubies.
    EXPECT_EQ(rubies(), before - 9 * 60 - 59);

    const auto reward = ask(HttpClient::CardPackGacha_ACC_Buy_Reward_Receive, 3, 10);
    EXPECT_EQ(packsIn(reward), 1);
    EXPECT_EQ(synced(reward, "/user/cardpack/gacha/acc/buy/reward").at(0).getInteger("acc_buy"), 10);
    EXPECT_EQ(resultOf(ask(HttpClient::CardPackGacha_ACC_Buy_Reward_Receive, 3, 10)), ALREADY_COMPLETED);

    // At 60 rubies each, 1 << 30 packs would cost far more than 32 bits hold, so the count itself
    // is refused before the rubies matter.
    const std::tuple<int, int, int> draws[] = {{3, 0, INVALID_PARAM},       {3, -1, INVALID_PARAM},
                                               {3, 1 << 30, INVALID_PARAM}, {2, 1, INVALID_PARAM},
                                               {4, 1, INVALID_CONDITION},   {1, 2, NOT_YET}};
    for (const auto [gacha, count, code] : draws)
        EXPECT_EQ(resultOf(ask(HttpClient::CardPackGacha_Buy, gacha, count)), code) << gacha << " " << count;
}

TEST_F(ShopTest, TheFreePackComesEveryFourHours) {
    const auto first = ask(HttpClient::CardPackGacha_Buy, 1, 1);
    // The full four hours are left because no time passes between the draw and the answer.
    EXPECT_EQ(synced(first, "/user/cardpack").at(0).getLong("free_gacha_remain_tick"), 4 * Clock::hour);
    EXPECT_EQ(resultOf(ask(HttpClient::CardPackGacha_Buy, 1, 1)), NOT_YET);
    // Exactly four hours are enough; the pack does not need a tick more.
    pass(4 * Clock::hour);
    EXPECT_EQ(packsIn(ask(HttpClient::CardPackGacha_Buy, 1, 1)), 1);
}

TEST_F(ShopTest, TheWheelHasItsTurnsADayAndABonusForEveryFifth) {
    EXPECT_EQ(resultOf(ask(HttpClient::RouletteConsume, 1, true)), ok);
    // The turn asked for with true comes once a day; the last line of this test gets it again
    // after a day.
    EXPECT_EQ(resultOf(ask(HttpClient::RouletteConsume, 1, true)), REACH_TO_LIMIT);
    // This counts as the second turn of the day and starts the wait that the next line runs into.
    EXPECT_GT(synced(ask(HttpClient::AdGachaConsume), "/user/ad").at(0).getLong("ad_reward_type_tick"), 0);
    EXPECT_EQ(resultOf(ask(HttpClient::RouletteConsume, 1, false)), NOT_YET);
    // Two turns are done, so counting goes on at 3. The whole division turn / 5 gives 0 for turns
    // 3 and 4, then 1 for 5 and 6.
    for (int turn = 3; turn <= 6; ++turn) {
        pass(Clock::hour);
        const auto turned = ask(HttpClient::RouletteConsume, 1, false);
        EXPECT_EQ(synced(turned, "/user/roulette").at(0).getInteger("bonus_roulette_sequence"), turn / 5);
        // The fifth turn brings the bonus, so it holds at least 200 gold whatever the wheel itself
        // gives.
        if (turn == 5) EXPECT_GE(granted(turned).getInteger("reward_gold"), 200);
    }
    pass(Clock::hour);
    // The hour's wait is over, so the refusal comes from the number of turns a day.
    EXPECT_EQ(resultOf(ask(HttpClient::AdGachaConsume)), REACH_TO_LIMIT);
    pass(Clock::day);
    EXPECT_EQ(resultOf(ask(HttpClient::RouletteConsume, 1, true)), ok);
}

// ---- VIP and the safe box

TEST_F(ShopTest, VipPointsGrowWithDaysInARow) {
    // Daily points need a VIP level, which the player lacks until the 100 points given below.
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Daily_Point)), INVALID_CONDITION);
    EXPECT_EQ(granted(ask(HttpClient::VIP_Point_FirstTime)).getInteger("reward_vip_point"), 5);
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Point_FirstTime)), ALREADY_COMPLETED);
    give(RewardType::vip_point, 100);
    // The points grow with every second day in a row, up to 30 on the seventh and eighth.
    for (const int points : {5, 5, 10, 10, 15, 15, 30, 30}) {
        pass(Clock::day);
        EXPECT_EQ(granted(ask(HttpClient::VIP_Daily_Point)).getInteger("reward_vip_point"), points);
    }
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Daily_Point)), ALREADY_COMPLETED);
    pass(2 * Clock::day);
    // Two days went by since the last claim, so the row is broken and begins again at 1.
    EXPECT_EQ(mine("/user/vip/daily/point").at(0).getInteger("attend_step"), 1);
}

TEST_F(ShopTest, AVipHasOneRewardADayAndOneForEachLevel) {
    // 100 points make level 1, so the rewards of level 2 are still out of reach.
    give(RewardType::vip_point, 100);
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Get_Daily_Reward, 2)), INVALID_CONDITION);
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Get_Special_Reward, 2)), INVALID_CONDITION);
    EXPECT_EQ(packsIn(ask(HttpClient::VIP_Get_Daily_Reward, 1)), 1);
    give(RewardType::vip_point, 400);
    // The 400 points bring level 2, but the daily reward is one for all levels and level 1 has
    // used up today's.
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Get_Daily_Reward, 2)), ALREADY_COMPLETED);
    // The special reward of level 1 can still be fetched after the rise to level 2.
    EXPECT_EQ(packsIn(ask(HttpClient::VIP_Get_Special_Reward, 1)), 1);
    pass(Clock::day);
    EXPECT_EQ(packsIn(ask(HttpClient::VIP_Get_Daily_Reward, 2)), 2);
    // Unlike the daily reward, the special one does not come back with a new day.
    EXPECT_EQ(resultOf(ask(HttpClient::VIP_Get_Special_Reward, 1)), ALREADY_COMPLETED);
}

// 24 gold an hour at the first level
TEST_F(ShopTest, TheSafeBoxFillsUpToItsHours) {
    // A new player's box starts with one hour already in it, so it can be emptied at once for 24
    // gold.
    EXPECT_EQ(synced(welcome, "/user/safebox").at(0).getLong("elpased_event_tick"), Clock::hour);
    EXPECT_EQ(granted(ask(HttpClient::SafeBox_Get_Gold)).getInteger("reward_gold"), 24);
    // Less than an hour's worth has gathered since, so there is nothing to take yet.
    EXPECT_EQ(resultOf(ask(HttpClient::SafeBox_Get_Gold)), NOT_YET);
    pass(Clock::day);
    // Of the 24 hours just eight count, as the box is full by then: 192 gold.
    EXPECT_EQ(granted(ask(HttpClient::SafeBox_Get_Gold)).getInteger("reward_gold"), 8 * 24);
}

}  // namespace
}  // namespace tarnhold
