/*
 * Runs handlers that the test writes itself as requests of the game server, and judges them by the
 * answers: synced() reads the changed rows and granted() the rewards to show. Time is moved by
 * hand with pass(), so countdowns and the change of day can be tried at once.
 */
#include "Playing.h"
#include "refdata/shop/RefShop.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
namespace RewardType = GameConst::RewardType;

// What all requests of the game server have in common, tried with lines of the test's own.
struct DealingTest : Playing {};

TEST_F(DealingTest, ARefusedRequestLeavesThePlayerUnchanged) {
    const int gold = synced(welcome, "/user/game").at(0).getInteger("gold");
    const auto greedy = serve([&](server::GameCall& call) {
        // Taking exactly the gold there is works by itself. The cash that follows is refused, and
        // that has to bring the gold back.
        pay(call, RewardType::gold, gold);
        pay(call, RewardType::cash, 1'000'000);
    });
    EXPECT_EQ(greedy.error_code(), NOT_ENOUGH_CASH);

    const auto gifts = serve([](server::GameCall& call) {
        grant(call, {RewardType::gold, 0, 5});
        grant(call, {RewardType::card, 100, 3});
        grant(call, {RewardType::gold, 0, 7});
    });
    // 5 + 7 = 12 on top of the old gold. Had the refused payment stayed, only 12 would be left.
    EXPECT_EQ(synced(gifts, "/user/game").at(0).getInteger("gold"), gold + 12);
    EXPECT_EQ(granted(gifts).getInteger("reward_gold"), 12);
    EXPECT_EQ(rowsOf(granted(gifts).getJsonObject("array_reward_card_item")).at(0).getInteger("actual_count"), 3);
}

TEST_F(DealingTest, TimesCountDownAndEachDayBeginsOnce) {
    int days = 0;
    arrange([&](server::Dealing& dealing) {
        dealing.server.on_new_day.push_back([&](server::Dealing&) { ++days; });
        dealing.player.game().countDown("left", dealing.now() + 3 * Clock::hour);
    });
    const auto left = [&] { return synced(login(), "/user/game").at(0).getLong("left"); };
    pass(Clock::hour);
    // 3 hours less the one that has passed; the minute allows for the time the test itself takes.
    EXPECT_NEAR(left(), 2 * Clock::hour, Clock::minute);
    EXPECT_EQ(days, 0);
    pass(Clock::day);
    news();
    // 25 hours are more than the 3, and the rest stops at 0 instead of going below it.
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(days, 1);
}

TEST_F(DealingTest, TheServerReadsTheTablesThatItPushes) {
    EXPECT_EQ(design<RefShop>().at(2)->amount, 420);
}

}  // namespace
}  // namespace tarnhold
