/*
 * Fills the table from which brains are made, one entry for each listed class. An entry pairs a
 * key unique to the class with a function that constructs the brain and runs init on it. Lookup
 * goes by the exact class, so a base class's entry doesn't serve a derived one.
 */
#include "match/sim/brain/LogicMatchBrainFactory.h"

#include "match/ai/coop/LogicMatchBrain_Coop2_AI.h"
#include "match/ai/module/LogicMatchBrain_AI.h"
#include "match/sim/modes/challenge/LogicMatchBrain_Challenge.h"
#include "match/sim/modes/preview/LogicMatchBrain_Preview.h"
#include "match/sim/modes/raid/LogicMatchBrain_GuildHunting_AI.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"

namespace tarnhold {

LogicMatchBrainFactory::LogicMatchBrainFactory() {
    register_<LogicMatchBrain>();
    register_<LogicMatchBrain_AI>();
    register_<LogicMatchBrain_RecordedAI>();
    register_<LogicMatchBrain_Preview>();
    register_<LogicMatchBrain_Tutorial>();
    register_<LogicMatchBrain_TutorialAI>();
    register_<LogicMatchBrain_GuildHunting>();
    register_<LogicMatchBrain_GuildHunting_AI>();
    register_<LogicMatchBrain_Coop_Pve_Re>();
    register_<LogicMatchBrain_Coop2_AI>();
    register_<LogicMatchBrain_Challenge>();
}

}  // namespace tarnhold
