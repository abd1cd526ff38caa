/*
 * Registers the row classes of the lobby side, such as leagues, attendance, honor, guilds, buffs,
 * milestones and quests, by handing them to registerTables as one list of types. RefClientConfig
 * stands here too, although RefActor, a match table, reads it in its link step.
 */
#include "refdata/RefBuff.h"
#include "refdata/RefConfig.h"
#include "refdata/RefCountryName.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefGuild.h"
#include "refdata/RefHonor.h"
#include "refdata/RefLeague.h"
#include "refdata/RefQuest.h"
#include "refdata/RegisterTables.h"

namespace tarnhold {

void registerLobbyTables() {
    // Some shop features are split: the config classes of battle pass, safe box and daily shop are
    // listed here, their other rows in registerShopTables.
    registerTables<RefBattlePassConfig, RefCommonConfig, RefMatchRewardConfig, RefLeague, RefLeagueGroup,
                   RefCardPackGachaConfig, RefCardPackSlotConfig, RefClientConfig, RefCountryName, RefLeagueMap,
                   RefLeagueSeasonRankReward, RefNaverPLUG_Config, RefAttendance, RefAttendanceRewards,
                   RefAttendanceFinishedReward, RefAttendanceConfig, RefComeback, RefHonorNameTag, RefHonorHeroEdge,
                   RefHonorPlayerIcon, RefHonorPlayerIconMission, RefHonorStoryMission, RefGuildImage,
                   RefGuildMemberAuthority, RefGuildCardSupportRarity, RefGuildCardSupportLeague, RefGuildConfig,
                   RefLeagueGrowth, RefLeagueGrowthView, RefHonorPlayerIconMissionBonus, RefBuff,
                   RefBuff_MatchRewardBonus, RefBuff_PreventLeagueDegrade, RefMilestoneByLeague, RefMilestoneConfig,
                   RefDailyProductShopConfig, RefGuildProductShop, RefSafeBoxConfig, RefQuest, RefQuestConfig,
                   RefGuildPurchaseGift, RefGuildSupportPack>();
}

}  // namespace tarnhold
