/*
 * Prepares the actor at init and steps it like any other, adding one question each frame: is its
 * card unlocked?
 */
#include "match/actors/kinds/artifacts/LogicUpgradeTypeActor.h"

#include "match/sim/cards/LogicMatchCard.h"

namespace tarnhold {

void LogicUpgradeTypeActor::init() {
    LogicActor::init();
    _is_none_rvo = true;
    setNonePopulation(true);
}

void LogicUpgradeTypeActor::doStep() {
    LogicActor::doStep();
    // The answer is dropped here, so an override of doStepLogic() has to act on the lock itself.
    doStepLogic();
}

bool LogicUpgradeTypeActor::doStepLogic() {
    return !_match_card->isLock();
}

}  // namespace tarnhold
