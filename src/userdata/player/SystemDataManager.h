/*
 * Holds the player's system row and a restriction row, each tied to its own sync path. The time
 * left until the country may change is worked out from a stored point in time at each call, so it
 * runs down without new data.
 */
#pragma once

#include <string>

#include "userdata/sync/SyncHandler.h"

namespace tarnhold {

struct UserSystem : UserDataBase {
    std::string primary_gs;  // the player's game server
    DateTime latest_login;
    DateTime next_cc_change_time;  // from then on another country may be chosen
    COLUMNS(UserSystem, primary_gs, latest_login, next_cc_change_time)

    TimeSpan next_cc_change_remain_time() const { return timeUntil(next_cc_change_time); }
};

struct UserSystemRestriction : UserDataBase {
    int buy_count1 = 0;
    COLUMNS(UserSystemRestriction, buy_count1)
};

class SystemDataManager : public SyncHandler {
public:
    // The paths decide which member receives which row, so path and member have to stay paired.
    SystemDataManager() {
        hold("/user/system", system);
        hold("/user/system/restriction", system_restriction);
    }

    const Shared<UserSystem>& user_system() const { return system; }

    Shared<UserSystem> system;
    Shared<UserSystemRestriction> system_restriction;
};

}  // namespace tarnhold
