/*
 * Plays quests from counted progress to claimed reward, across the change of day, failed claims
 * and delayed answers. Progress exists twice in a quest, as p_cur and as c_p_cur; the cases raise
 * the latter directly or through the update calls, then let the user data send it and look at both
 * the quest and the screen. Claims start at the first row of the open list, where a finished quest
 * is expected.
 */
#include "refdata/store/RefDataManager.h"
#include "support/Journey.h"
#include "ui/framework/Kit.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/lobby/quests/UINewQuest.h"
#include "ui/lobby/quests/UINewQuest_Item.h"
#include "ui/shared/UIRewardRoot.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/quests/QuestManager.h"

namespace tarnhold {
namespace {

struct Quests : support::Journey {
    // The last of the list, so that finishing it changes the order.
    Shared<UserQuest> finishLastQuest() {
        Shared<UserQuest> last;
        // Picks the gold quest with the highest ref_id, whatever order the dictionary has. At
        // least one quest paid in gold must exist, as the result is used at once.
        for (const auto& [slot, quest] : userData().quest_manager()->dic_user_quest)
            if (quest->reward_type == GameConst::RewardType::gold && (!last || quest->ref_id > last->ref_id))
                last = quest;
        last->c_p_cur = last->p_goal;
        // Has to follow the change of c_p_cur, since this call is what acts on the raised count;
        // settling lets its effects finish before the caller looks.
        userData().checkNUpdateNewQuest();
        settle();
        return last;
    }

    Ref<UINewQuest_Item> openQuests() {
        tap(UIAccount::instance()->node()->find("menu"));
        tapText("QUEST_LIST_TITLE");
        return firstRow();
    }

    // Looks the row up anew at each call, because a claim reorders the list and a row kept from
    // before may stand elsewhere.
    Ref<UINewQuest_Item> firstRow() { return waitFor<UINewQuest>()->lsr_mission->rows().at(0)->get<UINewQuest_Item>(); }
};

TEST_F(Quests, AFinishedOneComesFirstAndItsGoldIsCountedAsItLands) {
    enterLobby();
    const Shared<UserQuest> quest = finishLastQuest();
    waitFor("its banner", [&] { return sees(UINewQuest_Item::describe(*quest)); }, 5);
    const std::int64_t gold = userData().game_data()->gold;
    const int reward = quest->reward_amount;

    const Ref<UINewQuest_Item> row = openQuests();
    ASSERT_EQ(row->user_quest(), quest);
    touch(row->tr_reward_base[1]);
    waitFor("the flight", UIRewardRoot::isFlying);
    // The data has the whole reward while the icons still fly, but the bar must show the old sum.
    // With 1000 gold and a reward of 50, the data says 1050 and the bar 1,000 until the count
    // ends.
    EXPECT_EQ(userData().game_data()->gold, gold + reward);
    EXPECT_EQ(UIAccount::instance()->gold->text, numberText(gold, "N0"));

    waitFor("the end of the count", [] { return !UIAccount::instance()->awaitsMoney(); }, 5);
    EXPECT_EQ(UIAccount::instance()->gold->text, numberText(gold + reward, "N0"));
    EXPECT_NE(firstRow()->user_quest(), quest);
    EXPECT_FALSE(userData().quest_manager()->has_rewardable());
}

TEST_F(Quests, TheBoardStopsPromisingRewardsThatANewDayHasTaken) {
    enterLobby();
    constexpr int of_the_day = 101;
    const Shared<UserQuest> quest = userData().quest_manager()->getQuest(of_the_day);
    quest->c_p_cur = quest->p_goal;
    userData().checkNUpdateNewQuest();
    settle();
    EXPECT_TRUE(sees("EXPEDITION_QUEST_REWARD_BTN"));
    // 86400 seconds are 24 hours, so the day changes whatever the hour at which the case started.
    pass(TimeSpan::fromSeconds(86400));
    waitFor("the quests of the new day", [&] { return !userData().quest_manager()->has_rewardable(); }, 5);
    frame();
    EXPECT_FALSE(sees("EXPEDITION_QUEST_REWARD_BTN"));
}

TEST_F(Quests, WhatWasCountedInAnOutageEndsWithItsDay) {
    enterLobby();
    constexpr int of_the_day = 101;
    const Shared<UserQuest> quest = userData().quest_manager()->getQuest(of_the_day);
    quest->c_p_cur = quest->p_goal;
    // The day passes before the count is handed over, so progress of yesterday meets the quest of
    // today. Both counts must be zero, or the new quest would begin as finished.
    pass(TimeSpan::fromSeconds(86400));
    userData().checkNUpdateNewQuest();
    settle();
    EXPECT_EQ((std::pair{quest->p_cur, quest->c_p_cur}), std::pair(0, 0));
}

TEST_F(Quests, AnOpenListShowsThoseOfTheNewDay) {
    enterLobby();
    openQuests();
    pass(TimeSpan::fromSeconds(86400));
    wait(3);
    // The list stays open over the change of day and is only scrolled, so the new quest has to
    // appear without reopening the screen.
    turnWheel(UINewQuest::instance()->lsr_mission->node(), 8);
    constexpr int with_hero = 2;  // the slot of a quest that is another one each day
    for (const auto& [slot, quest] : userData().quest_manager()->dic_user_quest)
        if (slot == with_hero) EXPECT_TRUE(sees(UINewQuest_Item::describe(*quest)));
}

// The first answer tells of less than has been counted by then, and the second request arrives last.
TEST_F(Quests, CountWhatHappensWhileAnswersAreUnderWay) {
    enterLobby();
    constexpr int for_raised_cards = 403;
    const Shared<UserQuest> quest = userData().quest_manager()->getQuest(for_raised_cards);
    const int before = quest->p_cur;
    userData().updateNewQuestUpgradeCard(1);
    // Applies to the request that comes next, so it must stand between the first and the second
    // count.
    network().next(robot::WatchedNetwork::Mishap::stalls);
    userData().updateNewQuestUpgradeCard(1);
    waitFor("the first answer", [&] { return quest->p_cur == before + 1; });
    userData().updateNewQuestUpgradeCard(1);
    wait(0.5);
    network().release();
    settle();
    // Three counts of one each: p_cur passes before + 1 with the first answer and must end at
    // before + 3. An older answer that overwrote later counts would leave it lower.
    EXPECT_EQ(quest->p_cur, before + 3);
}

TEST_F(Quests, ARefusedClaimIsToldAndCanBeMadeAgain) {
    enterLobby();
    finishLastQuest();
    const Ref<UINewQuest_Item> row = openQuests();
    refuseNext(2);
    tap(row->tr_reward_base[1]);
    EXPECT_TRUE(sees(uiText("ERROR_SERVER_RESPONSE_FAIL", 2)));
    EXPECT_TRUE(userData().quest_manager()->has_rewardable());

    // The row is fetched again after the refusal, and the same quest must still be there to claim.
    tap(firstRow()->tr_reward_base[1]);
    EXPECT_FALSE(userData().quest_manager()->has_rewardable());
}

}  // namespace

}  // namespace tarnhold
