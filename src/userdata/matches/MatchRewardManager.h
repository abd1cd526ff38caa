/*
 * Holds the row on what matches have earned the player, and passes the path of the hero match log
 * on to the match log manager.
 */
#pragma once

#include "userdata/UserDataManager.h"
#include "userdata/matches/MatchLogManager.h"

namespace tarnhold {

struct UserMatchReward : UserDataBase {
    int consumed_gold_amount = 0;  // what matches have brought today
    std::int64_t reward_update_remain_time_tick_daily = 0;
    COLUMNS(UserMatchReward, consumed_gold_amount, reward_update_remain_time_tick_daily)
};

class MatchRewardManager : public SyncHandler {
public:
    MatchRewardManager() {
        hold("/user/match/reward", user_match_reward);
        // The match log manager is dereferenced here, so it has to exist before this one is
        // constructed.
        handOver("/user/match/log/hero", *userData().match_log_manager());
    }

    const Shared<UserMatchReward>& match_reward() const { return user_match_reward; }

    Shared<UserMatchReward> user_match_reward;
};

}  // namespace tarnhold
