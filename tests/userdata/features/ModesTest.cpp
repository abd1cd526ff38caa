/*
 * Plays matches or feeds hand-written server tables into the hub, then reads the results back
 * through the managers that the game's screens use. Tests that depend on design data install small
 * tables of their own first, so the expected numbers can be worked out from the rows beside them.
 * The order matters: tables are installed before a manager builds from them, and user rows are
 * synced before they are read. Caching is tested by moving the clock and by looking at was_asked,
 * which tells whether the last fetch went to the server.
 */
#include "../Asking.h"
#include "core/constants/GameConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefBattlePass.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefConfig.h"
#include "support/TestTables.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/modes/ChallengeBestMatchManager.h"
#include "userdata/modes/CoopPvEManager_Client.h"
#include "userdata/modes/SingleModeDataManager_Client.h"
#include "userdata/progress/BattlePassManager_Client.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/progress/SeasonProfileManager.h"
#include "userdata/social/Profile.h"
#include "userdata/social/ProfileManager.h"

namespace tarnhold {
namespace {

using Progress = Asking;
using Numbers = std::vector<int>;

TEST_F(Progress, APlayedMatchMovesLeaguePackSlotAndPass) {
    // Slots without a pack stay in the dictionary with cardpack_ref_id 0, so its plain size would
    // not show a gain; the filled slots have to be counted.
    const auto packs = [&] {
        return findRows(hub.card_pack_manager()->dic_cardpack_slot,
                        [](const auto& slot) { return slot.cardpack_ref_id != 0; })
            .size();
    };
    // The count is taken before the match is applied, because the player may already own packs.
    // The test asks for exactly one more, whatever the start was.
    const std::size_t packs_before = packs();
    hub.ApplyMatchEndAckMember(endMatch({GameConst::MatchType::ranked, server::PlayedMatch::won}));
    EXPECT_GT(hub.league()->cur_point, 0);
    EXPECT_GT(hub.battle_pass_data_manager()->battle_pass->point, 0);
    EXPECT_EQ(packs(), packs_before + 1);
}

TEST_F(Progress, ThePassCountsStepsPointsAndWaitingRewards) {
    using namespace BattlePassStepExtention;
    support::TestTables tables;
    // Points are cumulative: step 3 is complete at 300. The sixth row closes the table and is no
    // step to play for, which is why the last step is expected to be 5 although a row for 6
    // exists.
    tables.json<RefBattlePassStep>(
        R"({"c":["step","acc_point"],"r":[[1,100],[2,200],[3,300],[4,400],[5,500],[6,900]]})");
    // One extra reward beyond the last step costs 100 points.
    auto& price = tables.row<RefBattlePassConfig>();
    price.id = GameConst::BattlePass::Config::battle_pass_point_per_extra_reward;
    price.value = 100;
    tables.install();
    // The pass is emptied first, so that nothing from the login mixes with the rows below.
    hub.battle_pass_data_manager()->Reset();
    sync("/user/battlepass", R"({"c":["point","mission_step"],"r":[[450,4]]})");
    // The rows differ in one respect each: step 1 is already received, 2 and 4 are open, 5 has not
    // been reached with 450 points, 6 lies beyond the last step, and 10000 is no step of the
    // table.
    sync("/user/battlepass/step/reward",
         R"({"c":["slot_id","state","normal_reward_type","normal_reward_value","normal_reward_received"],
             "r":[[1,2,10,100,1],[2,2,10,50,0],[4,2,90,1,0],[5,2,10,7,0],[6,0,10,9,0],[10000,1,0,0,0]]})");
    hub.battlepass_manager_client()->Init();
    // The reference is held across the second sync below, which relies on the row being updated in
    // place and not replaced.
    UserBattlePass& pass = *hub.battle_pass_data_manager()->battle_pass;

    // 450 points lie between 400 and 500, so the current step is 5 with 450 - 400 = 50 points in
    // it. The open step point is 400, the acc_point of step 4, which is also the mission_step. No
    // extra reward is possible below 500.
    EXPECT_EQ((Numbers{hub.getBattlePassLastStepID(), getCurrentRefProgressStep(pass)->step, getCurrentStepPoint(pass),
                       getCurrentOpenStepPoint(pass), getPossibleExtraRewardCount(pass)}),
              (Numbers{5, 5, 50, 400, 0}));
    EXPECT_TRUE(hub.getBattlePassStepRewardState(4, false));
    // Step 5 is refused on the normal side because it has not been reached, and step 4 on the
    // premium side because the pass has not been bought yet.
    EXPECT_FALSE(hub.getBattlePassStepRewardState(5, false) || hub.getBattlePassStepRewardState(4, true));
    // Steps 2 and 4 wait. Step 1 has been received, and step 5 is out of reach.
    EXPECT_EQ(hub.getBattlePassWaitingRewardCount(), 2);
    // Buying the premium side opens it for steps already passed too. The count rises by three,
    // which fits steps 1, 2 and 4, as none of their premium rewards is marked as received.
    pass.premium_season_type = 1;
    EXPECT_EQ(hub.getBattlePassWaitingRewardCount(), 5);
    RowList<BattlePassRewardInfo> sums;
    hub.getBattlePassRewardInfo(BattlePassRewardInfo::set_type_normal, sums);
    // One sum for each reward type in the rows, 10 and 90.
    ASSERT_EQ(sums.size(), 2);
    // The sum covers what the whole pass offers, not what is waiting: 100 + 50 + 7 = 157. The
    // received step 1 and the unreached step 5 are in it, but the 9 of step 6 is not.
    EXPECT_EQ(sums[0]->reward_value, 157);

    // Past the last step 750 - 500 = 250 points are left over. One extra reward has been taken for
    // 100, so 150 remain, enough for one more.
    sync("/user/battlepass", R"({"c":["point","mission_step","extra_reward_count"],"r":[[750,5,1]]})");
    EXPECT_EQ((Numbers{getRemainExtraPoint(pass), getPossibleExtraRewardCount(pass)}), (Numbers{150, 1}));
}

TEST_F(Progress, TheLeagueRoadHasPagesAndKnowsTheNextReward) {
    support::TestTables tables;
    // The cutlines split the road at 0, 400 and 1000. Each league's range ends where the next one
    // begins.
    tables.json<RefLeague>(R"({"c":["id","cutline_point"],"r":[[1,0],[2,400],[3,1000]]})");
    tables.json<RefMilestoneByLeague>(
        R"({"c":["league_point","reward_type_1"],"r":[[0,-1],[100,-1],[400,-1],[700,-1],[1200,-1]]})");
    tables.install();
    hub.milestone_manager_client()->Init();
    std::vector<Numbers> pages;
    for (const auto& page : hub.getMilestonePageInfos()) {
        // Each page is flattened to its league, its lower and upper points and then its
        // milestones, so that a single comparison covers content and order.
        pages.push_back({page->LeagueID, page->minLeaguePoint, page->maxLeaguePoint});
        std::ranges::copy(page->milestoneDatas, std::back_inserter(pages.back()));
    }
    // The road ends with a page under the id 999, which is checked by itself and removed before
    // the comparison.
    EXPECT_EQ(pages.back().front(), 999);
    pages.pop_back();
    // A league's own page comes first, followed by a page with id -1 that holds the milestones of
    // its range. The upper end belongs to the range: 400 stands on the page from 0 to 400, not on
    // the next. The milestone at 0 is on no page.
    EXPECT_EQ(pages, (std::vector<Numbers>{
                         {1, 0, 400}, {-1, 0, 400, 100, 400}, {2, 400, 1000}, {-1, 400, 1000, 700}, {3, 1000, 1000}}));
    EXPECT_EQ(hub.getMilestoneRewardInfo(100)->rewardCount, 2);

    // With a best of 650 the milestones 100 and 400 have been reached, and 700 has not.
    hub.league()->cur_season_max_point = 650;
    Numbers waiting;
    // The taken rows add up over the rounds. The first row, -1, matches no milestone, so 100 is
    // next; once 100 is taken it is 400, and after that -1 says that nothing waits.
    for (const int taken : {-1, 100, 400}) {
        sync("/user/milestone/league", table({server::rowOf({{"slot_id", taken}, {"league_point", taken}})}));
        waiting.push_back(hub.milestone_manager()->getRewardAbleMilestone());
    }
    EXPECT_EQ(waiting, (Numbers{100, 400, -1}));
    // Forgetting the account drops the taken rows, so the points still standing in the league data
    // make a reward available again.
    hub.milestone_manager()->ForgetAccount();
    EXPECT_TRUE(hub.milestone_manager()->has_rewardable_milestone());
}

TEST_F(Progress, ASeasonsSnapshotIsReadAsFarAsItGoesAndAnewWhenItChanges) {
    // The row's key stays the same for a type, so each call changes the snapshot of one row, and a
    // result cached from the earlier text would show up as a wrong answer. The cast gives null
    // both when nothing could be read and when the data is of another kind.
    const auto read = [&]<class Kind>(int type, const char* text) {
        sync("/user/season/profile",
             table({server::rowOf({{"user_id", 7}, {"slot_id", type * 100 + 2}, {"type", type}, {"snapshot", text}})}));
        return std::dynamic_pointer_cast<Kind>(hub.season_profile_manager()->GetSnapShotData(7, 2, type));
    };
    const auto league = [&](const char* text) { return read.operator()<SnapShotData_League>(1, text); };
    const auto challenge = [&](const char* text) { return read.operator()<SnapShotData_Challenge>(2, text); };

    // The 7 is not an object, so reading the list stops there: actor 8 is kept and actor 9 after
    // it is lost, which leaves one card. The rank is not in the text and stays at -1.
    const auto full = league(R"({"league.point":1500,"league.id":12,"league.hero":[{"actor":5,"win":3}],
                                 "league.cardList":[{"actor":8},7,{"actor":9}]})");
    ASSERT_TRUE(full);
    EXPECT_EQ((Numbers{full->league_rank, full->league_hero.at(0).win, int(full->league_cardList.size())}),
              (Numbers{-1, 3, 1}));
    // The hero list is absent, and reading ends at that gap: the card list behind it stays empty,
    // but the points and league before it still give a usable snapshot.
    EXPECT_TRUE(league(R"({"league.point":1,"league.id":1,"league.cardList":[{"actor":8}]})")->league_cardList.empty());
    // Without a numeric league.point there is no snapshot at all. A string of digits does not
    // count as a number.
    for (const char* text : {R"({"league.point":"1500","league.id":12})", R"({"league.id":12})", "{"})
        EXPECT_FALSE(league(text)) << text;
    // The leading 3, which is also the hero's actor, does not appear among the cards.
    EXPECT_EQ(challenge(R"({"challenge.hero":{"actor":3},"challenge.time":95,"common.rank":4,
                            "challenge.deckList":[3,101,102]})")
                  ->challenge_cardlist,
              (Numbers{101, 102}));
    EXPECT_FALSE(challenge(R"({"challenge.hero":{"actor":-1}})"));
}

TEST_F(Progress, PracticeChaptersAddUpTheirStages) {
    support::TestTables tables;
    tables.json<RefLeague>(R"({"c":["id","cutline_point"],"r":[[1,0],[2,400]]})");
    // The stages are listed out of order on purpose, because the chapter has to return them sorted
    // by stage_id. Chapter 3 belongs to league 2, which starts at 400 points.
    tables.json<RefSingleMode>(R"({"c":["chapter_id","stage_id","clear_point","league_id"],
                                   "r":[[1,3,30,1],[1,1,10,1],[1,2,20,1],[3,1,5,2]]})");
    tables.json<RefSingleModeRewardAccPoint>(R"({"c":["key","chapter_id","acc_point"],"r":[[1,1,60],[2,1,30]]})");
    tables.install();
    auto& practice = *SingleModeDataManager_Client::instance();
    // Stage 3 has two rows that disagree. The expected total leaves it uncleared, so the later row
    // does not override the earlier one.
    sync("/user/singlemode/reward/stage",
         R"({"c":["slot_id","chapter_id","stage_id","clear"],"r":[[1,1,1,1],[2,1,2,1],[3,1,3,0],[4,1,3,1]]})");
    sync("/user/singlemode/reward/point", R"({"c":["slot_id","chapter_id","acc_point"],"r":[[1,1,60]]})");
    // The manager works its sums out here, so this has to follow the tables and both syncs.
    practice.CheckAndUpdate();
    // Chapter 1 offers 10 + 20 + 30 = 60, of which stages 1 and 2 give 30. Chapter 3 adds 5 to the
    // overall total of 65. The reward at 60 has been taken, so the one shown is the one at 30.
    EXPECT_EQ((Numbers{practice.GetChapterTotalPoint(1), practice.GetChapterClearedPoint(1), practice.total_acc_point(),
                       practice.GetChapterStages(1)->front()->stage_id, practice.GetChapterRewardInfo(1)->acc_point}),
              (Numbers{60, 30, 65, 1, 30}));
    EXPECT_TRUE(practice.IsChapterRewarded(1, 60) && !practice.IsChapterRewarded(1, 30));
    // A chapter that does not exist, such as 9, counts as not locked.
    EXPECT_TRUE(practice.IsLocked(3) && !practice.IsLocked(1) && !practice.IsLocked(9));
}

TEST_F(Progress, CoopDecksArePaddedAndCardsPlayAtTheirLevels) {
    // Decks that came with the login would mix with the rows below.
    hub.coop_pve_manager()->dic_user_coop_pve_deck_slot.clear();
    sync(
        "/user/coop/pve/deck/slot",
        R"({"c":["slot_id","deck_id","deck_slot_id","card_ref_id"],"r":[[1,2,5,55],[2,1,1,9],[3,2,1,11],[4,2,2,22]]})");
    RowList<UserCoopPvEDeckSlot> slots;
    hub.getCoopDeckSlots(2, slots);
    // Deck 2 has cards in slots 1, 2 and 5, so the gaps at 3 and 4 are filled with 0. The row of
    // deck 1 must not appear, and the result is as long as deckSize() says.
    Numbers cards, expected{11, 22, 0, 0, 55};
    expected.resize(CoopPvEManager::deckSize());
    CoopSlotInfo editor(2);
    for (const auto& slot : slots) {
        cards.push_back(slot->card_ref_id);
        editor.addPrevSlot(slot->deck_slot_id, 0);
    }
    EXPECT_EQ(cards, expected);
    // A deck with gaps is not ready to play.
    EXPECT_FALSE(hub.coop_pve_manager()->CheckRedayDeck(2));
    editor.refreshSlot();
    EXPECT_FALSE(editor.isChangeSlotCard());
    // The deck's first gap comes after cards 11 and 22, so card 33 is expected at index 3.
    editor.addCurSlot(editor.getCurFirstEmptySlot(), 33);
    EXPECT_TRUE(editor.isChangeSlotCard());
    EXPECT_EQ(editor.getSlotIndex(33), 3);

    const auto owned = hub.card_list().at(0);
    owned->level = 7;
    hub.game_data()->castle_level = 4;
    // The chained assignment sets the field to 0 and binds the reference to the field itself, so
    // later writes to daily_card change the user's row.
    auto& daily_card = hub.coop_pve_manager()->user_coop_pve->daily_free_play_card = 0;
    // 0 stands for no daily card, so asking for card 0 must not match it.
    EXPECT_FALSE(hub.checkCoopDailyCard(0));
    // An owned card plays at its own level of 7, and one that is not owned at the castle level of
    // 4.
    EXPECT_EQ((Numbers{hub.getCoopCardLevel(owned->ref_id), hub.getCoopCardLevel(-5)}), (Numbers{7, 4}));
    constexpr int bonus = 2, legend = 310;
    daily_card = owned->ref_id;
    EXPECT_EQ(hub.getCoopCardLevel(owned->ref_id), 7 + bonus);
    daily_card = legend;
    // This card starts from 1 and not from the castle level, so 3 is expected where 4 + 2 would
    // give 6.
    EXPECT_EQ(hub.getCoopCardLevel(legend), 1 + bonus);
}

TEST_F(Progress, ABestMatchIsGoodWhileItsPointsStand) {
    const auto answer = MsgPackMessage::createFail(NetConst::Result_OK, "");
    answer->put("best_match", makeShared<ChallengeModeBestMatch>());
    const auto fetch = [&](int points) {
        return outcome<Shared<ChallengeModeBestMatch>>(
            [&](auto done) { ChallengeBestMatchManager::instance()->GetBestMatch(1000, 77, points, done); });
    };
    // An empty answer is not kept: the next fetch for the same points asks again and gets the
    // prepared match.
    EXPECT_FALSE(fetch(10));
    answerNext(answer);
    const auto match = fetch(10);
    // The prepared row was given no points, so the 10 comes from the question. It is what later
    // fetches are compared with.
    EXPECT_EQ(match->point, 10);
    // With 10 the kept match is returned without a request. With 11 the points no longer agree and
    // the server is asked, but since that fails, the old match is returned again.
    for (const int points : {10, 11}) {  // the second fails
        EXPECT_EQ(fetch(points), match);
        EXPECT_EQ(was_asked, points == 11);
    }
}

TEST_F(Progress, AProfileIsKeptForFiveMinutesAndAFailureUntilItIsDeleted) {
    // The match is played before the hand-over, so the win belongs to the player whose profile is
    // fetched as the other one.
    endMatch({GameConst::MatchType::ranked, server::PlayedMatch::won});
    const int other = handOver().user_id;
    const auto fetch = [&](int user_id) {
        return outcome<Shared<Profile>>([&](auto done) { ProfileManager::instance()->getProfile(user_id, done); });
    };
    const auto profile = fetch(other);
    EXPECT_EQ(profile->user_game_data->user_id, other);
    EXPECT_EQ(profile->RankedWins()->wins, 1);
    EXPECT_GT(profile->CurSeasonMaxPoint(), 0);
    EXPECT_EQ(profile->list_card_item.size(), hub.card_list().size());
    // The two waits add up: 290 seconds are within the five minutes and return the same object,
    // 310 are past them and bring a new one.
    pass(290 * Clock::second);
    EXPECT_EQ(fetch(other), profile);
    pass(20 * Clock::second);
    EXPECT_NE(fetch(other), profile);
    // Nobody has the id 999. The first fetch asks and fails; the second gets the same failure
    // without a request.
    for (const bool asks : {true, false}) {
        EXPECT_FALSE(fetch(999));
        EXPECT_EQ(was_asked, asks);
    }
    // No time passes between the two fetches of the own profile, so higher points can only show if
    // applying the match discards the kept copy.
    const int own = session().user_id, points = fetch(own)->CurSeasonMaxPoint();
    hub.ApplyMatchEndAckMember(endMatch({GameConst::MatchType::ranked, server::PlayedMatch::won}));
    EXPECT_GT(fetch(own)->CurSeasonMaxPoint(), points);

    profile->list_user_season_record_game = {{1, 2020, 3}, {1, 2020, 2}, {1, 2019, 12}};
    // The previous season is looked for within the same year: 3 of 2020 finds 2 of 2020, but 2 of
    // 2020 does not reach back to 12 of 2019.
    EXPECT_EQ(profile->getPrevSeasonRecordGame(2020, 3)->season_seq, 2);
    EXPECT_FALSE(profile->getPrevSeasonRecordGame(2020, 2) || profile->getPrevSeasonRecordGame(2019, 12));
}

}  // namespace
}  // namespace tarnhold
