/*
 * Holds a player's profile as an answer brings it, together with what the client adds. Members
 * named in FIELDS belong to the record; make_time and the is_update flags don't, and are set by
 * ProfileManager and the Update methods. After the profile itself has come, season, icon and
 * challenge parts can be handed in, each raising its flag. The lookups only read the lists and
 * change nothing.
 */
#pragma once

#include <vector>

#include "net/wire/ApiRecords.h"
#include "refdata/store/BinaryData.h"
#include "userdata/cards/CardItem.h"
#include "userdata/guild/GuildRows.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchLogManager.h"
#include "userdata/modes/CoopPvEManager.h"
#include "userdata/player/SystemDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/rewards/VIPManager.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {

// The parts of a profile that have requests of their own.
struct Profile_IconList {
    RowList<UserHonorPlayerIcon> list_honor_player_icon;
    FIELDS(Profile_IconList, list_honor_player_icon)
};

// It has no fields, so its arrival is all it can tell: UpdateChallengeData keeps nothing of it but
// the flag.
struct Profile_ChallengeMode {
    FIELDS(Profile_ChallengeMode)
};

struct ProfileBinary {
    BinaryData profile_data;
    FIELDS(ProfileBinary, profile_data)
};

// A player as others see them.
struct Profile {
    int league_id = 0;
    Shared<UserGuild> user_guild;
    Shared<UserGameData> user_game_data;
    Shared<UserSystem> user_system;
    Shared<UserLeague> user_league;
    Shared<UserLeagueRecord> user_league_record;
    Shared<UserSeasonCard> user_season_card;
    int cur_league_rank = 0;
    Shared<UserVIP> user_vip;
    RowList<UserMatchLogWins> list_match_log_wins;
    RowList<UserMatchLogHero> list_match_log_hero;
    RowList<UserHonorHeroEdge> list_hero_edge;
    RowList<UserCoopPvERecord> list_coop_pve_record;
    int player_icon_possessions = 0;
    RowList<CardItem> list_card_item;
    RowList<UserSkinSlot> list_skin_slot;
    // getPrevSeasonRecordGame relies on this order, as it takes the entry after the one asked for.
    // UpdatePrevSeasonData replaces all three season lists whole, even by empty ones.
    std::vector<UserSeasonRecordGame> list_user_season_record_game;  // the latest season first
    std::vector<UserSeasonRecordWin> list_user_season_record_win;
    std::vector<UserSeasonRecordCard> list_user_season_record_card;
    FIELDS(Profile, league_id, user_guild, user_game_data, user_system, user_league, user_league_record,
           user_season_card, cur_league_rank, user_vip, list_match_log_wins, list_match_log_hero, list_hero_edge,
           list_coop_pve_record, player_icon_possessions, list_card_item, list_skin_slot, list_user_season_record_game,
           list_user_season_record_win, list_user_season_record_card)

    DateTime make_time;  // when it came
    // From 0 up to and including 5 minutes a profile is fresh, and ProfileManager::getProfile
    // answers with it without a request.
    bool is_too_old() const;

    // What the screens have fetched since. Passing none changes nothing.
    void UpdatePrevSeasonData(const Shared<Profile_PrevSeason>& prev_season);
    void UpdateIconList(const Shared<Profile_IconList>& icon_list);
    void UpdateChallengeData(const Shared<Profile_ChallengeMode>& profile_challenge);
    // The flags tell a part that was fetched and is empty from one that was never fetched. No
    // method here sets them back.
    bool is_update_prevseason = false;
    bool is_update_icon_list = false;
    bool is_update_challenge = false;
    Shared<Profile_IconList> user_icon_list;

    // This and the next need a profile that came with a user_league, as they read straight through
    // it.
    int CurSeasonMaxPoint() const { return user_league->cur_season_max_point; }
    int TotalSeasonMaxPoint() const { return user_league->total_season_max_point; }
    // Returns none, or 0, without such a row.
    Shared<UserMatchLogWins> FindMatchLogWins(int match_type) const;
    Shared<UserMatchLogWins> RankedWins() const;
    Shared<UserMatchLogWins> CasualWins() const;
    Shared<UserHonorHeroEdge> GetHeroEdge(int ref_id) const;
    // A slot whose skin_id is 0 gives the same answer as no slot at all.
    int GetSkinID(int ref_id) const;
    // Of the season right before that one, in the same year.
    Ptr<const UserSeasonRecordGame> getPrevSeasonRecordGame(int year, int seq) const;
};

}  // namespace tarnhold
