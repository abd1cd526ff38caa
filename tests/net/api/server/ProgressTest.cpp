// Leagues, the packs that victories bring, quests and honors.
#include "../Playing.h"
#include "core/time/StoppedClock.h"
#include "server/game/social/Seasons.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
namespace Type = GameConst::RewardType;
namespace Quest = GameConst::NewQuest;
namespace Content = GameConst::TimeBasedContentType;
using Ids = std::vector<int>;
using server::PlayedMatch;

// A test drives the matches and the clock and reads what the server answers, either as the reward
// an answer grants or as the rows it syncs.
struct ProgressTest : StoppedClock, Playing {
    // Answers the last one's end.
    MatchEndSecondAckMember play(int result, int times = 1, int type = GameConst::MatchType::ranked) {
        // With no matches to play, the answer stays an empty one. In a series the points, rewards
        // and changes of the earlier matches are dropped, so a test that needs each of them has to
        // call this once per match.
        MatchEndSecondAckMember ack;
        while (times-- > 0) ack = endMatch({type, result});
        return ack;
    }
    // A reward without gold counts as 0, which lets a test go on past the day's limit and lets a
    // loop end at the first match that pays nothing.
    static int gold(const MatchEndSecondAckMember& ack) {
        const JsonObject set = granted(ack);
        return set.contains("reward_gold") ? set.getInteger("reward_gold") : 0;
    }
    // Works on its own copy of the rows and keeps those whose column equals the value, so the
    // caller's list stays whole for further questions.
    static Rows with(Rows rows, const char* column, int value) {
        std::erase_if(rows, [&](const JsonObject& row) { return row.getInteger(column) != value; });
        return rows;
    }
    // Each call logs in again and so shows the quests as the server has them now. A quest kept
    // from an earlier call goes on showing its old progress.
    Rows quests(int type) { return with(synced(login(), "/user/quest"), "type", type); }
    // Reports the goal itself as the progress, in three lists that belong together by position. It
    // claims no reward; that takes a Quest_Complete of the same slot.
    MsgPackMessage finish(const JsonObject& quest) {
        return ask(HttpClient::Quest_Update, Ids{quest.getInteger("type")}, Ids{quest.getInteger("slot_id")},
                   Ids{quest.getInteger("p_goal")});
    }
};

TEST_F(ProgressTest, VictoriesLeadIntoALeagueWhoseCardsStay) {
    // At 0 points there is nothing to lose, so the delta is 0 without any guard.
    EXPECT_EQ(play(PlayedMatch::lost).point_delta(), 0);
    play(PlayedMatch::won, 3);
    // Each ranked victory brings 30 points, so the fourth one reaches 120, past the 100 where the
    // second league begins. Its answer is kept because it carries the new league and its cards.
    const auto rise = play(PlayedMatch::won);
    EXPECT_EQ(rise.point(), 120);
    EXPECT_EQ(rise.streak(), 4);
    // A ranked victory is worth 80 gold: the streak makes that 104, and half of 104 is the event's
    // 52.
    EXPECT_EQ(gold(rise), 104 + 52);  // three tenths more for the streak, and half again in the burning event
    // The event's share is listed by itself although reward_gold has it already; adding the two
    // would count it twice.
    EXPECT_EQ(rowsOf(granted(rise).getJsonObject("array_burning_event_bonus")).at(0).getInteger("bonus_amount"), 52);
    EXPECT_EQ(synced(rise.sync_data, "/user/league").at(0).getInteger("cur_league_ref_id"), 2);
    EXPECT_FALSE(synced(rise.sync_data, "/user/card").empty());
    // A casual match turns the streak around as well, but it leaves the points and the guard to
    // the ranked matches below.
    EXPECT_EQ(play(PlayedMatch::lost, 1, GameConst::MatchType::casual).streak(), -1);

    EXPECT_EQ(play(PlayedMatch::lost).point_delta(), 0);  // the new league came with a guard
    // The guard is used up, so these two cost 20 each: 120, then 100, still in the second league,
    // then 80, back in the first. The answer is that of the last match, hence -20 and not -40.
    const auto fall = play(PlayedMatch::lost, 2);
    EXPECT_EQ(fall.point_delta(), -20);
    const JsonObject league = synced(fall.sync_data, "/user/league").at(0);
    EXPECT_EQ(league.getInteger("cur_league_ref_id"), 1);
    // The season's best stays at 120 although the points have fallen to 80.
    EXPECT_EQ(league.getInteger("cur_season_max_point"), 120);

    play(PlayedMatch::won);
    // The victory led from 80 to 110. A defeat would leave 90, but the buff stops the fall at 100,
    // where the league begins. A guard would have kept all 110.
    give(Type::buff, 1, 2);  // no league is lost; and there is no second guard
    EXPECT_EQ(play(PlayedMatch::lost).point(), 100);
}

TEST_F(ProgressTest, AnEndedSeasonIsToldWholeWhicheverAnswerComesFirst) {
    play(PlayedMatch::won);
    arrange([](server::Dealing& dealing) {
        recordPlay(dealing, server::runningSeason(dealing.server), {.hero_kills = 1});
    });
    pass(Clock::month);
    // This answer is the first after the season's end. The next one must still hold the whole
    // record, not just what changed since, or merging them in the other order would lose a part.
    news();  // which the client may merge later than the next
    const Rows records = synced(ask(HttpClient::RefreshTimeBasedContent, Content::season_seq), "/user/league/record");
    ASSERT_EQ(records.size(), 1u);
    EXPECT_GT(records[0].getInteger("prev_season_max_point"), 0);
    EXPECT_EQ(records[0].getInteger("prev_season_rank"), 1);
    // The season that ends now had no match of this player, so its rank has to be 0 and not the 1
    // left over from the season before.
    pass(Clock::month);  // without a match
    EXPECT_EQ(cell("/user/league/record", "prev_season_rank"), 0);
}

TEST_F(ProgressTest, OthersReadPastSeasonsAsTheyWere) {
    // Taken before becomeNewPlayer, after which the session is that of the reader.
    const int player = session().user_id;
    arrange([](server::Dealing& dealing) {
        // The round brackets matter: Ids(3, 3) is three times card 3, while braces would make two
        // entries of any card.
        for (int card = 1; card <= 8; ++card)  // each as often as its number
            recordPlay(dealing, server::runningSeason(dealing.server), {.cards = Ids(card, card)});
    });
    pass(Clock::month);
    becomeNewPlayer();
    const auto seasons =
        ask(HttpClient::Profile_inner_PrevSeasonRecord, player).get("profile_prevSeason").record<Profile_PrevSeason>();
    Ids cards;
    for (const auto& row : seasons->list_user_season_record_card) cards.push_back(row.card_ref_id);
    // Eight cards were played but six are told, the most played first, so cards 1 and 2 drop out.
    EXPECT_EQ(cards, (Ids{8, 7, 6, 5, 4, 3}));
    // The same reader sees the running season in the profile, one number after the season just
    // told.
    const JsonObject profile = listed(ask(HttpClient::ProfileView, player), "profile").at(0);
    EXPECT_EQ(rowsOf(profile.getJsonObject("user_league")).at(0).getInteger("cur_season_seq"),
              seasons->list_user_season_record_game.at(0).season_seq + 1);
}

TEST_F(ProgressTest, ADayHasOnlySoMuchGold) {
    // The buff adds half to the 10 gold of a casual victory but leaves the day's limit at 150. Ten
    // victories of 15 reach it, and the last two of the twelve bring nothing.
    give(Type::buff, 1, 1);
    int sum = 0;
    for (int match = 0; match < 12; ++match) {
        const int won = gold(play(PlayedMatch::won, 1, GameConst::MatchType::casual));
        EXPECT_EQ(won, sum < 150 ? 15 : 0);
        sum += won;
    }
    pass(Clock::day);  // the buff is over, too
    EXPECT_EQ(gold(play(PlayedMatch::won, 1, GameConst::MatchType::casual)), 10);

    // The limit grows from 150 to 180 in the middle of a day, and the 10 gold already won that day
    // count towards it.
    give(Type::vip_point, 500);  // a fifth more a day
    // Ends at the first victory without gold, so it depends on the limit being reached; without
    // one it would run forever.
    for (sum = 10; const int won = gold(play(PlayedMatch::won, 1, GameConst::MatchType::casual));) sum += won;
    EXPECT_EQ(sum, 180);
}

TEST_F(ProgressTest, ABurningEventEnds) {
    // Far enough for the event to be over. A single victory has no streak either, which leaves the
    // plain 80 of a ranked match.
    pass(100 * 365 * Clock::day);
    EXPECT_EQ(gold(play(PlayedMatch::won)), 80);
}

TEST_F(ProgressTest, TheLobbyIsToldOfBuffsThatAreOver) {
    const auto buffs = [&] {
        return synced(ask(HttpClient::RefreshTimeBasedContent, Content::buff_expire_confirm), "/user/buff");
    };
    give(Type::buff, 1, 1);
    give(Type::buff, 2, 2);
    // While both buffs run, no slot may be told as empty, which is what a buff_id of 0 means.
    EXPECT_TRUE(with(buffs(), "buff_id", 0).empty());
    pass(Clock::day);
    // The first buff was given for one day and the second for two, so just slot 1 is told,
    // emptied.
    const Rows ended = buffs();
    ASSERT_EQ(ended.size(), 1);
    EXPECT_EQ(ended[0].getInteger("slot_id"), 1);
    EXPECT_EQ(ended[0].getInteger("buff_id"), 0);
}

TEST_F(ProgressTest, EveryDayBringsGuardsUpToFive) {
    // Nine victories make 270 points without a defeat, so neither of the two guards is spent. The
    // days then add one each, 3, 4 and 5, and the fourth day adds none.
    play(PlayedMatch::won, 9);  // two leagues, each with a guard
    for (const int guards : {3, 4, 5, 5}) {
        pass(Clock::day);
        // This request is the first of the new day, so the day's guard may be added here. The
        // answer after it must tell the balance even so, or the client would never hear of it.
        ask(HttpClient::CardPickStatPopup);  // whose changes no client reads
        const auto answer = ask(HttpClient::RefreshTimeBasedContent, Content::penalty_guard);
        EXPECT_EQ(synced(answer, "/user/coin").at(0).getInteger("penalty_guard"), guards);
        // The clock stands still between requests, so a whole day is left, to the tick.
        EXPECT_EQ(synced(answer, "/user/league/penaltyguard").at(0).getLong("next_reset_remain_time_tick"), Clock::day);
    }
}

TEST_F(ProgressTest, AMilestoneGivesOneOfItsRewardsOnce) {
    const auto take = [&](int point, int choice) { return ask(HttpClient::CompleteMilestone_byLeague, point, choice); };
    // Eight victories are 240 points, ten short of the milestone; the ninth makes 270.
    play(PlayedMatch::won, 8);
    EXPECT_EQ(take(250, 1).error_code(), NOT_YET);
    play(PlayedMatch::won);
    EXPECT_EQ(take(250, 2).error_code(), INVALID_PARAM);
    EXPECT_EQ(take(251, 0).error_code(), INVALID_PARAM);
    const auto taken = take(250, 1);
    EXPECT_EQ(granted(taken).getInteger("reward_cash"), 30);
    EXPECT_EQ(synced(taken, "/user/milestone/league").at(0).getInteger("reward_selection"), 1);
    // The milestone is used up as a whole: the other choice is refused, too.
    EXPECT_EQ(take(250, 0).error_code(), ALREADY_COMPLETED);
}

TEST_F(ProgressTest, WhatTheRoadOfASeasonStillOwesComesByMail) {
    play(PlayedMatch::won, 55);  // to 1650 points
    arrange(
        [](server::Dealing& dealing) { recordPlay(dealing, server::runningSeason(dealing.server), {.matches = 55}); });
    // One milestone is claimed in time, so that its reward must not come by mail as well.
    ASSERT_TRUE(ask(HttpClient::CompleteMilestone_byLeague, 1400, 1).succeeded());
    pass(Clock::month);
    // The claim comes after the season's end. It fails with a message that points to the mailbox,
    // where the single card reward is found below.
    EXPECT_EQ(ask(HttpClient::CompleteMilestone_byLeague, 1650, 0).error_message(), "MAIL_REWARD_OF_PAST_DAY");
    const Rows mail = with(synced(login(), "/user/mail"), "reward_type", GameConst::RewardType::card);
    ASSERT_EQ(mail.size(), 1u);
    EXPECT_EQ(mail.at(0).getInteger("reward_id"), 203);
    EXPECT_EQ(with(synced(login(), "/user/mail"), "reward_amount", 2000).size(), 0u);

    // Also for who has only visited in it, but not for a second season without visits.
    for (const auto& [seasons, rewards] : {std::pair(1, 2u), {2, 1u}}) {
        // This login counts the mails and is also the visit that makes the running season one the
        // player has taken part in. In the second round two months pass after it, so the season in
        // between has no visit.
        const std::size_t mails = synced(login(), "/user/mail").size();
        pass(seasons * Clock::month);
        EXPECT_EQ(synced(login(), "/user/mail").size(), mails + rewards);
    }
}

TEST_F(ProgressTest, PacksWaitInFourSlotsAndUnlockOneAtATime) {
    const auto slots = [](const auto& changes) { return synced(changes, "/user/cardpack/slot"); };
    play(PlayedMatch::won, 4);
    // Four victories have filled the four slots, so the fifth changes none and its pack is lost.
    EXPECT_TRUE(slots(play(PlayedMatch::won).sync_data).empty());
    EXPECT_EQ(ask(HttpClient::CardPackSlotEnd, false, 1).error_code(), NOT_YET);
    news();  // of the matches, once more

    EXPECT_EQ(slots(ask(HttpClient::CardPackSlotBegin, 1)).at(0).getLong("end_time_remain_tick"), 3 * Clock::hour);
    EXPECT_EQ(ask(HttpClient::CardPackSlotBegin, 2).error_code(), REACH_TO_LIMIT);
    // The first pack is ready now but still lies in its slot. It no longer counts as being
    // unlocked, so the second may begin before the first is opened.
    pass(3 * Clock::hour);
    EXPECT_TRUE(ask(HttpClient::CardPackSlotBegin, 2).succeeded());
    const auto opened = ask(HttpClient::CardPackSlotEnd, false, 1);
    EXPECT_EQ(rowsOf(granted(opened).getJsonObject("array_card_pack_unpack_result")).size(), 1);
    // An emptied slot is still told, with a cardpack_ref_id of 0, so that the client can clear it.
    EXPECT_EQ(slots(opened).at(0).getInteger("cardpack_ref_id"), 0);
    EXPECT_EQ(ask(HttpClient::CardPackSlotEnd, false, 1).error_code(), INVALID_PARAM);

    // Of the second pack's three hours 25 minutes are left. The third ten minutes have begun, so
    // it costs three rubies and 297 remain.
    pass(155 * Clock::minute);  // a ruby for every ten minutes that have begun
    EXPECT_EQ(synced(ask(HttpClient::CardPackSlotEnd, true, 2), "/user/game").at(0).getInteger("cash_system"), 297);
    // Slots 1 and 2 are both free now, and the new pack takes the lower one.
    EXPECT_EQ(slots(play(PlayedMatch::won).sync_data).at(0).getInteger("slot_sequence"), 1);
}

TEST_F(ProgressTest, TheBeginnersSummaryGivesWayToTheDailyOne) {
    const JsonObject summary = quests(Quest::QuestType::beginner_mile_stone).at(0);
    const int slot = summary.getInteger("slot_id");
    // The summary can't be reported by the client; it follows from the quests it sums up.
    EXPECT_EQ(finish(summary).error_code(), INVALID_PARAM);
    // The list is read once, before the loop, and used over several days. That works because the
    // beginner's quests and their progress outlast the change of day.
    for (const JsonObject& quest : quests(Quest::QuestType::beginner_quest)) {
        EXPECT_EQ(ask(HttpClient::Quest_Complete, slot).error_code(), NOT_YET);
        finish(quest);
        pass(Clock::day);
    }
    EXPECT_TRUE(ask(HttpClient::Quest_Complete, slot).succeeded());

    pass(Clock::day);
    // Nobody reports the daily summary; finishing the fixed quests of the day completes it.
    for (const JsonObject& quest : quests(Quest::QuestType::fixed_quest)) finish(quest);
    EXPECT_EQ(quests(Quest::QuestType::mile_stone).at(0).getInteger("status"), Quest::Status::complete);

    pass(Clock::day);
    const auto next_day = login();
    // The new day brings as many quests as the very first login. Yesterday's finished ones are
    // open again, or more than five would be complete.
    EXPECT_EQ(synced(next_day, "/user/quest").size(), synced(welcome, "/user/quest").size());
    EXPECT_EQ(with(synced(next_day, "/user/quest"), "status", Quest::Status::complete).size(), 5);  // the beginner's
    EXPECT_EQ(synced(next_day, "/user/quest/ns").at(0).getLong("remain_next_refresh_tick"), Clock::day);
}

TEST_F(ProgressTest, ANewDayMailsWhatQuestsOweAndBeginsThemAnew) {
    const JsonObject quest = quests(Quest::QuestType::fixed_quest).at(0);
    finish(quest);
    pass(Clock::day);
    // By a client that hasn't heard of the day
    EXPECT_EQ(ask(HttpClient::Quest_Complete, quest.getInteger("slot_id")).error_message(), "MAIL_REWARD_OF_PAST_DAY");
    // The client hasn't logged in since the day changed, so this report still means yesterday's
    // quest and must not count for today's. The same report after the login counts.
    finish(quest);
    EXPECT_EQ(quests(Quest::QuestType::fixed_quest).at(0).getInteger("p_cur"), 0);
    const Rows mail = with(synced(login(), "/user/mail"), "reward_type", Type::gold);
    ASSERT_EQ(mail.size(), 1u);
    EXPECT_EQ(mail[0].getInteger("reward_amount"), quest.getInteger("reward_amount"));

    finish(quest);
    EXPECT_TRUE(ask(HttpClient::Quest_Complete, quest.getInteger("slot_id")).succeeded());
    pass(Clock::day);
    // This time the reward was claimed on its day, so the one gold mail is still the first.
    EXPECT_EQ(with(synced(login(), "/user/mail"), "reward_type", Type::gold).size(), 1u);
}

TEST_F(ProgressTest, DailyQuestsBringMoreGoldInHigherLeagues) {
    const auto reward = [&] { return quests(Quest::QuestType::fixed_quest).at(0).getInteger("reward_amount"); };
    EXPECT_EQ(reward(), 60);
    play(PlayedMatch::won, 9);  // to the third league
    // The league counts when the day's quests are dealt: with 270 points the next day brings 60
    // and a fifth more.
    pass(Clock::day);
    EXPECT_EQ(reward(), 72);
}

TEST_F(ProgressTest, OneDrawnQuestADayIsChanged) {
    const Rows drawn = quests(Quest::QuestType::random_quest_normal);
    const auto change = [&](const JsonObject& quest) {
        return ask(HttpClient::Quest_RenewNow, quest.getInteger("slot_id"), quest.getInteger("ref_id"), 0, 0);
    };
    // The slot is a real one but belongs to a drawn quest. The type and the slot of a report have
    // to match.
    EXPECT_EQ(ask(HttpClient::Quest_Update, Ids{Quest::QuestType::fixed_quest}, Ids{drawn.at(0).getInteger("slot_id")},
                  Ids{1})
                  .error_code(),
              INVALID_PARAM);
    finish(drawn.at(0));
    // A finished quest can't be changed, and the refusal doesn't use up the day's one change,
    // which the next line still gets.
    EXPECT_EQ(change(drawn.at(0)).error_code(), ALREADY_COMPLETED);
    const int fresh = synced(change(drawn.at(1)), "/user/quest").at(0).getInteger("ref_id");
    // The new quest may be none of those drawn that day, the replaced one included.
    EXPECT_TRUE(with(drawn, "ref_id", fresh).empty());
    EXPECT_EQ(change(drawn.at(2)).error_code(), REACH_TO_LIMIT);
}

TEST_F(ProgressTest, AStreakEarnsAnIcon) {
    constexpr int mission = 21, icon = 27;
    EXPECT_TRUE(ask(HttpClient::Honor_Icon_Change, 6).succeeded());
    EXPECT_EQ(ask(HttpClient::Honor_Icon_Change, icon).error_code(), INVALID_PARAM);
    // The mission wants five victories in a row. The defeat that follows the fifth doesn't take
    // the achievement back.
    play(PlayedMatch::won, 4);
    EXPECT_EQ(ask(HttpClient::Honor_Icon_MissionComplete, Ids{mission}).error_code(), NOT_YET);
    play(PlayedMatch::won);
    play(PlayedMatch::lost);
    // Naming the mission twice in one request must not pay twice.
    EXPECT_EQ(ask(HttpClient::Honor_Icon_MissionComplete, Ids{mission, mission}).error_code(), ALREADY_COMPLETED);
    ask(HttpClient::Honor_Icon_MissionComplete, Ids{mission});
    EXPECT_EQ(synced(ask(HttpClient::Mail_Query), "/user/mail").at(0).getInteger("reward_amount"), 30);
    // The icon that was refused at the start may be worn once its mission is complete.
    EXPECT_EQ(synced(ask(HttpClient::Honor_Icon_Change, icon), "/user/game").at(0).getInteger("player_icon"), icon);

    EXPECT_EQ(synced(ask(HttpClient::Honor_NameTag_Change, 2), "/user/game").at(0).getInteger("name_tag"), 2);
    EXPECT_EQ(ask(HttpClient::Honor_NameTag_Change, 9).error_code(), INVALID_PARAM);
}

TEST_F(ProgressTest, TheCourseOfAMatchCountsForIcons) {
    constexpr int archer = 102, bat = 107, golem = 301, bogling = 100;
    // Builds a member whose first frame unlocks all of its cards, as if the whole deck had come at
    // once.
    const auto member = [](int client_id, int team, std::vector<int> cards) {
        server::MatchRecord::Member one;
        one.client_id = client_id;
        one.start.user_data = makeShared<BattleUserData>();
        one.start.user_data->team_type = team;
        // The record shares this frame and the cards below with the local pointers, so filling
        // them after they are in their lists still changes the record.
        const auto frame = one.frames.emplace_back(makeShared<SyncFrame>());
        for (const int card : cards) {
            const auto held = one.start.array_deck.emplace_back(makeShared<BattleCardItem>());
            held->ref_id = card;
            const auto unlock = frame->event_list.emplace_back(makeShared<PlayEvent>());
            unlock->type = SyncConst::Event_AddDeckItem;
            // An index into the deck times 100: the first card gives 0 and the fourth 300. It is
            // taken after the card was added, hence the -1.
            unlock->param_i = 100 * static_cast<int>(one.start.array_deck.size() - 1);
        }
        return one;
    };
    server::MatchRecord match;
    match.match_type = GameConst::MatchType::ranked;
    match.map_id = 11;
    match.frame = 3000;
    match.members = {member(session().user_id, 0, {archer, archer, bat, golem}), member(0, 1, {bogling})};
    match.members[0].summary.building_construct_count[Const::ActorID_Camp] = 3;
    match.results = TcpMapPacket::create(TcpMessageID::MatchEndFirstAck);
    match.results->put("end_reason", GameConst::MatchEndReason::TownHallDestroyed);
    match.results->put("result_members", Value::of(std::vector<MatchResultMember>{{session().user_id, PlayedMatch::won},
                                                                                  {0, PlayedMatch::lost}}));
    // The record goes straight to the game server as a closed room, with no match played, so the
    // counts below come from it alone.
    servers.run([&] { servers.game().roomClosed(match); });

    std::map<int, int> counts;
    // Missions without a count are left out, so the comparison also fails if a mission counts that
    // shouldn't.
    for (const JsonObject& mission : synced(login(), "/user/honor/player/icon/mission"))
        if (const int count = mission.getInteger("count")) counts[mission.getInteger("mission_id")] = count;
    const std::map<int, int> expected{{1, 1},  {2, 2},  {3, 1},  {12, 1}, {15, 1},
                                      {17, 1}, {19, 1}, {22, 1}, {23, 1}, {24, 3}};
    EXPECT_EQ(counts, expected);
}

TEST_F(ProgressTest, CoopWavesAreNoQuestForWhoCantPlayCoopYet) {
    constexpr int hold_waves = 308;
    const auto isDealt = [&] {
        bool dealt = false;
        // All twenty days pass in either case. Once the quest was seen the logins stop, but while
        // it is missing each day is looked at, which the first expectation needs.
        for (int day = 0; day < 20; ++day, pass(Clock::day))
            dealt = dealt || !with(quests(Quest::QuestType::random_quest_normal), "ref_id", hold_waves).empty();
        return dealt;
    };
    EXPECT_FALSE(isDealt());
    // Sets the best points of all seasons directly, since no match is needed for what the quests
    // look at.
    arrange(
        [](server::Dealing& dealing) { dealing.player.rows.row("/user/league").set("total_season_max_point", 250); });
    EXPECT_TRUE(isDealt());
}

TEST_F(ProgressTest, AHerosStoryGoesOnMissionByMission) {
    const auto count = [&](int mission, int more) {
        return ask(HttpClient::Honor_Story_MissionUpdate, 1000, mission, more);
    };
    EXPECT_EQ(count(1, -1).error_code(), INVALID_PARAM);
    // The refused -1 has left nothing behind, so the count is exactly 4.
    EXPECT_EQ(synced(count(1, 4), "/user/honor/story/mission").at(0).getInteger("count"), 4);
    // The fifth completes the mission, and the row now tells of the next one. A late report for
    // the first is refused from then on.
    EXPECT_EQ(synced(count(1, 1), "/user/honor/story/mission").at(0).getInteger("mission_no"), 2);
    EXPECT_EQ(count(1, 1).error_code(), INVALID_PARAM);
}

}  // namespace
}  // namespace tarnhold
