/*
 * Binds the league's sync paths to their rows and works out what the tables do not say: the rank
 * before the latest one, the best points so far and whether the season has changed. The design row
 * of the player's league is looked up apart from the merging, in UpdateLeagueID.
 */
#include "userdata/league/LeagueDataManager.h"

#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"
#include "userdata/UserDataManager.h"
#include "userdata/shop/PremiumShopManager.h"

namespace tarnhold {

void UserLeague::UpdateLeagueID() {
    _cur_ref_league = RefDataManager::GetRefData<RefLeague>(cur_league_ref_id);
    cur_season_max_point = std::max(cur_season_max_point, cur_point);
    total_season_max_point = std::max(total_season_max_point, cur_point);
    ++revision;
}

Row<RefLeague> UserLeague::cur_ref_league() {
    if (!_cur_ref_league) UpdateLeagueID();
    return _cur_ref_league;
}

int UserLeague::cur_league_id() {
    return cur_ref_league() ? _cur_ref_league->id : 0;
}

int UserLeague::cur_ref_league_group_id() {
    return cur_ref_league() ? _cur_ref_league->group_id : 0;
}

// Being const, it cannot start the lookup as cur_ref_league does, so the name is empty until a
// lookup has been made.
std::string UserLeague::name() const {
    return _cur_ref_league ? _cur_ref_league->name() : std::string();
}

void UserLeague::GetIconSprite(SpriteCallback callback) const {
    if (_cur_ref_league)
        _cur_ref_league->GetIconSprite(std::move(callback));
    else if (callback)
        callback(nullptr);
}

LeagueDataManager::LeagueDataManager() {
    keepBy("/user/league", league_base, [this](SyncParam& param) { onLeague(param.json_value_data); });
    holdBy("/user/league/rank", league_rank, [this](SyncParam& param) {
        // Comes before the merge, which overwrites rank: with 40 held and 35 arriving, prev_rank
        // becomes 40. At the first table there is no row yet, and prev_rank stays 0.
        if (league_rank) league_rank->UpdatePrevRank();
        merge(league_rank, param.json_value_data);
    });
    handOver("/user/league/package", *userData().premidum_shop_manager());
    keep("/user/league/record", user_league_record);
    keep("/user/league/penaltyguard", user_league_penalty_guard, &UserLeaguePenaltyGuard::UpdateRemainTime);
}

void LeagueDataManager::onLeague(const JsonTable& table) {
    // Copied before the merge changes the row. Year 0 means that no season was held, so the first
    // table raises no flag.
    const int year = league_base ? league_base->cur_season_year : 0;
    const int seq = league_base ? league_base->cur_season_seq : 0;
    merge(league_base, table);
    if (year != 0 && (year != league_base->cur_season_year || seq != league_base->cur_season_seq))
        userData().IsChangeSeason = true;
}

}  // namespace tarnhold
