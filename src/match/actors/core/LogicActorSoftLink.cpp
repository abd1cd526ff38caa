/*
 * Fills a link from an actor's team and id, and resolves it through the field that the caller
 * passes.
 */
#include "match/actors/core/LogicActorSoftLink.h"

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"

namespace tarnhold {

void LogicActorSoftLink::setup(Ptr<const LogicActor> actor) {
    // Resetting first leaves the link empty for null.
    reset();
    if (!actor) return;
    id = actor->getID();
    team_type = actor->getTeamType();
}

Ptr<LogicActor> LogicActorSoftLink::getActor(const LogicField& field) const {
    return id == 0 ? nullptr : field.getActor(team_type, id);
}

}  // namespace tarnhold
