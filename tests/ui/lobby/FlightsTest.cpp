/*
 * Checks the flights that carry rewards across the screen: when they lock it, when their end
 * actions run, and what the counters show meanwhile. Flights start either one by one through Show
 * or as a whole claim through present, and UIRewardRoot holds their state for all tests here.
 * Several tests change the client's gold directly, so they take the change back at the end to
 * agree with the server again. The waits are part of the checks, since they place each look before
 * or after a landing.
 */
#include "core/constants/GameConst.h"
#include "support/Journey.h"
#include "ui/collection/deck/UIDeck_SlotRow_Item.h"
#include "ui/collection/packs/UINewOpenCardPack.h"
#include "ui/framework/Kit.h"
#include "ui/framework/views/UIEmoticon.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/player/UserGameData.h"
#include "userdata/rewards/RewardDataSetForClient.h"
#include "userdata/skins/EmoticonManager_Client.h"

namespace tarnhold {
namespace {

struct RewardFlights : support::Journey {
    // Collects one letter per end action in the order they run, so a single comparison reveals an
    // action that is skipped, repeated or out of turn.
    std::string ended;

    // From a node that is gone before the flight begins.
    static void send(int reward_type, int amount, bool with_lock, UIRewardRoot::Action end, int ref_id = 0) {
        // The node is destroyed right after Show returns, so a flight has to get by without its
        // starting node from then on.
        const Ref<Node> from = Node::make("from");
        UIRewardRoot::Show({reward_type, ref_id, amount, from}, 1, with_lock, {.end = std::move(end)});
        destroy(from);
    }

    // The action writes into this fixture through the captured pointer, so it must not run after
    // the test has ended.
    UIRewardRoot::Action mark(char letter) {
        return [this, letter] { ended += letter; };
    }

    // The extra second gives what follows the last landing time to finish before the lock is
    // looked at.
    void waitForLanding() {
        waitFor("the last flight", [] { return !UIRewardRoot::isFlying(); });
        wait(1);
        EXPECT_FALSE(UIScreenLock::isShown());
    }
};

TEST_F(RewardFlights, EachEndsOnceInItsTurnAndLeavesTheScreenFree) {
    using Kind = std::pair<int, int>;  // type and amount
    enterLobby();
    char letter = 'a';
    // Makes eight flights, a to d with the lock and e to h without it. The kind none and the
    // amount 0 are among them because a flight with nothing to show must still run its end action.
    for (const bool with_lock : {true, false})
        for (const auto& [type, amount] :
             {Kind{GameConst::RewardType::gold, 8}, Kind{GameConst::RewardType::none, 1},
              Kind{GameConst::RewardType::skill_point, 3}, Kind{GameConst::RewardType::guild_token, 0}})
            send(type, amount, with_lock, mark(letter++));
    // The ninth flight leaves no letter itself but sends a tenth from within its end action. The
    // final mark therefore shows that a flight begun while another is ending still gets its turn.
    send(GameConst::RewardType::guild_token, 2, true,
         [this] { send(GameConst::RewardType::skill_point, 1, true, mark('!')); });

    wait(0.2);
    EXPECT_TRUE(UIScreenLock::isShown());
    // The lock is taken away while flights are still waiting. They must go on to the last one all
    // the same, and the lock must not be left standing after them.
    UIScreenLock::Hide();  // as any answer of the server may
    waitForLanding();
    EXPECT_EQ(ended, "abcdefgh!");
}

TEST_F(RewardFlights, HoldTheScreenForAboutASecondHoweverLargeTheyAre) {
    enterLobby();
    send(GameConst::RewardType::gold, 5000, true, {});
    // The lock is bracketed in time: still there after 0.8 seconds and gone after 0.8 + 0.3 = 1.1,
    // even for an amount of 5000.
    wait(0.8);
    EXPECT_TRUE(UIScreenLock::isShown());
    wait(0.3);
    EXPECT_FALSE(UIScreenLock::isShown());
}

TEST_F(RewardFlights, ThoseOfOneClaimSoonFreeTheScreenAndACounterWaitsForItsOwn) {
    enterLobby();
    const Ref<UIAccount> bar = UIAccount::instance();
    const Ref<Node> from = Node::make("from");
    const std::string before = bar->gold->text;
    // The balance rises before the flight starts, so the counter has to hold back the 500 until
    // its own reward lands.
    userData().game_data()->gold += 500;
    using Reward = UIRewardRoot::MoveInfo;
    start(bar, UIRewardRoot::present(
                   {Reward(GameConst::RewardType::skill_point, 0, 3, from),
                    Reward(GameConst::RewardType::cash, 0, 3, from), Reward(GameConst::RewardType::gold, 0, 500, from)},
                   {}));
    // At 0.7 seconds the screen is locked and the gold, third in the claim, is not yet counted. At
    // 0.7 + 0.4 = 1.1 the lock is gone, so three rewards together hold the screen no longer than
    // one large flight.
    wait(0.7);
    EXPECT_TRUE(UIScreenLock::isShown());
    EXPECT_EQ(bar->gold->text, before);
    wait(0.4);
    EXPECT_FALSE(UIScreenLock::isShown());
    waitFor("the end of the count", [&] { return !bar->awaitsMoney(); });
    EXPECT_EQ(bar->gold->text, grouped(userData().game_data()->gold));
    userData().game_data()->gold -= 500;  // as the server has it
    ++userData().game_data()->revision;
}

TEST_F(RewardFlights, WhatIsInTheAirIsLeftOutWhateverElseHappens) {
    enterLobby();
    const Ref<UIAccount> bar = UIAccount::instance();
    UserGameData& game = *userData().game_data();
    const std::int64_t before = game.gold;
    // Adds the gold and sends its flight in one step, so what the counter leaves out matches what
    // is in the air.
    const auto earn = [&](int amount) {
        game.gold += amount;
        send(GameConst::RewardType::gold, amount, false, {});
    };
    earn(100);
    wait(0.2);
    earn(50);
    game.gold -= 30;  // a purchase meanwhile
    ++game.revision;
    wait(0.1);
    // The 100 and the 50 are both still flying, so only the purchase shows: before - 30. After
    // both land it is before + 100 + 50 - 30, which is before + 120.
    EXPECT_EQ(bar->gold->text, grouped(before - 30));
    waitFor("both", [&] { return !bar->awaitsMoney(); });
    EXPECT_EQ(bar->gold->text, grouped(before + 120));

    earn(70);
    wait(0.2);
    // The 70 are still in the air here. A reset has to give them up to the counter at once, and
    // the frame after it lets the bar draw the full balance.
    UIRewardRoot::instance()->reset();
    frame();
    EXPECT_FALSE(bar->awaitsMoney());
    EXPECT_EQ(bar->gold->text, grouped(game.gold));
    game.gold = before;  // as the server has it
    ++game.revision;
}

TEST_F(RewardFlights, AllPacksOfARewardOpenOnceAndTogetherLeadToWhatThePlayerHas) {
    using namespace GameConst::RewardType;
    enterLobby();
    const auto rewards = makeShared<RewardDataSetForClient>();
    for (const int pack : {1, 2}) {
        const auto contents = makeShared<RewardDataSetForClient>();
        contents->reward_gold = 10;
        contents->array_reward_card_item = {{102, 5, 0, 5}};  // copies that became gold
        rewards->array_card_pack_unpack_result.push_back({pack, {contents}});
        // Pack 1 is entered both as an unpacked pack and as a ticket with the same contents, which
        // makes three openings out of two packs.
        if (pack == 1) rewards->array_card_ticket.push_back({pack, contents});
    }
    const Ref<Node> from = Node::make("from");
    start(UIAccount::instance(),
          UIRewardRoot::present(
              {{unpack_card_pack, 1, 1, from}, {card_ticket, 1, 1, from}, {unpack_card_pack, 2, 1, from}}, rewards));
    const auto counted = [] { return UINewOpenCardPack::instance()->prepare_data.typed_amount[gold]; };
    // Each opening is worth 15 gold, 10 from reward_gold and 5 from the copies, so the count
    // starts 3 * 15 = 45 below the balance and must reach it exactly.
    EXPECT_EQ(counted(), userData().game_data()->gold - 45);
    int chests = 0;
    for (bool was_closed = false; UINewOpenCardPack::isShown(); wait(0.3)) {
        const bool is_closed = sees("GACHA_PROD_OPEN_LB");
        // Counts a chest only when the closed state begins. The exchange returns the state of the
        // round before, so rounds of closed, closed, open, closed give two chests and not three.
        if (!std::exchange(was_closed, is_closed) && is_closed) ++chests;
        touch(UINewOpenCardPack::instance()->node());
    }
    EXPECT_EQ(chests, 3);
    EXPECT_EQ(counted(), userData().game_data()->gold);
}

TEST_F(RewardFlights, ACardFliesAsItselfAndAnEmoticonWithItsModel) {
    enterLobby();
    const Ref<UIRewardRoot> flights = UIRewardRoot::instance();
    const Shared<CardItem> card = userData().card_list().back();
    send(GameConst::RewardType::card, 5, true, {}, card->ref_id);
    // The tile exists only during the flight, so it is polled for and not looked up once. The
    // check for an empty list comes first because front needs an element.
    waitFor("the card", [&] {
        const auto flying = all<UIDeck_SlotRow_Item>(flights);
        return !flying.empty() && flying.front()->txt_name->text == card->name();
    });
    waitForLanding();

    const int emoticon = EmoticonManager_Client::instance()->aquried_array().front()->emoticon_id();
    send(GameConst::RewardType::emoticon, 1, true, {}, emoticon);
    waitFor("the emoticon", [&] { return !all<UIEmoticon>(flights).empty(); });
    waitForLanding();
}

TEST_F(RewardFlights, AResetEndsThemWithoutTheirActionsAndTheNextOneFlies) {
    enterLobby();
    // Both flights are cut off after 0.2 seconds. Neither may add its letter later, not even while
    // the flight of c is waited for, so the result is c alone.
    for (const char letter : {'a', 'b'}) send(GameConst::RewardType::skill_point, 5, true, mark(letter));
    wait(0.2);
    UISingletonFactory::reset();
    EXPECT_FALSE(UIScreenLock::isShown());

    send(GameConst::RewardType::skill_point, 1, true, mark('c'));
    waitForLanding();
    EXPECT_EQ(ended, "c");
}

}  // namespace
}  // namespace tarnhold
