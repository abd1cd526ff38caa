/*
 * Makes the row classes used for matches known to the store: actors, heroes, skills, runes, maps
 * and bots. The texts, the blacklist and the unit test set-ups are registered here too.
 * InitRefDatas runs this group first.
 */
#include "refdata/battle/RefActor.h"
#include "refdata/battle/RefAiCardPick.h"
#include "refdata/battle/RefHero.h"
#include "refdata/battle/RefMatchConfig.h"
#include "refdata/battle/RefMatchMap.h"
#include "refdata/battle/RefRangeHit.h"
#include "refdata/battle/RefRune.h"
#include "refdata/store/RefDataManager.h"
#include "refdata/store/RefUnitTest.h"
#include "refdata/store/RegisterTables.h"
#include "refdata/text/RefBlackListManager.h"
#include "refdata/text/RefString.h"

namespace tarnhold {

void registerMatchTables() {
    // The place in this list has no effect on linking, which follows the order of tables in the
    // file. It only sets the order in which getRefDataTypes lists the classes and their static
    // indexes are reset.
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
