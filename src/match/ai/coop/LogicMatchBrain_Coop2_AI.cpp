/*
 * Drives a LogicCoopAIModule from the brain's own calls: in startGame and doStep the base brain
 * goes first, then the module. During a skip the base's doStep still runs.
 */
#include "match/ai/coop/LogicMatchBrain_Coop2_AI.h"

#include "match/ai/coop/LogicCoopAIModule.h"
#include "match/sim/modes/coop/LogicMatchRoom_Coop_Pve_Re.h"

namespace tarnhold {

void LogicMatchBrain_Coop2_AI::initAIModule() {
    // The methods below use _ai_module unchecked, so this has to run before them.
    _ai_module = LogicAIModule::create<LogicCoopAIModule>(*this);
}

void LogicMatchBrain_Coop2_AI::startGame() {
    LogicMatchBrain_Coop_Pve_Re::startGame();
    _ai_module->startGame();
}

void LogicMatchBrain_Coop2_AI::doStep() {
    LogicMatchBrain_Coop_Pve_Re::doStep();
    if (!getCoopRoom().isProcessingSkip()) _ai_module->doStep();
}

void LogicMatchBrain_Coop2_AI::updateRealtime() {
    if (!getCoopRoom().isProcessingSkip()) LogicMatchBrain_Coop_Pve_Re::updateRealtime();
}

void LogicMatchBrain_Coop2_AI::refreshLevelCorrection() {
    LogicCoopAIModule::of(*_ai_module).getCoopAIManager().refreshLevelCorrection();
}

}  // namespace tarnhold
