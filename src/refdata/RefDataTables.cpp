/*
 * Makes the row classes of the design tables known to RefDataManager, all in one place.
 * InitRefDatas hands its list of classes to registerAll as template arguments, and that calls
 * register_ once for each entry. No rows are read here; lookups such as GetRefData later name the
 * same classes as their template argument. As the list is resolved by the compiler, a misspelt or
 * undeclared class stops the build instead of failing at run time. A new table therefore needs two
 * changes: the include of its header and an entry in the list.
 */
#include "refdata/RefActor.h"
#include "refdata/RefAiCardPick.h"
#include "refdata/RefArena.h"
#include "refdata/RefBattlePass.h"
#include "refdata/RefBlackListManager.h"
#include "refdata/RefBuff.h"
#include "refdata/RefCardPack.h"
#include "refdata/RefChallengeActor.h"
#include "refdata/RefChallengeMode.h"
#include "refdata/RefConfig.h"
#include "refdata/RefCoopPvE.h"
#include "refdata/RefCountryName.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefEvent.h"
#include "refdata/RefGuild.h"
#include "refdata/RefGuildMatch.h"
#include "refdata/RefHero.h"
#include "refdata/RefHonor.h"
#include "refdata/RefItem.h"
#include "refdata/RefLeague.h"
#include "refdata/RefMatchConfig.h"
#include "refdata/RefMatchMap.h"
#include "refdata/RefMatchReward.h"
#include "refdata/RefQuest.h"
#include "refdata/RefRangeHit.h"
#include "refdata/RefRoulette.h"
#include "refdata/RefRune.h"
#include "refdata/RefSchedule.h"
#include "refdata/RefSingleMode.h"
#include "refdata/RefSkin.h"
#include "refdata/RefString.h"
#include "refdata/RefUnitTest.h"
#include "refdata/RefVIP.h"

namespace tarnhold {

namespace {

// The fold over the comma operator turns the pack into one call after another, from left to right:
// registerAll<RefActor, RefBuff>() runs register_<RefActor>() and then register_<RefBuff>(). The
// order of the list is thus the order of registration. If one call throws, the classes after it
// aren't registered.
template <class... T>
void registerAll() {
    (RefDataManager::register_<T>(), ...);
}

}  // namespace

// The tables that a file of design tables may hold.
void RefDataManager::InitRefDatas() {
    // The entries are classes, not headers, and one header may bring several: RefMatchConfig.h
    // declares both RefMatchConfig and RefCastleLevel, and each needs its own entry. Including a
    // header alone registers nothing. Names that look alike, such as RefHero and RefChallengeHero,
    // are separate classes, so neither entry stands in for the other. A class that is left out
    // still compiles wherever it is looked up, so the omission shows only at run time.
    registerAll<
        RefActor, RefActorBasePower, RefActorLevelConfig, RefActorUpgrade, RefActorCounter, RefBattlePassConfig,
        RefBattlePassPremium, RefBattlePassStep, RefCastleLevel, RefCommonConfig, RefMatchRewardByDaily,
        RefMatchRewardByStreak, RefMatchRewardByWave, RefMatchRewardConfig, RefMatchConfig, RefHero, RefHeroSkill,
        RefString, RefUIString, RefRangeHit, RefUnitTest_Card, RefUnitTest_Match, RefUnitTest_Config, RefTime2Cash,
        RefItem, RefMatchMine, RefMatchObstacle, RefMatchBush, RefLeague, RefLeagueGroup, RefSchedule, RefCardPack,
        RefCardPackVirtual, RefCardPackResult, RefCardPackResult2, RefCardPackGacha, RefCardPackGachaConfig,
        RefCardPackGachaPaymentLeague, RefCardPackSlot, RefCardPackSlotConfig, RefBot, RefBotBuildOrder,
        RefClientConfig, RefBlacklist, RefCountryName, RefMatchMap, RefLeagueMap, RefActorRarity, RefScheduledPackage,
        RefScheduledPackageGroup, RefScheduledPackageProduct, RefLeagueSeasonRankReward, RefNaverPLUG_Config,
        RefAttendance, RefAttendanceRewards, RefAttendanceFinishedReward, RefAttendanceConfig, RefComeback,
        RefChallengeModeWave, RefChallengeModeSeasonRewards, RefChallengeModeConfig, RefChallengeModeAccTimeReward,
        RefSingleMode, RefSingleModeRewardStage, RefSingleModeRewardAccPoint, RefSingleModeDeck, RefSingleModeWave,
        RefSingleModeScript, RefSingleModeConfig, RefSingleModeTooltip, RefHonorNameTag, RefHonorHeroEdge,
        RefHonorPlayerIcon, RefHonorPlayerIconMission, RefHonorStoryMission, RefGuildImage, RefGuildMemberAuthority,
        RefGuildCardSupportRarity, RefGuildCardSupportLeague, RefGuildConfig, RefLeagueGrowth, RefLeagueGrowthView,
        RefSkin, RefSkinPromotion, RefEmoticon, RefEmoticonPromotion, RefHonorPlayerIconMissionBonus, RefChallengeActor,
        RefChallengeActorBasePower, RefChallengeHero, RefChallengeHeroSkill, RefChallengeRangeHit, RefMatchCastlePos,
        RefBuff, RefBuff_MatchRewardBonus, RefBuff_PreventLeagueDegrade, RefMilestoneByLeague, RefMilestoneConfig,
        RefRoulette, RefRouletteBonus, RefRouletteBoardByWeight, RefGMAccount, RefSkill, RefSkillLevel, RefSkillConfig,
        RefAiCardPick, RefVIPPackagePiece, RefVIPPackagePieceItem, RefCoopPvEConfig, RefCoopPvECard, RefCoopPvEWave,
        RefCoopPvEWaveAICastle, RefCoopPvEWaveSet, RefCoopPvEWaveSetCard, RefCoopPvEAbility, RefCoopPvESeasonCard,
        RefDailyProductShop, RefDailyProductShopUnlockSlot, RefDailyProductShopConfig, RefGuildProductShop, RefVIP,
        RefVIPBenefits, RefVIPAttendance, RefActor_Clip, RefSafeBox, RefSafeBoxConfig, RefEventBurning,
        RefAIDistrictForAttack, RefMatchSpawnPos, RefBattlePassPremiumUI, RefArenaCard, RefArenaConfig, RefArenaFee,
        RefArenaReroll, RefArenaReward, RefQuest, RefQuestConfig, RefCardTicket, RefMemberShip, RefMemberShipSlot,
        RefEventIAPFirstSchedule, RefEventIAPFirstReward, RefEventIAPACCSchedule, RefEventIAPACCReward,
        RefCardPackGachaACCBuyReward, RefEventSequalPackageSchedule, RefEventSequalPackageProduct,
        RefEventSequalPackageBonus, RefActorRelativePower, RefGuildMatchConfig, RefGuildMatchRaidAIDeck,
        RefGuildMatchRaidAIWave, RefGuildMatchRaidBoss, RefGuildMatchRaidMap, RefGuildMatchRaidReward,
        RefGuildMatchRaidSequence, RefGuildPurchaseGift, RefGuildSupportPack, RefCardPickStatConfig, RefRuneBox,
        RefRune, RefRuneSetOption, RefRuneAdditionalOptionConfig, RefRuneOption, RefRuneCompositeCost,
        RefRuneCompositeRarityScore, RefRuneCompositePer, RefRunePackDropWeight, RefRunePackSlot, RefRuneAI,
        RefRuneTutorial, RefAWSRegion, RefIngameCashingAsset>();
}

}  // namespace tarnhold
