/*
 * Assigns the fixed values by which lobby features tell their kinds and states apart: schedules,
 * rankings, quests, mail, notifications, accounts and first-run logging. It holds constants alone,
 * so nothing here runs or keeps state. Under GameConst a namespace around each group keeps short
 * enumerators apart, while the enums placed directly in Const share one scope and therefore carry
 * their type's name as a prefix. Numbering is local to a group: the same number in two groups has
 * no common meaning unless both spell out the same list.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

namespace tarnhold {
namespace GameConst {

// Time-limited content, seasons and events

// Flags of the contents that the lobby refreshes when their time comes. Bits 12 and 14 are free.
namespace TimeBasedContentType {
// Apart from all, each constant is one power of two, so flags combine with | and are tested with
// &: daily_card_shop | daily_package_shop is 128 + 256 = 384. The type has to be unsigned and 32
// bits wide because arena is bit 31, which a signed int cannot hold as a positive value. The mask
// all sets every bit, the two free ones included, so a flag added later at 4096 or 16384 is
// covered by it without a change.
inline constexpr std::uint32_t all = 4294967295, guild_product_shop = 1, season_seq = 2,
                               legend_starter_package_expired = 4, ad_view_limit = 8, membership = 16,
                               event_renewal = 32, challenge_season_seq = 64, daily_card_shop = 128,
                               daily_package_shop = 256, refresh_discount_info = 512, crown_package_expired = 1024,
                               shop_season_seq = 2048, match_reward_refill = 8192, private_notify = 32768,
                               guild_cardsupport_daily_reset = 65536, skin_discount_season_seq = 131072,
                               match_schedule = 262144, buff_expire_confirm = 524288, roulette = 1048576,
                               attendance = 2097152, penalty_guard = 4194304, quest_daily_refresh = 8388608,
                               battle_pass = 16777216, runtime_schedule_package = 33554432, coop_pve = 67108864,
                               coop_pve_daily_free_card = 134217728, coop_pve_ticket_refill = 268435456,
                               vip_daily_reward = 536870912, event_token_daily_reset = 1073741824, arena = 2147483648;
}
namespace Schedule::ContentType {
enum Enum : int {
    league_season = 1,
    challenge_season = 2,
    shop_season = 3,
    guild_weekly_season = 4,
    skin_discount = 5,
    coop_pve = 8
};
}
namespace Season::Type {
// Where both lists have an entry, the numbers agree with Schedule::ContentType, for example
// CoopPvE and coop_pve at 8. BattlePass at 7 has no counterpart there, so a season type cannot be
// passed on as a schedule type in every case.
enum Enum : int {
    League = 1,
    ChallengeMode = 2,
    Shop = 3,
    GuildWeekly = 4,
    SkinDiscount = 5,
    BattlePass = 7,
    CoopPvE = 8
};
}
namespace EventPanel::OnClickType {
enum Enum : int { GoToContent = 1, GoToWebview = 2 };
}
namespace EventPanel::ShowType {
enum Enum : int { Period = 1, Infinite = 2 };
}
namespace EventToken::Status {
enum Enum : int { Pick = 1, Open = 2, Find = 3 };
}
namespace EventBurning::BurnType {
enum Enum : int { Ranked_Bonus_Gold = 1, Coop_PvE_Bonus_Token = 2, Coop_PvE_Free_Play = 3 };
}
namespace EventTrigger {
inline constexpr int CN_HK_PaymentRewardEvent = 1;
}
namespace EmailType {
inline constexpr int CN_HK_PaymentRewardMail = 1;
}

// Leagues, trophies, rankings and honors

namespace Trophy::Type {
enum Enum : int {
    castle_level = 1,
    league = 2,
    ranked_match_win = 3,
    card_level = 4,
    unpack_count = 5,
    challenge_play = 6,
    challenge_score = 7,
    collection_icon = 8,
    progressing_mission = 9
};
}
namespace Trophy::CastleLevel {
inline constexpr int ref_id_default = 0;
}
namespace Trophy::League {
inline constexpr int ref_id_default = 0;
}
namespace Trophy::League::LeagueGroup {
enum Enum : int { rookie_group = 1, regular_group = 2 };
}
namespace Trophy::RankedMatch {
// Zero and -1 are reserved as special references here, which keeps positive numbers free for
// references to a particular entry. A check for a specific reference has to exclude both, not just
// zero.
inline constexpr int ref_id_all = 0, ref_id_random = -1;
}
namespace Trophy::ChallengePlay {
inline constexpr int ref_id_all = 0;
}
namespace Trophy::ChallengeScore {
inline constexpr int ref_id_default = 0;
}
namespace Ranking::Type::User {
// A local ranking is its wider one plus 1: league 1 and league_local 2, hero 10 and hero_local 11.
// The area ranking at 30 has no local form.
enum Enum : int {
    league = 1,
    league_local = 2,
    hero = 10,
    hero_local = 11,
    challenge = 20,
    challenge_local = 21,
    area = 30
};
}
namespace Ranking::Type::Guild {
// Guild rankings start at 100, clear of the user rankings that end at 30, so a bare number still
// tells which of the two enums it came from. Keep new values on their own side of that gap.
enum Enum : int { point = 100, point_local = 101, area = 110 };
}
namespace Ranking::League {
inline constexpr int ContentType_AllLeague = 0;
}
namespace Ranking::Hero {
inline constexpr int ContentType_AllHero = 0, ContentType_RandomHero = -1;
}
namespace Ranking::Guild {
inline constexpr int ContentType_Default = 0;
}
namespace LeagueGrowhViewType {
// Related entries share a block, with the guild's two at 201 and 202. The blocks leave holes, so
// the values do not serve as indexes into a packed array.
enum Enum : int {
    match_reward_cardpack = 1,
    match_reward_gold = 2,
    quest_complete_reward = 3,
    ad_gacha_reward = 4,
    attendance_sequence = 101,
    guild_cardsupport_request = 201,
    guild_cardsupport_response = 202
};
}
namespace Milestone::PageType {
// The two page types lie at -1 and 999, outside a run of small positive numbers. A signed type is
// needed to keep -1 intact.
enum Enum : int { milestoneReward = -1, ranking = 999 };
}
namespace Milestone::State {
enum Enum : int { basic = 0, canGet = 1, complete = 2 };
}
namespace HonorSystem {
inline constexpr int random_hero_edge_id = -1;
}
namespace HonorSystem::NameTagID {
enum Enum : int { None = 0 };
}
namespace HonorSystem::NameTagType {
enum Enum : int { basic = 0 };
}
namespace HeroStoryMissionType {
// Six missions on the player's own actions have a twin for the opponent exactly 8 higher:
// Use_Emotion is 10 and Opponent_UseEmotion 18, AttackCount_Hero is 15 and
// Opponent_AttackCountHero 23. The offset holds from 10 to 15 only; 16 + 8 gives 24, which is
// OpenAll_Interview.
enum Enum : int {
    MissionType_Basic_Reward = 1,
    MissionType_Attain_League = 2,
    MissionType_Play_Match = 3,
    MissionType_Clear_SinglePlay = 4,
    MissionType_Play_ChallengeMode = 5,
    MissionType_Watch_Replay = 6,
    MissionType_Buy_GoblinShop = 7,
    MissionType_Play_LuckySpin = 8,
    MissionType_Open_WinnerCardPack = 9,
    MissionType_Use_Emotion = 10,
    MissionType_Regist = 11,
    MissionType_Deploy_Hero = 12,
    MissionType_Return_Hero = 13,
    MissionType_Use_HeroSkill = 14,
    MissionType_AttackCount_Hero = 15,
    MissionType_AttackCount = 16,
    MissionType_Match_Win = 17,
    MissionType_Opponent_UseEmotion = 18,
    MissionType_Opponent_RegistUnit = 19,
    MissionType_Opponent_DeployHero = 20,
    MissionType_Opponent_ReturnHero = 21,
    MissionType_Opponent_UseHeroSkill = 22,
    MissionType_Opponent_AttackCountHero = 23,
    MissionType_OpenAll_Interview = 24,
    MissionType_BurningTime = 25,
    MissionType_Confirm_MyHero = 26,
    MissionType_Confirm_MyHeroSkill = 27,
    MissionType_Build_Mine = 28,
    MissionType_GetSeasonReward = 29,
    MissionType_KillTargetUnit = 30,
    MissionType_Deploy_Unit = 31,
    MissionType_Craft_Card = 32
};
}

// Quests, attendance, mail, notices and local notifications

namespace NewQuest::Status {
// Counting starts at 1, so a zero-initialised status matches none of these. Complete and rewarded
// are separate states: a finished quest is not yet one whose reward has been given.
enum Enum : int { normal = 1, complete = 2, rewarded = 3 };
}
namespace NewQuest::QuestType {
// Unlike the status, the type starts at 0, so zero is a real kind here and cannot double as a
// marker for no quest.
enum Enum : int {
    mile_stone = 0,
    fixed_quest = 1,
    random_quest_hero = 2,
    random_quest_normal = 3,
    achivement_quest = 4,
    social_quest = 5,
    beginner_mile_stone = 6,
    beginner_quest = 7
};
}
namespace Attendance::SlotStatus {
enum Enum : int { future = 0, reserve = 1, complete = 2, skip = 3 };
}
namespace Attendance::Seed {
enum Enum : int { none = 0, initial = 1 };
}
namespace Attendance::Type {
enum Enum : int { connect = 1, comeback = 2, event1 = 3, event2 = 4, vip_package = 5 };
}
namespace Attendance::ID {
// These are identifiers of particular attendance entries, not the kinds in Attendance::Type:
// connect is 8 here but 1 there, and the two must not be exchanged.
// Const::Attendance_ID_MonthlyAmount holds 7, just below this range.
enum Enum : int { connect = 8, new_comeback = 9, vip_daily_point = 10, newbie = 11, cameback = 12 };
}
namespace Attendance::OptCondition {
enum Enum : int { None = 0, newbie = 1, cameback = 2, common = 5 };
}
namespace MailState {
// None is -1 because 0 is already a real state: a zero-initialised field reads as Received. Code
// that means no state has to set None explicitly.
enum Enum : int { None = -1, Received = 0, Deleted = 1, Claimed = 2, Expired = 3 };
}
namespace NoticeType {
enum Enum : int { all = 0, normal = 1, popup_image = 2, real_time = 3, banner_image = 4 };
}
namespace UserNotifyType {
enum Enum : int { guild_join_ack_accept = 1, guild_join_ack_deny = 2, guild_cardsupport_response = 3, guild_leave = 4 };
}

// Accounts, platform and status

namespace Platform {
inline constexpr std::string_view google = "google", apple = "apple";
}
namespace KMServiceArea {
enum Enum : int { mainland = 1, none_mainland = 2 };
}
namespace UserGrade {
// Ordinary users are 0 here, whereas Guild::UserGrade gives its normal member 4. Inside the Guild
// namespace the unqualified name finds the guild's enum, so qualify this one there.
enum Enum : int { normal = 0, super_user = 1, gm = 100 };
}
namespace Status {
// One signed byte is enough for these values, and a new one has to stay at or below 127. Because
// in_match is 10, a test for online alone misses users who are playing.
enum Enum : std::int8_t { offline = 0, online = 1, in_match = 10 };
}
namespace Status::QueryType {
enum Enum : std::int8_t { ingame_friend = 1, guild_member = 2, custom_tournament = 3 };
}
namespace PrivacyPolicyType {
enum Enum : int { Korea = 1, GDPR = 2 };
}

}  // namespace GameConst

namespace Const {

// Leagues, trophies, rankings and honors

inline constexpr std::array RankingPageCardpackID{9, 2, 3, 4, 5, 6};
inline constexpr int Check_RankedMatch_Play_Count_Basic = 3, Check_RankedMatch_Play_Count_NewUser_Package = 3;

// Quests, attendance, mail, notices and local notifications

enum QuestPerformType : int {
    QuestPerformType_Dominate = 1,
    QuestPerformType_Win = 2,
    QuestPerformType_DestroyBuilding = 3,
    QuestPerformType_WinWithCondition = 4,
    QuestPerformType_Unit_Unlock_or_Spawn = 5,
    QuestPerformType_Dominate_Mine = 6,
    QuestPerformType_Unit_Build = 7,
    QuestPerformType_ConstructBuilding = 8,
    QuestPerformType_UpgradeTownHall = 9,
    QuestPerformType_CompleteQuest = 10,
    QuestPerformType_WinTutorialMatch = 11,
    QuestPerformType_WatchReplay = 12,
    QuestPerformType_LevelUpCard = 13,
    QuestPerformType_BuyCard_RoadShop = 14,
    QuestPerformType_SimMineCount = 15,
    QuestPerformType_MaxPopulation = 16,
    QuestPerformType_SingleModeTotalStar = 17
};
// Normal quests take three group numbers, one per slot, so selecting all of them means testing the
// range 1 to 3 instead of a single value.
enum QuestGroup : int {
    QuestGroup_Normal_Slot1 = 1,
    QuestGroup_Normal_Slot2 = 2,
    QuestGroup_Normal_Slot3 = 3,
    QuestGroup_Tutorial = 4,
    QuestGroup_Early = 5
};
// Zero means activated, the reverse of a usual on/off flag. Test against the names; reading the
// number as a boolean would turn the meaning round.
inline constexpr int Attendance_activated = 0, Attendance_disabled = 1, Attendance_ID_MonthlyAmount = 7;
// The tens form blocks: attendance from 10 to 17, guild mail from 40 to 43, account links from 50
// to 54. The block gives no rule for its members, so a mail type still has to be matched value by
// value.
enum MailType : int {
    MailType_Help_Answer = 1,
    MailType_Manager_Compensation = 2,
    MailType_League_SeasonPrize = 3,
    MailType_Coupon = 4,
    MailType_Castle_LevelupPrize = 5,
    MailType_League_AdvancementPrize = 6,
    MailType_PLUG_Reward = 7,
    MailType_Challenge_SeasonPrize = 8,
    MailType_Attendance_Sequence = 10,
    MailType_Attendance_For_Newbie = 11,
    MailType_Attendance_For_Comeback = 12,
    MailType_Attendance_Event_Accumulation = 13,
    MailType_Attendance_Event_Calendar = 14,
    MailType_Attendance_For_PremiumnPass = 15,
    MailType_Attendance_For_MarkedComeback = 16,
    MailType_Attendance_For_VIPPackagePiece = 17,
    MailType_CrownPackage = 30,
    MailType_ShopSeasonPoint = 31,
    MailType_Guild_Invite = 40,
    MailType_Guild_Leave_Ban = 41,
    MailType_Guild_Join_Deny = 42,
    MailType_Guild_Join_Reward = 43,
    MailType_Kelmora_Account_Link_Reward = 50,
    MailType_Kelmora_Account_Link_Reward_CBT = 51,
    MailType_Kelmora_Account_Link_Reward_Rank = 52,
    MailType_Kelmora_Account_Link_Reward_Email = 53,
    MailType_Kelmora_Account_Link_Reward_Email_Purchase = 54
};
// local notifications
enum LocalPushID : int {
    // Thousands and hundreds separate families of notifications, and identifiers within a family
    // are consecutive. The day count in a name is not part of the number: PasedManyDay_7 is 1006
    // and PasedManyDay_14 is 1007, so an identifier cannot be computed by adding days to a base.
    LocalPushID_WinnerCardpack = 1000,
    LocalPushID_FreeCardpack = 1001,
    LocalPushID_ChargedAllQuest = 1002,
    LocalPushID_AchievementReward = 1003,
    LocalPushID_PasedManyDay_2 = 1004,
    LocalPushID_PasedManyDay_3 = 1005,
    LocalPushID_PasedManyDay_7 = 1006,
    LocalPushID_PasedManyDay_14 = 1007,
    LocalPushID_PasedManyDay_29 = 1008,
    LocalPushID_AccessReward = 1009,
    LocalPushID_AccessReward_2 = 1010,
    LocalPushID_CompleteChangeCard = 1011,
    LocalPushID_EndSeason_24H = 1012,
    LocalPushID_EndSeason = 1013,
    LocalPushID_MonthlyAmount = 1100,
    LocalPushID_CommonShopInfo = 1200,
    LocalPushID_EventMatchOpen = 1300,
    LocalPushID_Event_Begin_Unpack_Key_Infinite = 1400,
    LocalPushID_Event_Begin_Unpack_Card_Pack_Bonus = 1500,
    LocalPushID_Event_End_Unpack_Card_Pack_Bonus = 1600,
    LocalPushID_New_Comeback_Reward = 1700,
    LocalPushID_GoldSafeChargeMax = 1800,
    LocalPushID_MATCHREWARDTOKEN_CHARGED = 1801,
    LocalPushID_MATCHREWARDTOKEN_FULLCHARGED = 1802
};
inline constexpr int LocalPush_AM_Limit = 10, LocalPush_PM_Limit = 20;

// Accounts, platform and status

// kinds of account link
enum PIDType : int {
    PIDType_GameCenter = 1,
    PIDType_Google = 2,
    PIDType_Facebook = 3,
    PIDType_Kelmora_NP = 4,
    PIDType_Kelmora_NU = 5
};
// BindHint and PIDType number different things: 2 is BindHint_Option_Facebook here, while Facebook
// as a kind of link is 3. Converting between them needs an explicit mapping.
enum BindHint : int {
    BindHint_Login = 1,
    BindHint_Option_Facebook = 2,
    BindHint_Option_PID = 3,
    BindHint_Option_KelmoraVisitor = 4
};
namespace ServerConfig {
inline constexpr int review_server = 1;
}
inline constexpr int Plug_NoticeBoard_Join = 42;

}  // namespace Const

namespace LogConst {

namespace ParamType {
enum Enum : std::uint8_t { etc = 0, payment = 10, reward = 20 };
}
// the steps of the first run that the client reports
namespace ClientLog::LogParam1 {
// The tutorial's completed steps fill 8 to 17 without a gap, between StartTutorialMatch at 7 and
// FirstEnterLobby at 18. SkipIntro and WatchCompleteIntro are separate outcomes, so the numbers
// mark events and are not a counter that has to pass through each value.
enum Enum : int {
    None = 0,
    StartLoadingResource = 1,
    StartAddictiveDownload = 2,
    CompleteAdddictiveDownload = 3,
    AgreeTermsOfService = 4,
    SkipIntro = 5,
    WatchCompleteIntro = 6,
    StartTutorialMatch = 7,
    TutorialStepComplete_BuildCamp = 8,
    TutorialStepComplete_BuildMine = 9,
    TutorialStepComplete_RegistArcher = 10,
    TutorialStepComplete_DeployArcher = 11,
    TutorialStepComplete_UpgradeCastle = 12,
    TutorialStepComplete_RegistDrakan = 13,
    TutorialStepComplete_DeployDrakan = 14,
    TutorialStepComplete_DeployHero = 15,
    TutorialStepComplete_UseHeroSkill = 16,
    TutorialStepComplete_Vicory = 17,
    FirstEnterLobby = 18
};
}

}  // namespace LogConst

}  // namespace tarnhold
