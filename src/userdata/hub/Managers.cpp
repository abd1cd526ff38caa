// The hub's managers by their names, and the rows that it reads from them.

#include "userdata/UserDataManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/FlagManager.h"
#include "userdata/player/SystemDataManager.h"

namespace tarnhold {

#define MANAGER(name, Class)             \
    Ptr<Class> UserDataManager::name() { \
        return keeper<Class>();          \
    }

// The player, his collection and his progress.
MANAGER(coin_manager, CoinManager)
MANAGER(flag_manager, FlagManager)
MANAGER(system_data_manager, SystemDataManager)
MANAGER(league_data_manager, LeagueDataManager)

// Other players, modes, the shop and events.

#undef MANAGER

Shared<UserLeague> UserDataManager::league() {
    return league_data_manager()->league();
}

Shared<UserLeagueRecord> UserDataManager::league_record() {
    return league_data_manager()->record();
}

Shared<UserLeagueRank> UserDataManager::league_rank() {
    return league_data_manager()->rank();
}

Shared<UserCoin> UserDataManager::coin() {
    return coin_manager()->coin();
}

Shared<UserSystem> UserDataManager::user_system() {
    return system_data_manager()->user_system();
}

}  // namespace tarnhold
