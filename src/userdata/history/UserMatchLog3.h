/*
 * Holds one history row of a two-player match, with separate columns for the player and the
 * opponent. getMembers() folds these columns into two Member values at its first use and keeps
 * them. Whether the match can be replayed is decided by the rule shared with UserMatchLog4, and
 * the match log is taken from replay_data.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "net/wire/BattleRecords.h"
#include "userdata/history/UserMatchLog4.h"

namespace tarnhold {

// The former layout of a history row, made for two players.
struct UserMatchLog3 {
    using Deck = std::vector<Shared<BattleCardItem>>;
    // getMembers() fills this by position, so the order of the fields here must agree with the
    // lists there.
    struct Member {
        int user_id = 0;
        std::string name;
        int castle_level = 0;
        int point = 0;
        int point_delta = 0;
        Deck deck;
    };

    DateTime event_time;
    std::int64_t match_id = 0;
    int match_type = 0, map_id = 0, client_code_version = 0, refdata_revision = 0;
    int player_id = 0, player_castle_level = 0, player_point = 0, player_point_delta = 0;
    int opponent_id = 0, opponent_castle_level = 0, opponent_point = 0, opponent_point_delta = 0;
    std::string player_name, opponent_name;
    int player_icon = 0, hero_edge = 0, opponent_player_icon = 0, opponent_hero_edge = 0;
    bool win = false, draw = false;
    int end_reason = 0, elapsed_sec = 0, player_streak = 0, player_rank = 0, opponent_rank = 0;
    Deck player_deck, opponent_deck;
    Shared<BattleGuildData> guild_data, opponent_guild_data;
    // Named in FIELDS, unlike its namesake in UserMatchLog4, so it is one of the row's own
    // columns. While it is null, getMatchLog() gives null.
    Shared<UserMatchLogReplay> replay_data;
    FIELDS(UserMatchLog3, event_time, match_id, match_type, map_id, client_code_version, refdata_revision, player_id,
           player_name, player_castle_level, player_point, opponent_id, opponent_name, opponent_castle_level,
           opponent_point, player_icon, hero_edge, opponent_player_icon, opponent_hero_edge, win, draw, end_reason,
           elapsed_sec, player_point_delta, opponent_point_delta, player_streak, player_rank, opponent_rank,
           player_deck, opponent_deck, guild_data, opponent_guild_data, replay_data)

    // The later match first.
    static std::vector<Shared<UserMatchLog3>> CreateLogList(std::vector<Shared<UserMatchLog3>> logs);

    // Made at the first use: the player who asks comes first.
    const std::vector<Member>& getMembers(int client_id) const;
    bool is_replay_available() const { return isReplayable(match_type, client_code_version, refdata_revision); }
    Shared<MatchLog> getMatchLog() const { return replay_data ? replay_data->match_log() : nullptr; }

private:
    // Empty means not made yet. Columns changed after the first getMembers() no longer reach it.
    mutable std::vector<Member> _members;
};

}  // namespace tarnhold
