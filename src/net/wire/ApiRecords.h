#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/base/Fields.h"

// Records that travel whole in requests to the game server and in its answers.

namespace tarnhold {

// So that requests and answers can be packed and read. Once, at start-up.
void registerApiRecords();

// Under "error_params" of a failed answer: what goes into the gaps of its error text.
struct ErrorCodeParam {
    std::vector<std::string> array_param;
    std::vector<std::int32_t> array_param_type;  // a NetConst::ErrorCode::ParamType for each
    std::vector<std::string> list_error_msg;     // as the player reads them; made here, never sent

    int param_count() const { return static_cast<int>(array_param_type.size()); }
    // Appends all messages that aren't empty; none unless each parameter has its type.
    void SetupErrorString();
    // Empty for what can't be shown: no such parameter, an unknown type, no time left.
    std::string GetMessage(int index) const;

    FIELDS(ErrorCodeParam, array_param, array_param_type)
};

// One season of its type: the seq-th of a year.
struct SeasonSequence {
    std::int32_t type = 0;
    std::int32_t year = 0;
    std::int32_t seq = 0;
    std::int64_t begin_time = 0;

    std::string ToString() const;

    FIELDS(SeasonSequence, type, year, seq, begin_time)
};

// Which replays are wanted; -1 is any.
struct ReplaySearchConditions {
    std::int32_t league_id = 0;
    std::int32_t map_id = 0;
    std::int32_t hero_id = 0;
    std::int32_t match_result = 0;
    std::int32_t search_begin_index = 0;  // of the first one in the answer
    FIELDS(ReplaySearchConditions, league_id, map_id, hero_id, match_result, search_begin_index)
};

// A player's longest challenge with a hero.
struct ChallengeModeBestMatch {
    std::vector<std::int32_t> array_unlock_card_ref_id;
    std::int64_t best_match_id = 0;
    std::int32_t client_code_version = 0;
    std::int32_t refdata_revision = 0;  // the revision of replays
    std::int32_t point = 0;             // not sent: the client notes for which ranking points it has asked
    FIELDS(ChallengeModeBestMatch, array_unlock_card_ref_id, best_match_id, client_code_version, refdata_revision,
           point)

    // Whether this client would compute it as the client did that has played it.
    bool is_replay_available() const;
};

// After how many seconds the client asks again; -1: never.
struct RefreshInterval {
    OrderedMap<std::string, std::int32_t> map_interval_sec;

    int Get(const std::string& name) const {
        const std::int32_t* seconds = map_interval_sec.find(name);
        return seconds ? *seconds : -1;
    }
    int UserNotify() const { return Get("_user_notify"); }
    int UserMail() const { return Get("_user_mail"); }
    int RealTimelNotice() const { return Get("_real_time_notice"); }
    int GuildChatActive() const { return Get("guild_chat_active"); }
    int GuildChatDeactive() const { return Get("guild_chat_deactive"); }
    int GuildSupportInfo() const { return Get("guild_cardsupport"); }

    FIELDS(RefreshInterval, map_interval_sec)
};

// A friendly match that a player has asked for, or is invited to.
struct UserFriendshipMatch {
    std::int32_t user_id = 0;
    std::int32_t status = 0;  // Const::FriendshipMatchStatus_*
    std::int32_t opponent_id = 0;
    std::string opponent_name;
    std::int64_t match_id = 0;
    std::string region;
    std::int32_t server_id = 0;
    std::string server_ip;
    std::int32_t server_port = 0;
    std::string request_msg;
    std::int32_t opponent_hero = 0;
    std::int32_t opponent_hero_edge = 0;
    std::int32_t opponent_hero_skin = 0;
    std::int32_t map_id = 0;
    FIELDS(UserFriendshipMatch, user_id, status, opponent_id, opponent_name, match_id, region, server_id, server_ip,
           server_port, request_msg, opponent_hero, opponent_hero_edge, opponent_hero_skin, map_id)

    int revision = 1;  // rises with every change

    // The invitation is over.
    void Reset();
    // All but the player's own data, and the edge and skin of the opponent's hero.
    void CopyFrom(const UserFriendshipMatch& source);
};

// How a player has done in a past season, by match type. Times are logic frames.
struct UserSeasonRecordGame {
    std::int32_t match_type = 0, season_year = 0, season_seq = 0;
    std::int32_t play_cnt = 0, tier2_upgrade_cnt = 0, tier3_upgrade_cnt = 0;
    std::int64_t play_time_sum = 0, tier2_upgrade_time_sum = 0, tier3_upgrade_time_sum = 0;
    std::int64_t kill_hero_sum = 0, kill_mine_sum = 0;
    std::int32_t last_league_ref_id = 0, last_point = 0, last_rank = 0;
    FIELDS(UserSeasonRecordGame, match_type, season_year, season_seq, play_cnt, play_time_sum, tier2_upgrade_cnt,
           tier2_upgrade_time_sum, tier3_upgrade_cnt, tier3_upgrade_time_sum, kill_hero_sum, kill_mine_sum,
           last_league_ref_id, last_point, last_rank)
};

struct UserSeasonRecordWin {
    std::int32_t match_type = 0, season_year = 0, season_seq = 0;
    std::int32_t hero_ref_id = 0, win = 0, hero_edge_level = 0;
    FIELDS(UserSeasonRecordWin, match_type, season_year, season_seq, hero_ref_id, win, hero_edge_level)
};

struct UserSeasonRecordCard {
    std::int32_t match_type = 0, season_year = 0, season_seq = 0;
    std::int32_t card_ref_id = 0, use_cnt = 0;
    FIELDS(UserSeasonRecordCard, match_type, season_year, season_seq, card_ref_id, use_cnt)
};

struct Profile_PrevSeason {
    std::vector<UserSeasonRecordGame> list_user_season_record_game;
    std::vector<UserSeasonRecordWin> list_user_season_record_win;
    std::vector<UserSeasonRecordCard> list_user_season_record_card;
    FIELDS(Profile_PrevSeason, list_user_season_record_game, list_user_season_record_win, list_user_season_record_card)
};

}  // namespace tarnhold
