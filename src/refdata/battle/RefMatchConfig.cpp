/*
 * Reads match settings and keeps the list of castle levels.
 */
#include "refdata/battle/RefMatchConfig.h"

#include "core/constants/Const.h"
#include "refdata/modes/RefChallengeActor.h"

namespace tarnhold {

bool RefMatchConfig::useChallengeData() {
    // The setting alone is not enough: without challenge actor rows the answer stays false.
    return GetValueInt(Const::MatchConfig_ReplayRevision_Mistrock) >= 1 && !allRows<RefChallengeActor>().empty();
}

int RefMatchConfig::early_access_card_min_league_id() {
    return GetValueInt(Const::MatchConfig_Early_Access_Card_Min_League_ID);
}

void RefCastleLevel::PostLink_Static() {
    // Emptied first so that linking again does not double the levels.
    level_list.clear();
    for (const auto& [key, row] : allRows<RefCastleLevel>()) level_list.push_back(row);
}

}  // namespace tarnhold
