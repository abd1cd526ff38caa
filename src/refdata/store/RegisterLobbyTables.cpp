/*
 * Makes the row classes of leagues, guilds, honors, attendance, quests, buffs and several config
 * tables known to the store. RefDataManager::InitRefDatas calls it last of its four groups, before
 * a file is decoded.
 */
#include "refdata/lobby/RefBuff.h"
#include "refdata/lobby/RefGuild.h"
#include "refdata/lobby/RefHonor.h"
#include "refdata/lobby/RefLeague.h"
#include "refdata/lobby/RefQuest.h"
#include "refdata/store/RefConfig.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/RegisterTables.h"
#include "refdata/text/RefCountryName.h"

namespace tarnhold {

void registerLobbyTables() {
    // A class missing from these lists has no entry in findClass, so loadRefData passes its table
    // over without an error and lookups find no rows. A new row class therefore needs its header
    // above and its name here.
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
