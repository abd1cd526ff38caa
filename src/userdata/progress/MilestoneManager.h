#pragma once

#include "userdata/sync/SlotRow.h"
#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserMilestoneByLeague : SlotRow {
    int league_point = 0;
    bool complete = false;
    int reward_selection = 0;  // where it offers a choice
    COLUMNS(UserMilestoneByLeague, slot_id, league_point, complete, reward_selection)

    bool isEmpty() const { return league_point == -1; }
};

// Which milestones of the league road the player has taken.
class MilestoneManager : public SyncHandler {
public:
    MilestoneManager();
    void ForgetAccount() override;
    void UpdateCompletedMilestone();

    bool GetCompleteMilestone(int league_point) const { return dic_complete_milestone.get(league_point); }
    // -1 without its row
    int GetCompleteMilestoneRewardSelection(int league_point) const;
    // The points of the first one that the player has reached this season and not taken, or -1.
    int getRewardAbleMilestone() const;
    bool has_rewardable_milestone() const { return getRewardAbleMilestone() != -1; }

    RowMap<UserMilestoneByLeague> dic_user_milestone_by_league;
    OrderedMap<int, bool> dic_complete_milestone;  // by points, as of the latest table

    const auto& dic_milestone_by_league() const { return dic_user_milestone_by_league; }
};

}  // namespace tarnhold
