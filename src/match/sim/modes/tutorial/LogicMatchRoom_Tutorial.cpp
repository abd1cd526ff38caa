/*
 * Gives each side of the tutorial its own brain, picked by the member's client id, and lets the
 * brains lay out their bases.
 */
#include "match/sim/modes/tutorial/LogicMatchRoom_Tutorial.h"

#include "match/sim/brain/LogicMatchBrainFactory.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_Tutorial.h"
#include "match/sim/modes/tutorial/LogicMatchBrain_TutorialAI.h"

namespace tarnhold {

std::unique_ptr<LogicMatchBrain> LogicMatchRoom_Tutorial::createBrain(const Shared<MatchStartMember>& member) {
    if (makeAiBrain(member->client_id)) return _brain_factory->createBrain<LogicMatchBrain_TutorialAI>(*this, member);
    return _brain_factory->createBrain<LogicMatchBrain_Tutorial>(*this, member);
}

void LogicMatchRoom_Tutorial::spawnStartupActors() {
    LogicMatchRoom::spawnStartupActors();
    // Follows the room's own startup, because the player's brain reads its castle actor during
    // this call.
    for (const auto& brain : getBrains()) brain->spawnStartupActors();
}

}  // namespace tarnhold
