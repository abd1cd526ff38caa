/*
 * Holds the player's league milestone rows and derives from them an index by points. Each sync
 * merges the rows and then rebuilds the index, so lookups by points agree with the rows. The
 * search for the next milestone to claim compares the design table with that index and the
 * season's highest points.
 */
#include "userdata/progress/MilestoneManager.h"

#include "refdata/lobby/RefLeague.h"
#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"

namespace tarnhold {

MilestoneManager::MilestoneManager() {
    holdBy("/user/milestone/league", dic_user_milestone_by_league, [this](SyncParam& param) {
        merge(dic_user_milestone_by_league, param.json_value_data);
        UpdateCompletedMilestone();
    });
}

void MilestoneManager::ForgetAccount() {
    // The base call comes first, so the index is rebuilt from what it leaves in the rows.
    SyncHandler::ForgetAccount();
    UpdateCompletedMilestone();
}

void MilestoneManager::UpdateCompletedMilestone() {
    dic_complete_milestone.clear();
    // Of several rows with the same points, the first by slot counts.
    for (const auto& [slot, row] : dic_user_milestone_by_league)
        if (!row->isEmpty() && !dic_complete_milestone.contains(row->league_point))
            dic_complete_milestone.add(row->league_point, row->complete);
}

int MilestoneManager::GetCompleteMilestoneRewardSelection(int league_point) const {
    const auto taken =
        findRow(dic_user_milestone_by_league, [&](const auto& row) { return row.league_point == league_point; });
    return taken ? taken->reward_selection : -1;
}

int MilestoneManager::getRewardAbleMilestone() const {
    const int reached = userData().league()->cur_season_max_point;
    for (const auto& milestone : RefMilestoneByLeague::milestoneDatas) {
        const int point = milestone->league_point;
        if (point > 0 && point <= reached && !dic_complete_milestone.contains(point)) return point;
    }
    return -1;
}

}  // namespace tarnhold
