/*
 * Makes the row classes of the challenge, single, co-op, arena and guild match modes known to the
 * store. InitRefDatas runs it right after the match tables. Nothing is loaded here; the classes
 * only become ready to be looked up by table name.
 */
#include "refdata/modes/RefArena.h"
#include "refdata/modes/RefChallengeActor.h"
#include "refdata/modes/RefChallengeMode.h"
#include "refdata/modes/RefCoopPvE.h"
#include "refdata/modes/RefGuildMatch.h"
#include "refdata/modes/RefSingleMode.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/RegisterTables.h"

namespace tarnhold {

void registerModeTables() {
    // The full class definitions are needed here, since registering a class takes its size and the
    // functions that create and delete its rows. A forward declaration is not enough for a name in
    // this list.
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
