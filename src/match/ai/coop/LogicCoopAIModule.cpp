/*
 * Wires the co-op parts into the general AI module by overriding its creation and setup hooks.
 * Setup calls the base first and then adds to it, so whatever the base registers stays beside the
 * co-op commands and tactics. Each gathering of information also advances the co-op lanes.
 */
#include "match/ai/coop/LogicCoopAIModule.h"

#include "match/ai/commands/GrowthCommands.h"
#include "match/ai/coop/CoopActionTactics.h"
#include "match/ai/coop/LogicCoopAITactic_CoopDefense.h"
#include "match/ai/coop/LogicCoopAITactic_DefenseBerserk.h"
#include "match/ai/coop/LogicCoopAITactic_NormalDefense.h"

namespace tarnhold {

void LogicCoopAIModule::createFieldStatus() {
    // Both are kept: the base's status, and the co-op lanes that the defence reads.
    _ai_field_status = makeShared<LogicAIFieldStatus>(*this);
    _coop_ai_field_status = makeShared<LogicCoopAIFieldStatus>(*this);
}

void LogicCoopAIModule::createAIManager() {
    _ai_manager = makeShared<LogicCoopAIManager>(*this);
}

void LogicCoopAIModule::setupCommands() {
    LogicAIModule::setupCommands();
    addCommand<LogicAICommand_SelectAbility>();
}

void LogicCoopAIModule::setupTactics() {
    LogicAIModule::setupTactics();
    addTactic<LogicCoopAITactic_SpawnUnit, LogicCoopAITactic_SelectAbility, LogicCoopAITactic_UseSpell,
              LogicCoopAITactic_SpawnTower, LogicCoopAITactic_CoopDefense, LogicCoopAITactic_DefenseBerserk,
              LogicCoopAITactic_NormalDefense>();
}

void LogicCoopAIModule::gatherInformation() {
    LogicAIModule::gatherInformation();
    _coop_ai_field_status->doStep();
}

}  // namespace tarnhold
