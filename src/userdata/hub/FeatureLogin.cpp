// What a login does for other players, modes, the shop and events.

#include "core/codec/MsgPackReflectionCache.h"
#include "refdata/lobby/RefQuest.h"
#include "userdata/UserDataManager.h"
#include "userdata/events/EventManager.h"
#include "userdata/events/EventTriggerManager_Client.h"
#include "userdata/guild/GuildDataManager.h"
#include "userdata/guild/GuildDataManager_Client.h"
#include "userdata/history/UserMatchLog4.h"
#include "userdata/mail/UserMailManager.h"
#include "userdata/mail/UserNotifyManager.h"
#include "userdata/modes/SingleModeDataManager.h"
#include "userdata/progress/BattlePassManager_Client.h"
#include "userdata/progress/MilestoneManager.h"
#include "userdata/progress/MilestoneManager_Client.h"
#include "userdata/progress/SeasonInfoManager.h"
#include "userdata/shop/AdManager.h"
#include "userdata/shop/PremiumShopManager.h"
#include "userdata/shop/ShopGachaDataManager.h"
#include "userdata/shop/UserSafeBox.h"
#include "userdata/social/FriendDataManager.h"
#include "userdata/social/Profile.h"

namespace tarnhold {

// The explicit template lambda lets one fold expression walk the whole type list:
// Register<Record>() runs once for each class, in the order written. The lambda takes no
// arguments, so the types can't be deduced and have to be named in the operator() call. A new
// class joins by being added to that list.
void UserDataManager::registerFeatureRecords() {
    []<class... Record>() {
        (MsgPackReflectionCache::Register<Record>(), ...);
    }.operator()<UserMail, RefAttendanceRewards, Guild, UserGuild, GuildRanker, Ranker, Profile, ProfileBinary,
                 Profile_ChallengeMode, Profile_IconList, FriendGameData, FriendShardData, UserMatchLog4,
                 UserMatchLogReplay, SeasonInfoForClient, SeasonHonorRank, UserSeasonProfile, UserSeasonCard,
                 UserMilestoneByLeague, UserSingleModeRewardStage, UserSingleModeRewardAccPoint, UserShop,
                 UserCrownPackage, UserShopSeason, UserShopSeasonPackageGroup, UserShopSeasonPackageProduct,
                 UserShopDailyProduct, UserShopDailyProductSlot, UserShopGacha, UserShopGachaSlot, UserAd, UserSafeBox,
                 UserEventCoin>();
}

// SetUserData() calls this near its end, after the answer's rows are stored, the season data is
// refreshed and startCompanions() has run, so each Init() can read the new account's data. It runs
// again at every login, not once per process, so each Init() must bear being repeated.
void UserDataManager::startFeatures() {
    guild_data_manager_client()->Init();
    // This one is reached through its own singleton accessor, not through a manager accessor of
    // the hub.
    EventTriggerManager_Client::instace()->Init();
    user_notify_manager_client()->Init();
    milestone_manager_client()->Init();
    battlepass_manager_client()->Init();
}

}  // namespace tarnhold
