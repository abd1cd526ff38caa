#include "refdata/RefActor.h"
#include "refdata/RefAiCardPick.h"
#include "refdata/RefArena.h"
#include "refdata/RefBuff.h"
#include "refdata/RefChallengeActor.h"
#include "refdata/RefChallengeMode.h"
#include "refdata/RefCoopPvE.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefGuildMatch.h"
#include "refdata/RefHero.h"
#include "refdata/RefMatchConfig.h"
#include "refdata/RefMatchMap.h"
#include "refdata/RefRangeHit.h"
#include "refdata/RefRune.h"
#include "refdata/RefSingleMode.h"
#include "refdata/RefUnitTest.h"

namespace tarnhold {

namespace {

template <class... T>
struct RowClasses {
    static void registerAll() { (RefDataManager::register_<T>(), ...); }
};

// The tables that a file of design tables may hold.
using StaticRowClasses = RowClasses<
    RefActor, RefActorBasePower, RefActorLevelConfig, RefActorUpgrade, RefActorCounter, RefCastleLevel, RefMatchConfig,
    RefHero, RefHeroSkill, RefRangeHit, RefUnitTest_Card, RefUnitTest_Match, RefUnitTest_Config, RefMatchMine,
    RefMatchObstacle, RefMatchBush, RefBot, RefBotBuildOrder, RefMatchMap, RefActorRarity, RefChallengeModeWave,
    RefChallengeModeSeasonRewards, RefChallengeModeConfig, RefChallengeModeAccTimeReward, RefSingleMode,
    RefSingleModeRewardStage, RefSingleModeRewardAccPoint, RefSingleModeDeck, RefSingleModeWave, RefSingleModeScript,
    RefSingleModeConfig, RefSingleModeTooltip, RefChallengeActor, RefChallengeActorBasePower, RefChallengeHero,
    RefChallengeHeroSkill, RefChallengeRangeHit, RefMatchCastlePos, RefBuff, RefSkill, RefSkillLevel, RefSkillConfig,
    RefAiCardPick, RefCoopPvEConfig, RefCoopPvECard, RefCoopPvEWave, RefCoopPvEWaveAICastle, RefCoopPvEWaveSet,
    RefCoopPvEWaveSetCard, RefCoopPvEAbility, RefCoopPvESeasonCard, RefActor_Clip, RefAIDistrictForAttack,
    RefMatchSpawnPos, RefArenaCard, RefArenaConfig, RefArenaFee, RefArenaReroll, RefArenaReward, RefActorRelativePower,
    RefGuildMatchConfig, RefGuildMatchRaidAIDeck, RefGuildMatchRaidAIWave, RefGuildMatchRaidBoss, RefGuildMatchRaidMap,
    RefGuildMatchRaidReward, RefGuildMatchRaidSequence, RefRuneBox, RefRune, RefRuneSetOption,
    RefRuneAdditionalOptionConfig, RefRuneOption, RefRuneCompositeCost, RefRuneCompositeRarityScore,
    RefRuneCompositePer, RefRunePackDropWeight, RefRunePackSlot, RefRuneAI, RefRuneTutorial>;

}  // namespace

void RefDataManager::InitRefDatas() {
    StaticRowClasses::registerAll();
}

}  // namespace tarnhold
