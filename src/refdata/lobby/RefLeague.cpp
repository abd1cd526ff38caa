/*
 * Links the league tables and answers questions about points, ranks and rewards. Linking sorts the
 * leagues by their starting points and hangs each battlefield row on its league; the point lookups
 * then walk that sorted list and depend on its order. Growth rewards are found through a key made
 * of reward type and league, and the milestones are indexed by the hero they give.
 */
#include "refdata/lobby/RefLeague.h"

#include <algorithm>
#include <array>

#include "core/constants/Const.h"
#include "core/text/Format.h"
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/text/LocalText.h"
#include "refdata/text/StringManager.h"

namespace tarnhold {

// RefLeague

void RefLeague::PostLink_Static() {
    // The list is static and outlives one linking, so it is emptied first; otherwise linking again
    // would add each league twice.
    league_list.clear();
    for (const auto& [id, row] : allRows<RefLeague>()) league_list.push_back(row);
    std::stable_sort(league_list.begin(), league_list.end(),
                     [](const auto& a, const auto& b) { return a->cutline_point < b->cutline_point; });
    // Must follow the sort: the last league is now the one with the highest cutline.
    champions_league_id = league_list.back()->id;
}

void RefLeagueMap::PostLink_Static() {
    // A row whose league_id finds no league is skipped.
    for (const auto& [key, row] : allRows<RefLeagueMap>())
        if (RefLeague* league = linking<RefLeague>(row->league_id)) league->addLeagueMap(row);
}

std::string RefLeague::name() const {
    return StringManager::GetLeagueName(id);
}
std::string RefLeague::desc() const {
    return StringManager::GetLeagueDesc(id);
}

void RefLeague::GetIconSprite(SpriteCallback callback) const {
    SpriteSource::find(icon, std::move(callback));
}

void RefLeague::GetIconSpriteSubID(SpriteCallback callback) const {
    constexpr std::array<std::string_view, 4> badges{"icon_league_i", "icon_league_ii", "icon_league_iii",
                                                     "icon_league_iv"};
    if (sub_id >= 1 && sub_id <= 4) SpriteSource::find(badges[sub_id - 1], std::move(callback));
}

void RefLeague::pickPlayableMapList(int, Rows<RefMatchMap>& list) const {
    // Appends to the caller's list without clearing it and leaves out maps that have no
    // RefMatchMap row. The version argument has no influence.
    for (const auto& map : map_list)
        if (auto row = RefDataManager::GetRefData<RefMatchMap>(map->map_id)) list.push_back(std::move(row));
}

Row<RefLeague> RefLeague::GetLeague(int point) {
    Row<RefLeague> reached;
    // The first league is taken whatever its cutline, and later ones replace it while their
    // cutline is reached. With cutlines 0, 300 and 600, 450 points end at the league of 300. The
    // result is empty only if there are no leagues.
    for (const auto& league : league_list)
        if (!reached || league->cutline_point <= point) reached = league;
    return reached;
}

Row<RefLeague> RefLeague::GetNextLeague(int point) {
    // Strictly greater, so with cutlines 0, 300 and 600 a player at exactly 300 gets the league of
    // 600 as the next one.
    for (const auto& league : league_list)
        if (league->cutline_point > point) return league;
    return {};
}

Row<RefLeague> RefLeague::GetLeagueID(int leagueID) {
    for (const auto& league : league_list)
        if (league->id == leagueID) return league;
    return {};
}

std::string RefLeague::GetChampionsLeaguePointString(int fontsize, int rank) {
    if (rank == 0) return "-";
    // 11, 12 and 13 take "th" in every hundred: 111 gives 11, so last becomes 0, while 21 keeps
    // its 1 and takes "st".
    const bool teen = rank % 100 >= 11 && rank % 100 <= 13;
    const int last = teen ? 0 : rank % 10;
    const char* ending = last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return formatText("{0}<size={1}>{2}</size>", rank, fontsize, localText(ending));
}

// Growth and rewards

int RefLeagueGrowth::GetRewardAmount(int growth_reward_type, int league_ref_id, int reward_amount) {
    namespace RewardType = GameConst::RewardType;
    constexpr std::array growing{RewardType::gold_by_league, RewardType::cash_by_league, RewardType::card_by_league,
                                 RewardType::card_piece_by_league};
    if (std::find(growing.begin(), growing.end(), growth_reward_type) == growing.end()) return reward_amount;
    // A type and league without a growth row leave the amount as it is. With a ratio of 1.5, an
    // amount of 200 becomes 300.
    const auto row = RefDataManager::GetRefData<RefLeagueGrowth>(makeKey(growth_reward_type, league_ref_id));
    return row ? toInt32(row->growh_ratio * static_cast<float>(reward_amount)) : reward_amount;
}

Row<RefLeagueSeasonRankReward> RefLeagueSeasonRankReward::GetToRewardID(int reward_id) {
    return firstRow<RefLeagueSeasonRankReward>([&](const auto& row) { return row.reward_ref_id == reward_id; });
}

void RefMilestoneByLeague::PostLink_Static() {
    milestoneDatas.clear();
    dic_hero_reward_condition.clear();
    for (const auto& [point, row] : allRows<RefMilestoneByLeague>()) {
        milestoneDatas.push_back(row);
        // Only the first of the three reward slots is checked, so a hero card in slot 1 or 2 isn't
        // found by HeroRewardPoint.
        if (row->reward_type_0 == GameConst::RewardType::card && RefActor::IsHero(row->reward_ref_id_0))
            dic_hero_reward_condition.add(row->reward_ref_id_0, point);
    }
    std::stable_sort(milestoneDatas.begin(), milestoneDatas.end(),
                     [](const auto& a, const auto& b) { return a->league_point < b->league_point; });
}

}  // namespace tarnhold
