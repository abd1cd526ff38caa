/*
 * Plays the chests through the lobby's own buttons and reads the outcome from box states, summary
 * labels and the player's data. Where a test compares a balance or a card count, the first reading
 * is taken before the taps that change it. Two tests leave the chest aside and hand made-up
 * rewards straight to the show, so they control ids and amounts exactly. The price rule needs no
 * lobby and is checked as a plain function.
 */
#include "core/constants/NetConst.h"
#include "robot/Collector.h"
#include "support/Journey.h"
#include "ui/collection/CollectionKit.h"
#include "ui/collection/cards/UINewCardInfo.h"
#include "ui/collection/packs/OpenCardPack_CardItem.h"
#include "ui/collection/packs/UIBattleCardPackInfo.h"
#include "ui/collection/packs/UIBattleRewardBox.h"
#include "ui/modes/tab/UIMainBattle3.h"
#include "userdata/rewards/RewardDataSetForClient.h"

namespace tarnhold {
namespace {

using namespace collection;
using namespace robot::collector;
using Phase = UINewOpenCardPack::OpenPhase;

struct Chests : support::Journey {
    static Ref<UINewOpenCardPack> show() { return UINewOpenCardPack::instance(); }

    static int copiesOwned() {
        int copies = 0;
        for (const auto& card : userData().card_list()) copies += card->count;
        return copies;
    }

    int copiesInSummary() {
        int copies = 0;
        // One character stands before the number and is cut off, because std::stoi throws when the
        // text doesn't begin with a number.
        for (const auto& cell : all<OpenCardPack_ResultItem>(show()->layoutGroup))
            copies += std::stoi(cell->txt_card_count->text.substr(1));
        return copies;
    }
};

TEST_F(Chests, UnlockAndOpenCardByCard) {
    enterLobby();
    const int before = copiesOwned();
    openFirstChest(*this);
    tapUntil(*this, Phase::Complete_Product);
    EXPECT_GT(copiesOwned(), before);
    // The summary has to add up to what the account gained, so a card listed twice or left out
    // makes the two sides differ.
    EXPECT_EQ(copiesInSummary(), copiesOwned() - before);
    tap(show()->btn_screen);
    EXPECT_FALSE(show()->isOpen());
    EXPECT_TRUE(firstChest()->is_empty());
}

TEST_F(Chests, AreShownThoughTheirModelCantBeDownloaded) {
    enterLobby();
    // The cut comes before the first tap, so the info window has to open and accept the unlock
    // without anything from that path.
    network().cut("/assets/");
    tap(firstChest()->btn);
    waitFor<UIBattleCardPackInfo>();
    settle();
    tapText("COLLECTION_START_UNLOCK");
    EXPECT_EQ(firstChest()->box_state(), UIBattleRewardBoxItem::BoxState::in_release);
}

TEST_F(Chests, OpenEarlyForRubiesAndAreSkippedThrough) {
    enterLobby();
    tap(firstChest()->btn);
    tapText("COLLECTION_START_UNLOCK");
    const auto rubies = userData().game_data()->Cash();
    // Read while the box is being released and before the refused attempt. The last check expects
    // exactly one price to be gone, so a charge for the refused attempt would show there.
    const int price = std::stoi(firstChest()->txt_payment_amount->text);

    tap(firstChest()->btn);
    refuseNext(NetConst::ErrorCode::CHALLENGE_SEASON_CHANGED);
    tapText("COLLECTION_OPEN_NOW");
    if (UIPopupRoot::newest()) confirm();
    EXPECT_EQ(firstChest()->box_state(), UIBattleRewardBoxItem::BoxState::in_release);

    tap(firstChest()->btn);
    tapText("COLLECTION_OPEN_NOW");
    waitFor<UINewOpenCardPack>();
    // The condition touches the screen at each poll, and those touches are what skip the cards
    // until the summary is reached.
    waitFor("the summary", [&] {
        touch(show()->btn_screen->node());
        return show()->phase() == Phase::ShowResult;
    });
    wait(1);
    back();
    EXPECT_EQ(userData().game_data()->Cash(), rubies - price);
}

TEST_F(Chests, CanBeStartedAsSoonAsTheOneBeforeIsReady) {
    enterLobby();
    tap(firstChest()->btn);
    tapText("COLLECTION_START_UNLOCK");
    tap(UIMainBattle3::instance()->reward_cardpack->items.at(1)->btn);
    EXPECT_TRUE(sees("COLLECTION_ANOTHER_OPENS"));
    pass(TimeSpan::fromSeconds(9 * 3600));
    wait(2);
    EXPECT_FALSE(sees("COLLECTION_ANOTHER_OPENS"));
    tapText("COLLECTION_START_UNLOCK");
    EXPECT_EQ(UIMainBattle3::instance()->reward_cardpack->items.at(1)->box_state(),
              UIBattleRewardBoxItem::BoxState::in_release);
}

TEST_F(Chests, ThatAreUnknownOrEmptyDontStopTheShow) {
    enterLobby();
    const auto rewards = makeShared<RewardDataSetForClient>();
    int closed = 0;
    EXPECT_FALSE(show()->ShowOpenPacks(rewards, [&] { ++closed; }));

    const auto unknown_card = makeShared<RewardDataSetForClient>();
    unknown_card->array_reward_card_item = {{987'654, 3, 3}};
    // Three packs in one show: an id without a pack, a known pack with nothing in it, and a known
    // pack whose card id doesn't exist.
    rewards->array_card_pack_unpack_result = {{9999, {}}, {1, {}}, {1, {unknown_card}}};
    expectError("Unknown Cardpack Exception 9999");
    EXPECT_TRUE(show()->ShowOpenPacks(rewards, [&] { ++closed; }));
    // Checking the counter before each pack proves that the callback neither came from the refused
    // empty call above nor comes between packs. It runs once, after the third.
    for (int pack = 0; pack < 3; ++pack) {
        EXPECT_EQ(closed, 0);
        tapUntil(*this, Phase::Complete_Product);
        tap(show()->btn_screen);
    }
    EXPECT_EQ(closed, 1);
}

TEST_F(Chests, ListTheCopiesThatDidntBecomeGold) {
    enterLobby();
    const auto cards = makeShared<RewardDataSetForClient>(), rewards = makeShared<RewardDataSetForClient>();
    const auto& owned = userData().card_list();
    // The third number is the copies kept and the fourth the gold paid: 2 + 0 gives the 2 copies
    // in the summary, 30 + 30 the 60 on the payment label.
    cards->array_reward_card_item = {{owned.at(0)->ref_id, 5, 2, 30}, {owned.at(1)->ref_id, 3, 0, 30}};
    rewards->array_card_pack_unpack_result = {{1, {cards}}};
    show()->ShowOpenPacks(rewards, {});
    tapUntil(*this, Phase::Complete_Product);
    EXPECT_EQ(copiesInSummary(), 2);
    EXPECT_EQ(show()->item_payment_result[0]->txt_count->text, "60");
}

TEST(ChestPrice, CountsEachIntervalThatHasBegun) {
    const IBattlePack terms{.payment_cost = 6, .cost_interval = 10};
    // The interval is in minutes and a begun one counts in full: 570 s and 600 s are one interval
    // and cost 6, 601 s begins a second and costs 12. Zero and negative times cost nothing.
    for (const auto& [seconds, price] : {std::pair(-5, 0), {0, 0}, {570, 6}, {600, 6}, {601, 12}})
        EXPECT_EQ(UIBattleCardPackInfo::CalcuatePaymentForImmediateOpen(TimeSpan::fromSeconds(seconds), terms), price)
            << seconds;
}

}  // namespace
}  // namespace tarnhold
