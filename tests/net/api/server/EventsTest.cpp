/*
 * Walks the calendar features through days, weeks and a season by moving the clock that client and
 * servers share, then asking for rewards and reading the answers. Time alone is not a visit:
 * attendance grows when the player also comes, so tests choose between one long pause and a row of
 * daily visits. Tokens and pass points come from matches ended directly on the game server, or are
 * given behind the scenes. Steps within a test build on each other, since claims, points and the
 * date carry over to the lines below.
 */
#include "../Playing.h"

namespace tarnhold {
namespace {

using namespace NetConst::ErrorCode;
using server::PlayedMatch;
namespace RewardType = GameConst::RewardType;

// Attendance, the token board and the battle pass.
struct EventsTest : Playing {
    // As a login tells them.
    Rows rowsWith(const char* path, const char* column, int value) {
        // Logs in each time, so the rows are the current state and not the changes of one answer.
        // It is empty when no row has the value.
        Rows rows = synced(login(), path);
        std::erase_if(rows, [&](const JsonObject& row) { return row.getInteger(column) != value; });
        return rows;
    }
    // One visit on each day. A single pass over several days would count as one visit, however
    // long it is.
    void comeOnNextDays(int days) {
        for (int day = 0; day < days; ++day) {
            pass(Clock::day);
            ask(HttpClient::AttendanceUpdate);
        }
    }
    // Only type and result are filled in; the other fields of the match keep their defaults.
    void playRanked(int result, int times) {
        for (int match = 0; match < times; ++match) endMatch({GameConst::MatchType::ranked, result});
    }
};

constexpr int month = GameConst::Attendance::ID::connect, newcomer = GameConst::Attendance::ID::newbie;

TEST_F(EventsTest, EachDayWithAVisitOpensOneReward) {
    EXPECT_EQ(granted(ask(HttpClient::AttendanceRewards, newcomer, 1)).getInteger("reward_gold"), 300);
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, newcomer, 1).error_code(), ALREADY_COMPLETED);
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, newcomer, 2).error_code(), NOT_YET);
    // Three days pass with a single visit at their end, so just step 2 opens and step 3 stays
    // shut.
    pass(3 * Clock::day);
    EXPECT_TRUE(ask(HttpClient::AttendanceRewards, newcomer, 2).succeeded());
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, newcomer, 3).error_code(), NOT_YET);

    comeOnNextDays(9);  // the board waits
    for (int step = 3; step <= 7; ++step) EXPECT_TRUE(ask(HttpClient::AttendanceRewards, newcomer, step).succeeded());
    comeOnNextDays(1);
    // With all seven steps claimed, the next visit closes this board for good: step 1 stays
    // completed, while the monthly board starts over.
    EXPECT_EQ(rowsWith("/user/attendance", "attend_id", newcomer).at(0).getInteger("status"), 1);
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, newcomer, 1).error_code(), ALREADY_COMPLETED);

    constexpr int returned = GameConst::Attendance::ID::cameback;
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, returned, 1).error_code(), INVALID_PARAM);
    // The board for those who come back doesn't exist for a player until a long absence, here 21
    // days.
    pass(21 * Clock::day);
    EXPECT_EQ(granted(ask(HttpClient::AttendanceRewards, returned, 1)).getInteger("reward_gold"), 1000);
}

TEST_F(EventsTest, ResearchRaisesTheGoldOfEachDay) {
    give(RewardType::skill_point, 5);
    ask(HttpClient::Upgrade_Skill, GameConst::Skill::ID::skill_id_connect_reward);
    // Both days are claimed after the research, so both amounts already include its raise.
    comeOnNextDays(2);
    for (const auto [day, gold] : {std::pair{1, 70}, {2, 84}})
        EXPECT_EQ(granted(ask(HttpClient::AttendanceRewards, month, day)).getInteger("reward_gold"), gold) << day;
}

TEST_F(EventsTest, AMonthOffersGoodsEachWeekAndBeginsAgain) {
    const auto goods = [&](int slot) { return ask(HttpClient::AttendanceWeeklyFinishedReward, month, slot); };
    // The login was the first visit, so these five make six, one short of a week. The next one
    // opens the goods of slot 0.
    comeOnNextDays(5);
    EXPECT_EQ(goods(0).error_code(), NOT_YET);
    comeOnNextDays(1);
    // Read just before buying, so that the difference is the price of 48 alone.
    const int rubies = cell("/user/game", "cash_system");
    EXPECT_EQ(synced(goods(0), "/user/game").at(0).getInteger("cash_system"), rubies - 48);
    EXPECT_EQ(goods(0).error_code(), ALREADY_COMPLETED);

    // Now there have been 28 visits. That opens all 28 steps, but not yet the goods of slot 3.
    comeOnNextDays(21);
    EXPECT_EQ(goods(3).error_code(), NOT_YET);
    for (int step = 1; step <= 28; ++step) EXPECT_TRUE(ask(HttpClient::AttendanceRewards, month, step).succeeded());
    // The next visit begins a new round: step 1 can be claimed again and step 2 has to wait.
    comeOnNextDays(1);
    EXPECT_EQ(rowsWith("/user/mail", "reward_type", RewardType::unpack_card_pack).size(), 1u) << "the free goods";
    EXPECT_EQ(rowsWith("/user/shop/attendance/reward", "reward_type", 0).size(), 4);
    EXPECT_TRUE(ask(HttpClient::AttendanceRewards, month, 1).succeeded());
    EXPECT_EQ(ask(HttpClient::AttendanceRewards, month, 2).error_code(), NOT_YET);
}

TEST_F(EventsTest, AnEventIsAnnouncedOnlyWhileItLasts) {
    servers.run([&] { servers.game().announce(support::sourceFile("data/server/notices/notices.json"), ""); });
    const auto told = [&] {
        const auto notices = ask(HttpClient::Notice_Query, GameConst::NoticeType::all, 0).get("notices");
        return notices.record<std::vector<Notice>>()->size();
    };
    EXPECT_EQ(told(), 3u);
    comeOnNextDays(2);
    EXPECT_EQ(told(), 2u);  // its greeting is no news any more
    comeOnNextDays(8);
    EXPECT_EQ(told(), 1u);
    // Day 14 after 2 + 8 + 4 days: the list has grown again, from one notice to three.
    comeOnNextDays(4);
    EXPECT_EQ(told(), 3u);
}

constexpr int event = 31;

TEST_F(EventsTest, VictoriesDropTokensUpToTheDaysLimit) {
    const JsonObject running = synced(welcome, "/user/event/token").at(0);
    // Both times are relative to now: a negative beginning and a positive end mean that the event
    // is running.
    EXPECT_LT(running.getLong("event_shop_remain_time_tick_beg"), 0);
    EXPECT_GT(running.getLong("event_shop_remain_time_tick_end"), 0);
    playRanked(PlayedMatch::lost, 1);
    EXPECT_EQ(cell("/user/event/token", "count"), 0);
    playRanked(PlayedMatch::won, 11);
    // A victory brings 2 tokens, so ten reach the day's limit of 20 and the eleventh adds none.
    // The coins fit 10 for each of the eleven.
    EXPECT_EQ(cell("/user/event/token", "count"), 20);
    EXPECT_EQ(cell("/user/event/coin", "count"), 110);
    pass(Clock::day);
    playRanked(PlayedMatch::won, 1);
    // The new day resets count_today but not the total, which goes from 20 to 22.
    EXPECT_EQ(cell("/user/event/token", "count"), 22);
    EXPECT_EQ(cell("/user/event/token", "count_today"), 2);
}

TEST_F(EventsTest, ABoardHidesThePickedPrizeOnce) {
    // Tiles are numbered row by row, five to a row, and sent as column and row: tile 7 is column
    // 2, row 1.
    const auto turn = [&](int tile) { return ask(HttpClient::EventToken_GetReward, event, tile % 5, tile / 5); };
    EXPECT_EQ(turn(0).error_code(), NOT_YET);
    ASSERT_TRUE(ask(HttpClient::EventToken_PickReward, event, 3).succeeded());
    EXPECT_EQ(ask(HttpClient::EventToken_PickReward, event, 1).error_code(), ALREADY_COMPLETED);
    EXPECT_EQ(turn(0).error_code(), INVALID_CONDITION);  // no token
    give(RewardType::event_treasure, 30, event);
    EXPECT_EQ(ask(HttpClient::EventToken_GoToNext, event).error_code(), NOT_YET);

    int prizes = 0;
    for (int tile = 0; tile < 25; ++tile) {
        const auto turned = turn(tile);
        // A second turn of the same tile must be refused without taking a token, or the 30 tokens
        // would run out before the last tile.
        EXPECT_EQ(turn(tile).error_code(), ALREADY_COMPLETED);
        // Where the prize lies is not known beforehand, so all 25 tiles are turned and those with
        // another reward type are passed over.
        if (synced(turned, "/user/event/token/metrix").at(0).getInteger("reward_type") != 22) continue;
        ++prizes;
        EXPECT_EQ(granted(turned).getInteger("reward_gold"), 1500);
    }
    EXPECT_EQ(prizes, 1);
    for (const JsonObject& reward : synced(login(), "/user/event/token/reward"))
        EXPECT_EQ(reward.getInteger("reward_count_cur"), reward.getInteger("reward_count_max"));

    const auto next = ask(HttpClient::EventToken_GoToNext, event);
    // The 25 turns and the move to the next board have together used 28 of the 30 tokens.
    EXPECT_EQ(synced(next, "/user/event/token").at(0).getInteger("count"), 2);
    EXPECT_EQ(synced(next, "/user/event/token").at(0).getInteger("pick_sequence"), 2);
    EXPECT_EQ(synced(next, "/user/event/token/metrix").size(), 25);
    // The answer tells all 25 tiles of the new board, but a login finds none under the event's id,
    // so no turned tile is left over.
    EXPECT_TRUE(rowsWith("/user/event/token/metrix", "event_id", event).empty());
}

TEST_F(EventsTest, EveryTenthBoardHasPrizesOfItsOwn) {
    // Sets the player on a board without playing the ones before it. The status must be set too,
    // since a successful pick moves it on and the next call would then be refused as already
    // picked.
    const auto pickOnBoard = [&](int board, int prize) {
        arrange([&](server::Dealing& dealing) {
            server::SyncRow& own = dealing.player.rows.row("/user/event/token", event);
            own.set("pick_sequence", board);
            own.set("status", GameConst::EventToken::Status::Pick);
        });
        return ask(HttpClient::EventToken_PickReward, event, prize).error_code();
    };
    EXPECT_EQ(pickOnBoard(9, 5), INVALID_PARAM);
    EXPECT_EQ(pickOnBoard(10, 1), INVALID_PARAM);
    EXPECT_EQ(pickOnBoard(10, 5), NetConst::Result_OK);
    EXPECT_EQ(pickOnBoard(11, 1), NetConst::Result_OK);
    // Prize 5 was taken on board 10 and stays used up, though board 20 is a tenth board again.
    EXPECT_EQ(pickOnBoard(20, 5), REACH_TO_LIMIT);
}

// Bits of a mask, so one claim can name both tracks.
constexpr std::uint32_t free_track = 1, premium_track = 2;

TEST_F(EventsTest, MatchesAndRubiesClimbThePass) {
    playRanked(PlayedMatch::lost, 7);  // only five of them count today
    playRanked(PlayedMatch::won, 5);
    EXPECT_EQ(cell("/user/battlepass", "point"), 125);
    EXPECT_EQ(cell("/user/battlepass", "mission_step"), 1);
    EXPECT_EQ(cell("/user/battlepass", "cost_for_skip_step"), 15);

    const int rubies = cell("/user/game", "cash_system");
    const auto bought = ask(HttpClient::BattlePass_GetPointInstantly);
    EXPECT_EQ(synced(bought, "/user/game").at(0).getInteger("cash_system"), rubies - 15);
    // The purchase fills up the current step, from 125 points to 200, where step 2 begins.
    EXPECT_EQ(synced(bought, "/user/battlepass").at(0).getInteger("point"), 200);
    EXPECT_EQ(synced(bought, "/user/battlepass").at(0).getInteger("mission_step"), 2);

    const auto claim = [&](int first, int last, std::uint32_t mask) {
        return ask(HttpClient::BattlePass_GetStepReward, first, last, mask);
    };
    EXPECT_EQ(claim(2, 2, free_track).error_code(), NOT_YET);
    // A range is claimed as a whole or not at all. Step 1 could be had, but steps 2 and 3 hold it
    // back, and it is still unclaimed below. The same goes for a mask with a track that the player
    // lacks.
    EXPECT_EQ(claim(1, 3, free_track).error_code(), NOT_YET);
    EXPECT_EQ(claim(1, 1, free_track | premium_track).error_code(), INVALID_CONDITION);
    EXPECT_EQ(granted(claim(1, 1, free_track)).getInteger("reward_gold"), 100);
    EXPECT_EQ(claim(1, 1, free_track).error_code(), ALREADY_COMPLETED);
    arrange(
        [](server::Dealing& dealing) { dealing.player.rows.row("/user/battlepass").set("premium_season_type", 1); });
    // The free track of step 1 is already claimed, yet the mask with both is accepted and brings
    // the premium reward.
    EXPECT_EQ(granted(claim(1, 1, free_track | premium_track)).getInteger("reward_gold"), 1000);

    // The season ends here with rewards unclaimed. They come by mail, and claiming them on the
    // pass only brings a message that says so.
    pass(Clock::month);
    EXPECT_EQ(claim(1, 1, free_track).error_message(), "MAIL_REWARD_OF_PAST_DAY");
    EXPECT_EQ(rowsWith("/user/mail", "reward_type", RewardType::unpack_card_pack).size(), 2u) << "both of step 2";
}

TEST_F(EventsTest, PointsBeyondTheLastStepBuyExtraRewards) {
    const auto extra = [&] { return ask(HttpClient::BattlePass_GetExtraPointReward); };
    EXPECT_EQ(rowsWith("/user/battlepass/step/reward", "slot_id", 0).at(0).getInteger("normal_reward_value"), 300);
    // 4500 points fill all 30 steps, so no more can be bought. The 399 beyond are enough for one
    // extra reward but not for a second.
    give(RewardType::battle_pass_point, 4500 + 399);
    EXPECT_EQ(ask(HttpClient::BattlePass_GetPointInstantly).error_code(), REACH_TO_LIMIT);
    EXPECT_EQ(extra().error_code(), NOT_YET);  // the steps come first
    ASSERT_TRUE(ask(HttpClient::BattlePass_GetStepReward, 1, 30, free_track).succeeded());
    EXPECT_EQ(granted(extra()).getInteger("reward_gold"), 300);
    EXPECT_EQ(extra().error_code(), NOT_YET);

    // More than enough points for all the rest, so that only the limit of 20 can stop it. The loop
    // starts at 2 because one has been taken above.
    give(RewardType::battle_pass_point, 100'000);
    for (int count = 2; count <= 20; ++count) EXPECT_TRUE(extra().succeeded());
    EXPECT_EQ(extra().error_code(), REACH_TO_LIMIT);
}

// Else the lobby would find the same content overdue, and ask again and again.
TEST_F(EventsTest, ARefreshTellsTheNewDayAlsoWhenAnotherAnswerHasHadIt) {
    namespace Content = GameConst::TimeBasedContentType;
    pass(Clock::day);
    // This answer takes the new day's changes with it. Without it, the rows below could be there
    // merely because they had not been told yet.
    news();
    const std::pair<std::uint32_t, const char*> contents[] = {
        {Content::attendance, "/user/attendance"},
        {Content::attendance, "/user/attendance/slot"},
        {Content::event_token_daily_reset, "/user/event/token"},
        {Content::battle_pass, "/user/battlepass"},
        {Content::challenge_season_seq, "/user/challengemode"},
        {Content::coop_pve_ticket_refill, "/user/coin"},
        {Content::coop_pve_daily_free_card, "/user/coop/pve"},
    };
    for (const auto& [content, path] : contents) {
        const auto answer = ask(HttpClient::RefreshTimeBasedContent, content);
        EXPECT_FALSE(synced(answer, path).empty()) << path;
        EXPECT_GT(answer.getLong("remain_time"), Clock::day);
    }
}

TEST_F(EventsTest, WhatIsOnNoBoardIsRefused) {
    // Input that fits no board is refused before any question of time: no prize is picked here,
    // yet a turn outside the board gives INVALID_PARAM and not NOT_YET. Column 5 in row 0 would
    // come out as tile 5 if only the sum were checked. Likewise a last step beyond the pass is
    // invalid, while one merely not reached is NOT_YET.
    const MsgPackMessage answers[] = {
        ask(HttpClient::AttendanceRewards, 99, 1),
        ask(HttpClient::AttendanceRewards, month, 0),
        ask(HttpClient::AttendanceRewards, month, 301),  // the slot of another board's first day
        ask(HttpClient::AttendanceWeeklyFinishedReward, month, -1),
        ask(HttpClient::AttendanceWeeklyFinishedReward, newcomer, 0),
        ask(HttpClient::EventToken_PickReward, 99, 1),
        ask(HttpClient::EventToken_PickReward, event, 99),
        ask(HttpClient::EventToken_GetReward, event, 5, 0),
        ask(HttpClient::EventToken_GetReward, event, 0, -1),
        ask(HttpClient::BattlePass_GetStepReward, 0, 1, free_track),
        ask(HttpClient::BattlePass_GetStepReward, 2, 1, free_track),
        ask(HttpClient::BattlePass_GetStepReward, 1, INT32_MAX, free_track),
        ask(HttpClient::BattlePass_GetStepReward, 1, 1, 4u),
        ask(HttpClient::BattlePass_GetSupportReward, 1),
    };
    for (const MsgPackMessage& answer : answers) EXPECT_EQ(answer.error_code(), INVALID_PARAM) << &answer - answers;
}

}  // namespace
}  // namespace tarnhold
