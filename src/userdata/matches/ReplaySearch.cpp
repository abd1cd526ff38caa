/*
 * Collects from the reference tables which values the conditions of a replay search may have, and
 * tests a player's conditions against them. The dictionary is built first and then handed to
 * checkInvalidCondition, which looks up the four conditions by their keys.
 */
#include "userdata/matches/ReplaySearch.h"

#include <algorithm>

#include "core/constants/ActorConst.h"
#include "core/constants/MatchConst.h"
#include "refdata/battle/RefActor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/store/RefDataManager.h"

namespace tarnhold {

// Adding 7 and then 3 gives the list 7, 3 with a minimum of 3 and a maximum of 7. While the list
// is empty, the minimum lies above the maximum.
void ReplaySearchKeyInfo::add(int key) {
    key_list.push_back(key);
    key_min = std::min(key_min, key);
    key_max = std::max(key_max, key);
}

namespace ReplaySearch {

using namespace GameConst::SearchableReplay;

Keys getReplaySearchKeyDictionary() {
    ReplaySearchKeyInfo leagues, maps, heroes, results;
    for (const auto& [id, league] : allRows<RefLeague>()) leagues.add(id);
    // Needs the leagues to be complete, since it keeps the maps of the league with the highest id:
    // with leagues 1, 2 and 5, those of league 5.
    for (const auto& [key, map] : allRows<RefLeagueMap>())
        if (map->league_id == leagues.key_max) maps.add(map->map_id);
    for (const auto& [id, actor] : allRows<RefActor>())
        if (actor->type == GameConst::RefActor::Type::hero) heroes.add(id);
    // Reorders the list alone; minimum and maximum still go by id. Heroes with the same sort_index
    // keep their table order.
    std::ranges::stable_sort(heroes.key_list, {}, [](int id) { return RefActor::GetActor(id)->sort_index; });
    for (int result = MatchResultSearchTypes::Min; result <= MatchResultSearchTypes::Max; ++result) results.add(result);

    return {{KeyByKeyMap::Search_From_LeagueID, leagues},
            {KeyByKeyMap::Search_From_MapID, maps},
            {KeyByKeyMap::Search_From_HeroID, heroes},
            {KeyByKeyMap::Search_From_MatchResult, results}};
}

bool checkInvalidCondition(const ReplaySearchConditions& conditions, const Keys& keys) {
    return checkInvalidCondition_inner(conditions.league_id, keys, KeyByKeyMap::Search_From_LeagueID) &&
           checkInvalidCondition_inner(conditions.map_id, keys, KeyByKeyMap::Search_From_MapID) &&
           checkInvalidCondition_inner(conditions.hero_id, keys, KeyByKeyMap::Search_From_HeroID) &&
           checkInvalidCondition_inner(conditions.match_result, keys, KeyByKeyMap::Search_From_MatchResult);
}

bool checkInvalidCondition_inner(int condition, const Keys& keys, int condition_key) {
    // Without an entry for the condition the test fails, even for No_Condition.
    const ReplaySearchKeyInfo* allowed = keys.find(condition_key);
    return allowed &&
           (condition == Search_Condition::No_Condition || std::ranges::count(allowed->key_list, condition) > 0);
}

}  // namespace ReplaySearch

}  // namespace tarnhold
