/*
 * Registers the row classes that a match is built from: actors with their stats, levels and
 * upgrades, skills, maps, bots, strings and runes. The classes travel as template arguments of
 * registerTables, so the headers above have to declare the names in the list.
 */
#include "refdata/RefActor.h"
#include "refdata/RefAiCardPick.h"
#include "refdata/RefBlackListManager.h"
#include "refdata/RefDataManager.h"
#include "refdata/RefHero.h"
#include "refdata/RefMatchConfig.h"
#include "refdata/RefMatchMap.h"
#include "refdata/RefRangeHit.h"
#include "refdata/RefRune.h"
#include "refdata/RefString.h"
#include "refdata/RefUnitTest.h"
#include "refdata/RegisterTables.h"

namespace tarnhold {

void registerMatchTables() {
    // RefActor links against RefAiCardPick and RefMatchConfig from this list, and against
    // RefClientConfig from the one in registerLobbyTables.
    registerTables<RefActor, RefActorBasePower, RefActorLevelConfig, RefActorUpgrade, RefActorCounter, RefCastleLevel,
                   RefMatchConfig, RefHero, RefHeroSkill, RefString, RefUIString, RefRangeHit, RefUnitTest_Card,
                   RefUnitTest_Match, RefUnitTest_Config, RefMatchMine, RefMatchObstacle, RefMatchBush, RefBot,
                   RefBotBuildOrder, RefBlacklist, RefMatchMap, RefActorRarity, RefMatchCastlePos, RefSkill,
                   RefSkillLevel, RefSkillConfig, RefAiCardPick, RefActor_Clip, RefAIDistrictForAttack,
                   RefMatchSpawnPos, RefActorRelativePower, RefRuneBox, RefRune, RefRuneSetOption,
                   RefRuneAdditionalOptionConfig, RefRuneOption, RefRuneCompositeCost, RefRuneCompositeRarityScore,
                   RefRuneCompositePer, RefRunePackDropWeight, RefRunePackSlot, RefRuneAI, RefRuneTutorial>();
}

}  // namespace tarnhold
