/*
 * Checks a player's progress: skills, quests, story missions, timed pack bonuses and the
 * conditions of a replay search. Most tests place the server's rows just at a threshold, fetch or
 * log in, and compare what the hub derives from them. The fixture also stands in for the screen
 * that shows quest banners and records each one.
 */
#include "core/constants/PrefKeys.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefHero.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefQuest.h"
#include "support/LoggedIn.h"
#include "userdata/growth/SkillManager_Client.h"
#include "userdata/honor/InfoCollecterClient.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/ReplaySearch.h"
#include "userdata/quests/QuestManager_Client.h"
#include "userdata/rewards/UserBuffManager_Client.h"

namespace tarnhold {
namespace {

struct Growth : support::LoggedIn {
    // Keeps the progress a banner starts from, or -1 if it has none, and the progress at the time
    // of the call.
    void SpawnNewNotiBanner(const Shared<UserQuest>& quest, float, std::optional<int> from) override {
        banners.emplace_back(from.value_or(-1), quest->p_cur);
    }
    std::vector<std::pair<int, int>> banners;
};

TEST_F(Growth, ASkillIsLearnedAndFallsUnderPenalty) {
    constexpr int id = GameConst::Skill::ID::skill_id_match_card_pack;
    std::optional<int> result;
    // Clears the last result first, so an old answer can't pass for the new one. If no answer
    // comes, the result stays empty and the comparison fails.
    const auto upgrade = [&] {
        result.reset();
        hub.callUserSkillProtocolUpdate(id, [&](int code) { result = code; });
        world.waitFor([&] { return result.has_value(); });
        return result;
    };
    EXPECT_EQ(upgrade(), SkillManager_Client::call_result_failed_need_point);

    const auto second = SkillExtensionClass::GetSkillLevel(id, 2);
    give(GameConst::RewardType::skill_point, 1000);
    arrange([&](server::Dealing& dealing) {
        // Exactly the points that level 2 asks for, so that losing a single one later puts it
        // under penalty.
        dealing.player.rows.row("/user/league").set("cur_point", second->league_point);
    });
    fetchNews();
    for (int level = 1; level <= 2; ++level) EXPECT_EQ(upgrade(), SkillManager_Client::call_result_succeeded);
    EXPECT_FLOAT_EQ(hub.getUserSkillCurrentLevel_ValueRate(id, true), 1 + second->value);

    // With one point too few the learned level 2 stays but is penalised, and level 1 is what
    // counts.
    --hub.league()->cur_point;
    EXPECT_EQ(hub.getUserSkillData(id)->upgrade_state(), GameConst::Skill::State::penalty);
    EXPECT_EQ(hub.getUserSkillCurrentLevel(id), 1);
    EXPECT_FLOAT_EQ(hub.getUserSkillCurrentLevel_OriValue(id, false), second->value);
}

TEST_F(Growth, LobbyQuestsAreCountedSentAndAnnouncedByQuarters) {
    const auto design =
        firstRow<RefQuest>([](const RefQuest& quest) { return quest.cli_type == QuestClientType::UpgradeCard; });
    const int slot = rowsIn(hub.quest_manager()->dic_quest()).at(1)->slot_id;
    arrange([&](server::Dealing& dealing) {
        server::SyncRow& row = dealing.player.rows.row("/user/quest", slot);
        row.set("ref_id", design->id);
        row.set("p_cur", 30);
        row.set("p_goal", 100);
    });
    loginAgain();
    const auto quest = hub.quest_manager()->getQuest(slot);
    // From 30 the steps lead to 40, 60 and 61. INT_MAX then has to stop at the goal of 100 without
    // overflowing the sum.
    for (const auto& [count, reached] : {std::pair(10, 40), {20, 60}, {1, 61}, {INT_MAX, 100}}) {
        hub.directCallUpdateNewQuestOutGame(design->cli_type, count);
        hub.checkNUpdateNewQuest();  // both answers tell of it
        ASSERT_TRUE(world.waitFor([&] { return quest->p_cur == reached; }));
    }
    fetchNews();
    // This quest starts at 30, so the filter can't remove any of its own banners.
    std::erase_if(banners,
                  [](const auto& banner) { return banner.first < 30; });  // of other quests that count the same
    // A banner comes only when a quarter is crossed: 30 to 40 and 60 to 61 stay within one, 40 to
    // 60 passes 50. The last step passes 75 and reaches 100, but makes a single banner.
    EXPECT_EQ(banners, (std::vector<std::pair<int, int>>{{40, 60}, {61, 100}}));
    EXPECT_TRUE(hub.quest_manager()->has_rewardable());
}

TEST_F(Growth, AQuestNamesACardThatMatchesHaveToUnlock) {
    for (int day = 0; day < 100; ++day) {
        // The stored choice is cleared each time, so that every round has to pick a card anew.
        LocalPref::setIntPrivate(Const::PrefID_RandomSelectCard_Quest, 0);
        ASSERT_GT(RefActor::GetActor(QuestManager_Client::getRandomMyUnitCard())->tier, 0);
    }
}

TEST(Quests, OnlyTheEmptyMaskTakesMatchTypesWithoutABit) {
    RefQuest quest;
    quest.match_type_mask = GameConst::MatchType::BitMask::ranked;
    EXPECT_TRUE(QuestExtention::checkQuestType(quest, GameConst::MatchType::ranked));
    // Arena has no bit in the mask, so a mask that names ranked shuts it out, while 0 lets it in.
    EXPECT_FALSE(QuestExtention::checkQuestType(quest, GameConst::MatchType::arena));
    quest.match_type_mask = 0;
    EXPECT_TRUE(QuestExtention::checkQuestType(quest, GameConst::MatchType::arena));
    EXPECT_EQ(QuestExtention::getMissionProgressRate(UserQuest()), 0);
}

TEST(StoryMissions, CountWhatTheirConditionsName) {
    HonorMatchRecord match;
    match.hero_ref_id = {1000, 1001};
    match.match_type = GameConst::MatchType::guildship_casual;
    match.is_win = match.sudden_death_mode = true;
    match.hero_action_info[0].killed_units = {{5, 2}, {6, 3}};
    match.use_emotion_info[1].AddCount(10);
    // Each row gives a mission's type and conditions and the amount expected. For type 30 the
    // first condition picks a killed unit: 0 takes them all, 2 + 3 = 5, and 6 takes only its own
    // 3. For type 7 the condition must equal the 44 passed below, which yields the 6 beside it.
    const struct {
        int type, cond1, cond2, cond3, amount;
    } cases[] = {{3, 5, 0, 0, 1},  {3, 11, 0, 0, 0}, {7, 44, 0, 0, 6}, {7, 45, 0, 0, 0},    {10, 9, 1, 1001, 1},
                 {10, 9, 2, 0, 0}, {17, 0, 2, 0, 1}, {17, 0, 2, 2, 0}, {17, 1002, 1, 0, 0}, {18, 0, 0, 0, 1},
                 {30, 0, 0, 0, 5}, {30, 6, 0, 0, 3}, {30, 0, 1, 0, 0}, {32, 0, 0, 0, 0}};
    for (const auto& row : cases) {
        RefHonorStoryMission mission;
        mission.hero_ref_id = 1000;
        mission.type = row.type;
        mission.cond1 = row.cond1;
        mission.cond2 = row.cond2;
        mission.cond3 = row.cond3;
        EXPECT_EQ(storyProgress(mission, match, {7, 44, 6}, 1), row.amount) << row.type << " " << row.cond1;
    }
}

TEST_F(Growth, ThePackBonusShownIsTheOneThatEndsOrBeginsFirst) {
    welcome = login();
    welcome.put("client_buff_card_pack", R"({"c":["id","schedule_begin_time_ticks","schedule_end_time_ticks"],"r":[
        [1,[-7200000,3600000,9],[-3600000,7200000]], [2,[-1000],[60000]], [3,[-2000],[60000]]]})");
    hub.SetUserData(welcome);
    // Bonuses 2 and 3 end together after 60 seconds; 3, which began a second earlier, is the one
    // shown.
    EXPECT_EQ(hub.getUserBuffCurrentCardpackInfo()->buff_id(), 3);
    EXPECT_EQ(hub.getUserbuffPushTimeList(4, false).size(), 1u);

    pass(2 * Clock::minute);
    hub.refreshUserBuffAllIndex();
    // Both short bonuses are over. Bonus 1 has its next window, index 1, from one hour to two, so
    // it is shown but not active. Its third begin has no matching end and yields nothing after
    // those two hours.
    EXPECT_EQ(hub.getUserBuffCurrentCardpackInfo()->current_index, 1);
    EXPECT_FALSE(hub.getUserBuffCurrentCardpackInfo()->is_active);
    pass(2 * Clock::hour);
    hub.refreshUserBuffAllIndex();
    EXPECT_FALSE(hub.getUserBuffCurrentCardpackInfo());
}

TEST_F(Growth, AReplaySearchAllowsOnlyKnownValues) {
    const auto keys = ReplaySearch::getReplaySearchKeyDictionary();
    EXPECT_TRUE(ReplaySearch::checkInvalidCondition({1, -1, 1000, 2}, keys));
    // Only the third value differs from the accepted search: 1 is not among its known values,
    // whereas 1000 is.
    EXPECT_FALSE(ReplaySearch::checkInvalidCondition({1, -1, 1, 2}, keys));
    EXPECT_FALSE(ReplaySearch::checkInvalidCondition({-1, -1, -1, -1}, {}));
}

}  // namespace
}  // namespace tarnhold
