/*
 * Names the types of the league screens to registerType, in one function that the game calls for
 * this whole part of the UI. The lists follow the folders of the headers: road, season, profile,
 * ranking, logs and statistics. Each type stands in just one list, and rows, items and page bases
 * are named as well as the screens that use them. Including a header registers nothing, so a new
 * type needs its entry here besides its include.
 */
#include "ui/Game.h"
#include "ui/league/logs/ProfileBattleLogItem_1v1.h"
#include "ui/league/logs/UIBattleLogSeeker.h"
#include "ui/league/logs/UIBattleLog_Item_Player.h"
#include "ui/league/logs/UIBattleWatchDev.h"
#include "ui/league/logs/UIHeroWinComplete.h"
#include "ui/league/logs/UIMail_BattleLog_Item.h"
#include "ui/league/logs/UISocial_ChatItem_Replay.h"
#include "ui/league/profile/ProfileItems.h"
#include "ui/league/profile/UIAchievement_Item.h"
#include "ui/league/profile/UIHonorShop.h"
#include "ui/league/profile/UIProfile.h"
#include "ui/league/profile/UIProfileBase.h"
#include "ui/league/profile/UIProfileEdit.h"
#include "ui/league/profile/UIProfilePage_Basic.h"
#include "ui/league/profile/UIProfilePage_BattleLog.h"
#include "ui/league/profile/UIProfilePage_SeasonRecord.h"
#include "ui/league/profile/UIProfilePage_Statistics.h"
#include "ui/league/profile/UIProfile_CardInfo.h"
#include "ui/league/ranking/PagedRanking.h"
#include "ui/league/ranking/UICardStatistics.h"
#include "ui/league/ranking/UIRanking2.h"
#include "ui/league/ranking/UIRanking2_Page_GuildLocal.h"
#include "ui/league/ranking/UIRanking2_Page_GuildRank.h"
#include "ui/league/ranking/UIRanking2_Page_PlayerRank.h"
#include "ui/league/ranking/UIRankingPageBase.h"
#include "ui/league/road/MilestonePageLeague.h"
#include "ui/league/road/MilestonePageRanking.h"
#include "ui/league/road/MilestonePageReward.h"
#include "ui/league/road/MilestonePageRoot.h"
#include "ui/league/road/MilestoneRewardItem.h"
#include "ui/league/road/UIBattleFieldInfo.h"
#include "ui/league/road/UICastleUnlockCard.h"
#include "ui/league/road/UILeagueIcon.h"
#include "ui/league/road/UILeagueMilestones.h"
#include "ui/league/road/UIReward_League_Info.h"
#include "ui/league/road/UISC_LeagueMilestone.h"
#include "ui/league/road/UISelectMilestone.h"
#include "ui/league/road/UIVictoryRewardInfo.h"
#include "ui/league/season/UIPenaltyGuardInfo.h"
#include "ui/league/season/UIRankUp.h"
#include "ui/league/season/UISeasonEnd.h"
#include "ui/league/season/UISeasonEndChallenge.h"
#include "ui/league/season/UISeasonEnd_CardItem.h"
#include "ui/league/season/UISeasonRecord.h"
#include "ui/league/season/UISeasonReward_Info.h"
#include "ui/league/statistics/StatisticsGraphs.h"
#include "ui/league/statistics/StatisticsSection.h"
#include "ui/league/statistics/UIBattleRuneLog.h"
#include "ui/league/statistics/UIBattleStatistics.h"
#include "ui/league/statistics/UIBattleStatisticsPopup.h"
#include "ui/league/statistics/UIBattleStatistics_Unit.h"
#include "ui/league/statistics/UIUserSlots.h"

namespace tarnhold {

void ui::registerLeagueTypes() {
    // The road of leagues with its pages, banners and reward views, and the popups about
    // battlefields, castle cards and victory rewards. Several of these types share a header, so
    // the list is longer than the includes for its folder; a second class added to a known header
    // still has to be named.
    registerType<LeagueIconManager, UILeagueIcon, UISC_LeagueMilestone, MilestonePageBase, MilestonePageRoot,
                 MilestoneBanner, MilestoneBanner_Tooltip, UILeagueMilestones, MilestonePageLeague_MapItem,
                 MilestonePageLeague, LeagueInfoUnlock_CardSlot, MilestoneRewardView, MilestoneRewardItem,
                 UISelectMilestone_Item, UISelectMilestone, MilestonePageRewardContainBase, MilestonePageRewardHero,
                 MilestonePageRewardItem, MilestonePageReward, MilestonePageRanking_Item, MilestonePageRanking,
                 Reward_League_desc, UIReward_League_Info, BattleFieldPage_MapInfo, BattleFieldPage, UIBattleFieldInfo,
                 UICastleUnlockCard, UIVictoryRewardInfo_Item, UIVictoryRewardInfo, UIWinnerCardPack_KeyItem>();
    // Season ends, records and rewards. UIRankUp, UISeasonEnd and UISeasonEndChallenge are also
    // among the screens that isCeremonyShown in ScreensForUserData checks, and that is a separate
    // list: an entry here does not extend it.
    registerType<UIRankUp, UISeasonEnd_CardItem, UIHeroItem_SeasonEnd, UISeasonEnd, UISeasonEndChallengeHeroItem,
                 UISeasonEndChallenge, UISeasonRecord_Item, UISeasonRecord, UISeasonRecord_Base,
                 UISeasonReward_Info_Item, UISeasonReward_Info, RankingPage_RewardInfo, UIPenaltyGuard_Item,
                 UIPenaltyGuardInfo>();
    // Profiles with their pages, the editor and its pages, the honor shop and the achievements.
    // The small items are listed beside the pages, because registering a page does not name the
    // types of its rows.
    registerType<UIProfileBase, UIProfileSync, UIProfile, UIProfilePopup_CastleInfo, UIProfilePage_Basic,
                 UIProfilePage_BattleLog, UIProfilePage_SeasonRecord, UIProfilePage_Statistics, UIProfile_Hero_Item,
                 UIProfile_UnitRow_Item, UIProfile_UnitRow, UIProfile_Info_Item, ProfileItem_HeroCard,
                 UIProfile_CardInfo, ProfileEidtPageBase, ProfileNameTagItem, ProfileEditPageNameTag, ProfileIconItem,
                 ProfileEditPageProfileIcon, ProfileEditPageRename, UIProfileEdit, UIHonorShop_Item, UIHonorShop,
                 UIAchievement_Item, UIAchievement_Ranking_Item>();
    // Rankings of players and guilds, and the card statistics. RankedRow and PagedRanking are
    // common building blocks, yet they take entries of their own like the pages and rows around
    // them.
    registerType<UIRanking2_PageBase, UIRanking2_Page_Local, UIRanking2, RankedRow, PagedRanking,
                 UIRanking2_PlayerRank_Item, UIRanking2_Page_PlayerRank, UIRanking2_GuildRank_Item,
                 UIRanking2_Page_GuildRank, UIRanking2_Page_GuildLocal_Item, UIRanking2_Page_GuildLocal,
                 UIRankingPageBase, UIRankingPage_HOFClan, UIRankingPage_MapInfoItem, UICardStatistics_Item,
                 UICardStatistics>();
    // Battle logs as they appear in profiles, mail and chat, with the tools to seek and watch
    // battles. The player parts have types apart from the log items, and the 3v3 player item is
    // named besides the plain one. UIHeroWinComplete belongs to this folder, though it too is a
    // ceremony for isCeremonyShown.
    registerType<BattleLogItem1v1_User, ProfileBattleLogItem_1v1, UIMail_BattleLog_Player, UIMail_BattleLog_Item,
                 UISocial_ChatItem_Replay_Player, UISocial_ChatItem_Replay, BattleLogPlayerPanel,
                 UIBattleLog_Item_Player, UIBattleLog_Item_Player_3v3, UIBattleLogSeeker_Item, UIBattleLogSeeker,
                 UIBattleWatchDev_Item, UIBattleWatchDev, UIHeroWinComplete>();
    // Graphs, user slots and popup pages of the battle statistics. The 3v3 unit and its user item
    // are types of their own, so naming UIBattleStatistics_Unit does not cover them; the same goes
    // for each kind of user slot next to UIUserSlotBase.
    registerType<UIBattleRuneLog, StatisticsSection, UIBattleStatistics_LineGraph, UIBattleStatistics_BarGraph,
                 UIBattleStatistics_UsingMana, UIBattleStatistics_TierUp, UIBattleStatistics_MembersInfo,
                 UIBattleStatistics_Unit, UIBattleStatistics_Unit_UserItem3v3, UIBattleStatistics_Unit_3v3,
                 UIUserSlotBase, UIUserSlot_KillCount, ManaUserSlot, UIUserSlot_UseMana, UIUserSlot_PlaceOfUsingMana,
                 UIBattleStatisticsPopup_page, UIBattleStatisticsPopup_KillCount, UIBattleStatisticsPopup_UsingMana,
                 UIBattleStatisticsPopup_PlaceOfUsingMana, UIBattleStatisticsPopup, UIBattleStatistics>();
}

}  // namespace tarnhold
