/*
 * Answers questions about a fetched profile: whether it is out of date, which row fits an id or a
 * match type, and what record the season before has. The lookups search the profile's lists from
 * the front, all but the season lookup through firstWith. The Update methods take in parts that
 * arrive later and mark them as fetched; getPrevSeasonRecordGame reads a list that
 * UpdatePrevSeasonData replaces.
 */
#include "userdata/social/Profile.h"

#include <algorithm>
#include <cstdlib>

#include "core/constants/GameConst.h"

namespace tarnhold {
namespace {

// The column is a member pointer applied through each row's Shared, so the rows searched must not
// be none. Of several rows with the same value the first wins.
template <class T>
Shared<T> firstWith(const RowList<T>& rows, auto column, int value) {
    const auto found = std::ranges::find(rows, value, column);
    return found != rows.end() ? *found : nullptr;
}

}  // namespace

bool Profile::is_too_old() const {
    const double minutes = (DateTime::utcNow() - make_time).totalMinutes();
    return minutes > 5 || minutes < 0;  // the clock may have been set back
}

void Profile::UpdatePrevSeasonData(const Shared<Profile_PrevSeason>& prev_season) {
    if (!prev_season) return;
    is_update_prevseason = true;
    list_user_season_record_game = prev_season->list_user_season_record_game;
    list_user_season_record_win = prev_season->list_user_season_record_win;
    list_user_season_record_card = prev_season->list_user_season_record_card;
}

void Profile::UpdateIconList(const Shared<Profile_IconList>& icon_list) {
    if (!icon_list) return;
    is_update_icon_list = true;
    user_icon_list = icon_list;
}

void Profile::UpdateChallengeData(const Shared<Profile_ChallengeMode>& profile_challenge) {
    if (profile_challenge) is_update_challenge = true;
}

Shared<UserMatchLogWins> Profile::FindMatchLogWins(int match_type) const {
    return firstWith(list_match_log_wins, &UserMatchLogWins::match_type, match_type);
}

Shared<UserMatchLogWins> Profile::RankedWins() const {
    return FindMatchLogWins(GameConst::MatchType::ranked);
}

Shared<UserMatchLogWins> Profile::CasualWins() const {
    return FindMatchLogWins(GameConst::MatchType::casual);
}

Shared<UserHonorHeroEdge> Profile::GetHeroEdge(int ref_id) const {
    return firstWith(list_hero_edge, &UserHonorHeroEdge::hero_ref_id, ref_id);
}

int Profile::GetSkinID(int ref_id) const {
    const auto slot = firstWith(list_skin_slot, &UserSkinSlot::target_actor, ref_id);
    return slot ? slot->skin_id : 0;
}

Ptr<const UserSeasonRecordGame> Profile::getPrevSeasonRecordGame(int year, int seq) const {
    const auto& records = list_user_season_record_game;
    auto record = std::ranges::find_if(
        records, [&](const auto& game) { return game.season_year == year && game.season_seq == seq; });
    // The latest season comes first, so the entry after the match is the earlier one. With 2024/3,
    // 2024/2, 2023/4, asking for 2024/3 gives 2024/2; asking for 2024/2 gives none, as the year
    // differs. The last entry has nothing after it.
    if (record == records.end() || ++record == records.end()) return nullptr;
    // A gap gives none too: if season 3 is followed by 1, the distance is 2. The result points
    // into the profile's own list and doesn't outlast its replacement.
    return record->season_year == year && std::abs(record->season_seq - seq) <= 1 ? &*record : nullptr;
}

}  // namespace tarnhold
