/*
 * Holds the account's row of one-time flags, which the constructor ties to its sync path and
 * flag() hands out for reading.
 */
#pragma once

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

// What happens once to an account.
struct UserFlag : UserDataBase {
    bool kelmora_acacount_link_reward = false;
    bool vip_daily_point_first_time = false;
    bool safe_box_first_gold = false;
    COLUMNS(UserFlag, kelmora_acacount_link_reward, vip_daily_point_first_time, safe_box_first_gold)
};

class FlagManager : public SyncHandler {
public:
    FlagManager() { hold("/user/flag", user_flag); }

    const Shared<UserFlag>& flag() const { return user_flag; }

    Shared<UserFlag> user_flag;
};

}  // namespace tarnhold
