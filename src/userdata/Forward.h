/*
 * Names the data classes without defining them, so that UserDataManager.h can declare its many
 * getters without including each manager. A bare name is enough for such declarations, but calling
 * a manager, or using keeper<T>() with its new T() and static_cast, needs the full definition. A
 * class that is renamed must be renamed here too, or this declares a second type that nobody
 * defines.
 */
#pragma once

// The classes that the hub hands out. Who uses one includes its own header.

namespace tarnhold {

class AdManager;
class ArenaManager;
class AttendanceManager;
class BattlePassDataManager;
class BattlePassManager_Client;
class BuffManager;
class CardBuyManager;
class CardManager;
class CardPackManager;
class CardStatisticsManager_Client;
class CardSummery;
class ChallengeModeDataManager;
class CoinManager;
class CoopPvEManager;
class CoopPvEManager_Client;
class EmailManager;
class EventCoinDataManager;
class EventLogManager_Client;
class EventManager;
class FlagManager;
class FriendDataManager;
class GuildDataManager;
class GuildDataManager_Client;
class GuildMessageManager_Client;
class HonorSystemManager;
class InfoCollecterClient;
class LeagueDataManager;
class MatchEndSecondAckMember;
class MatchLogManager;
class MatchLog_MissionInfo;
class MatchRewardManager;
class MatchScheduleManager;
class MilestoneManager;
class MilestoneManager_Client;
class MsgPackMessage;
class PremiumShopManager;
class QuestManager;
class QuestManager_Client;
class RouletteManager;
class RuneManager;
class SeasonInfoManager;
class SeasonProfileManager;
class SharedDataManager;
class ShopGachaDataManager;
class SingleModeDataManager;
class SkillData;
class SkillManager;
class SkillManager_Client;
class SkinManager;
// UserDataManager has methods of this name, so inside it the class is written tarnhold::SyncData.
class SyncData;
class SyncHandler;
class SystemDataManager;
class TrophyDataManager;
class UserBuffInfo;
class UserBuffManager_Client;
class UserDataKeeper;
class UserNotifyManager;
class VIPManager;

// Keep struct or class as in the definition: some compilers warn about a mismatch, and Microsoft's
// puts the keyword into linker names.
struct CardItem;
struct Item;
struct RefreshInterval;
struct UserAd;
struct UserAgreement;
struct UserCardPack;
struct UserCoin;
struct UserDataBase;
struct UserFriendshipMatch;
struct UserGameData;
struct UserLeague;
struct UserLeagueRank;
struct UserLeagueRecord;
struct UserMatchReward;
struct UserNotify;
struct UserSafeBox;
struct UserSystem;
struct UserTutorial;

}  // namespace tarnhold
