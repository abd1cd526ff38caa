/*
 * Gives a fixed set of record classes to MsgPackReflectionCache, one Register<T>() call for each.
 * Init() runs it after the API records and before the feature records. The split into several
 * calls only groups related classes for the reader, as the cache sees the same sequence of single
 * registrations either way.
 */
#include "core/codec/MsgPackReflectionCache.h"
#include "net/wire/BattleRecords.h"
#include "refdata/loader/RuntimeDataMonitor.h"
#include "refdata/store/BinaryData.h"
#include "userdata/UserDataManager.h"
#include "userdata/cards/CardItem.h"
#include "userdata/cards/CardPackManager.h"
#include "userdata/cards/CardStatisticsManager_Client.h"
#include "userdata/growth/RuneManager.h"
#include "userdata/honor/HonorSystemManager.h"
#include "userdata/league/LeagueDataManager.h"
#include "userdata/matches/MatchRewardManager.h"
#include "userdata/matches/TrophyDataManager.h"
#include "userdata/player/CoinManager.h"
#include "userdata/player/CommonDiscountInfo.h"
#include "userdata/player/SystemDataManager.h"
#include "userdata/player/UserGameData.h"
#include "userdata/quests/QuestManager.h"
#include "userdata/rewards/AttendanceManager.h"
#include "userdata/rewards/BuffManager.h"
#include "userdata/rewards/RewardDataSetForClient.h"
#include "userdata/skins/SkinManager.h"

namespace tarnhold {
namespace {

// The comma fold registers the classes from left to right, and an empty list would do nothing. The
// types stand only in the template list, so each call must name them.
template <class... T>
void registerPacked() {
    (MsgPackReflectionCache::Register<T>(), ...);
}

}  // namespace

// The classes that an answer may carry whole, not as a table.
void UserDataManager::registerPlayerRecords() {
    // RuntimeDataSnapshot is what SetUserData() reads first, under "runtime_snapshots".
    registerPacked<RuntimeDataSnapshot, RuntimeDataVersionCheckResult, BinaryData, BattleCardItem, BattleGuildData>();
    // CommonProtocolDateInfo serves queryExcludedCards(), which reads its rows from "list_result".
    registerPacked<UserGameData, UserTutorial, UserAgreement, UserSystem, UserCoin, Item, CommonDiscountInfo,
                   CommonProtocolDateInfo>();
    registerPacked<CardItem, CardDeck, UserCardPack, UserCardPackGacha, CardPickRate, CardPickRateTotalInfo,
                   UserSkinSlot, UserRuneInventory>();
    // The newer match log classes are not here but in registerFeatureRecords(), so look in both
    // places before adding one.
    registerPacked<UserLeague, UserLeagueRank, UserLeagueRecord, UserLeaguePackage, UserMatchReward, UserMatchLogHero,
                   UserMatchLogWins, UserTrophyRank, UserQuest, UserAttendance, UserBuff>();
    registerPacked<UserHonorNameTag, UserHonorHeroEdge, UserHonorPlayerIcon, UserHonorPlayerIconMission,
                   UserHonorStoryMission>();
    registerPacked<ExchangeResult, RewardDataSetForClient, RewardItemInfo, RewardMysticEssenceInfo, RewardCardItemInfo,
                   RewardCardTicketInfo, RewardGoldItemInfo, RewardBonusByBuff, CardPackUnpackResultForClient,
                   RTCBurningBonus>();
}

}  // namespace tarnhold
