/*
 * Registers the row classes of the separate game modes: challenge, single, co-op, arena and guild
 * match. They go to registerTables as a single list of types, so a new mode table needs its header
 * above and its name in the list.
 */
#include "refdata/RefArena.h"
#include "refdata/RefChallengeActor.h"
#include "refdata/RefChallengeMode.h"
#include "refdata/RefCoopPvE.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefGuildMatch.h"
#include "refdata/RefSingleMode.h"
#include "refdata/RegisterTables.h"

namespace tarnhold {

void registerModeTables() {
    // RefChallengeActor and RefChallengeActorBasePower are alternatives to the standard actor
    // tables: lookups in RefActor.cpp with use_challenge_data set ask them first.
    registerTables<RefChallengeModeWave, RefChallengeModeSeasonRewards, RefChallengeModeConfig,
                   RefChallengeModeAccTimeReward, RefSingleMode, RefSingleModeRewardStage, RefSingleModeRewardAccPoint,
                   RefSingleModeDeck, RefSingleModeWave, RefSingleModeScript, RefSingleModeConfig, RefSingleModeTooltip,
                   RefChallengeActor, RefChallengeActorBasePower, RefChallengeHero, RefChallengeHeroSkill,
                   RefChallengeRangeHit, RefCoopPvEConfig, RefCoopPvECard, RefCoopPvEWave, RefCoopPvEWaveAICastle,
                   RefCoopPvEWaveSet, RefCoopPvEWaveSetCard, RefCoopPvEAbility, RefCoopPvESeasonCard, RefArenaCard,
                   RefArenaConfig, RefArenaFee, RefArenaReroll, RefArenaReward, RefGuildMatchConfig,
                   RefGuildMatchRaidAIDeck, RefGuildMatchRaidAIWave, RefGuildMatchRaidBoss, RefGuildMatchRaidMap,
                   RefGuildMatchRaidReward, RefGuildMatchRaidSequence>();
}

}  // namespace tarnhold
