/*
 * Keeps the player's league standing, rank, past record and penalty guard as rows that the sync
 * fills. What is not listed in COLUMNS, such as the cached design row, the previous rank and the
 * deadlines, is made on this side by the update methods. Those that make deadlines follow a merge,
 * while the one for the rank has to precede it.
 */
#pragma once

#include <algorithm>
#include <string>

#include "core/util/Util.h"
#include "refdata/store/SpriteSource.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct RefLeague;

struct UserLeague : UserDataBase {
    int cur_season_year = 0;
    int cur_season_seq = 0;
    int lose_gauge = 0;
    int cur_point = 0;
    int cur_league_ref_id = 0;
    int cur_league_group_id = 0;
    int cur_season_max_point = 0;
    int cur_season_max_league_ref_id = 0;
    int total_season_max_point = 0;
    int total_season_max_league_ref_id = 0;
    int remain_prev_season_reward = 0;
    COLUMNS(UserLeague, cur_season_year, cur_season_seq, lose_gauge, cur_point, cur_league_ref_id, cur_league_group_id,
            cur_season_max_point, cur_season_max_league_ref_id, total_season_max_point, total_season_max_league_ref_id,
            remain_prev_season_reward)

    // The league below stays the old one until this is called: screens show a promotion before it takes effect.
    void UpdateLeagueID();
    // Without a row of the design tables: none, 0, an empty name, no picture.
    Row<RefLeague> cur_ref_league();
    int cur_league_id();
    int cur_ref_league_group_id();
    std::string name() const;
    void GetIconSprite(SpriteCallback callback) const;

    // The stored maximum lags behind until UpdateLeagueID: with 1200 stored and cur_point at 1250,
    // this already gives 1250.
    int cur_season_max_point_by_milestone() const { return std::max(cur_season_max_point, cur_point); }

private:
    // Filled by UpdateLeagueID, at the latest when cur_ref_league finds it empty.
    Row<RefLeague> _cur_ref_league;
};

struct UserLeagueRank : UserDataBase {
    int rank = 0;
    COLUMNS(UserLeagueRank, rank)

    int prev_rank = 0;  // before the latest table

    // Once the new table is merged it is too late: rank is then the new one, and both would be
    // equal.
    void UpdatePrevRank() { prev_rank = rank; }
};

struct UserLeagueRecord : UserDataBase {
    int prev_season_league_ref_id = 0;
    int prev_season_max_point = 0;
    int prev_season_max_league_ref_id = 0;
    int prev_season_rank = 0;
    int all_season_top_rank = 0;
    COLUMNS(UserLeagueRecord, prev_season_league_ref_id, prev_season_max_point, prev_season_max_league_ref_id,
            prev_season_rank, all_season_top_rank)
};

struct UserLeaguePenaltyGuard : UserDataBase {
    // A duration as of the sync. UpdateRemainTime, passed along where the row is bound, makes a
    // deadline of it that stays right as time goes by.
    std::int64_t next_reset_remain_time_tick = 0;
    COLUMNS(UserLeaguePenaltyGuard, next_reset_remain_time_tick)

    void UpdateRemainTime() { _reset_time = Util::FutureFromNow(next_reset_remain_time_tick); }
    TimeSpan reset_remain_time() const { return timeUntil(_reset_time); }

private:
    DateTime _reset_time;
};

// What is offered on reaching a league. The premium shop holds these rows.
struct UserLeaguePackage : MultiRowDataBase {
    int slot_id = 0;
    int league_ref_id = 0;
    int purchase_count = 0;
    // These four are durations. UpdateRenewTime makes deadlines of the begin and the end only; the
    // first begin and the cool time stay as they were sent.
    std::int64_t remain_first_begin_tick = 0;
    std::int64_t remain_begin_tick = 0;
    std::int64_t remain_end_tick = 0;
    std::int64_t remain_cool_tick = 0;
    COLUMNS(UserLeaguePackage, slot_id, league_ref_id, purchase_count, remain_first_begin_tick, remain_begin_tick,
            remain_end_tick, remain_cool_tick)

    DateTime begin_time;
    DateTime end_time;

    int GetSlotId() const override { return slot_id; }
    // Has to run again whenever the tick columns are rewritten, or both times stay those of the
    // earlier table.
    void UpdateRenewTime() {
        begin_time = Util::FutureFromNow(remain_begin_tick);
        end_time = Util::FutureFromNow(remain_end_tick);
    }
    TimeSpan remain_begin_time() const { return timeUntil(begin_time); }
    TimeSpan remain_end_time() const { return timeUntil(end_time); }
    DateTime RemainEndTime() const { return end_time; }
};

class LeagueDataManager : public SyncHandler {
public:
    LeagueDataManager();

    const Shared<UserLeague>& league() const { return league_base; }
    const Shared<UserLeagueRank>& rank() const { return league_rank; }
    const Shared<UserLeagueRecord>& record() const { return user_league_record; }
    const Shared<UserLeaguePenaltyGuard>& penalty_guard() const { return user_league_penalty_guard; }

    // Can be null until the first table has come, which is why onLeague tests it before reading
    // the old season.
    Shared<UserLeague> league_base;
    Shared<UserLeagueRank> league_rank;
    Shared<UserLeagueRecord> user_league_record;
    Shared<UserLeaguePenaltyGuard> user_league_penalty_guard;

private:
    void onLeague(const JsonTable& table);
};

}  // namespace tarnhold
