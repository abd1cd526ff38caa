/*
 * Works out which actors matter to a strip of columns and whether a building can supply it with
 * units. Defenders are found by testing their grid cells with the virtual isInsideDefense, threats
 * by the virtual isTarget, so subclasses decide both. attacksOwnBuilding relies on the ids handed
 * in earlier through registerBuilding.
 */
#include "match/ai/status/Lane.h"

#include "core/constants/Const.h"
#include "match/actors/kinds/LogicBuilding.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/sim/LogicMatchRoom.h"

namespace tarnhold::ai {

bool isCastle(const LogicActor& actor) {
    return actor.getRefId() == Const::ActorID_TownHall;
}

bool isActivating(const LogicActor& actor) {
    const auto* building = dynamic_cast<const LogicBuilding*>(&actor);
    return building && building->isActivating();
}

bool attacksBuilding(const LogicActor& actor) {
    const Ptr<LogicActor> target = actor.getAttackTarget();
    return target && target->isBuilding();
}

IntVector2 cellOf(const LogicActor& actor) {
    return actor.getMatchRoom().getDominationData().MakeCellPos(actor.getPosition());
}

void Lane::SetRect(const CellRect& cell_rect, int layer) {
    _cell_rect = cell_rect;
    _layer = layer;
}

void Lane::widenAround(int column, int reach, int layer) {
    // Keeps the columns it has and stays on the grid: 4 to 6, widened around column 2 with a reach
    // of 3, becomes 0 to 6.
    _cell_rect.left = std::max(std::min(_cell_rect.left, column - reach), 0);
    _cell_rect.right = std::min(std::max(_cell_rect.right, column + reach), Const::GridCountX - 1);
    _layer = layer;
}

int Lane::distanceFrom(int column, int its_lane) const {
    // For columns 5 to 9, column 2 in an earlier lane is 3 away, and so is column 12 in a later
    // one; a column of the lane itself gives 0 or less.
    return its_lane < _index ? _cell_rect.left - column : column - _cell_rect.right;
}

bool Lane::isServedFrom(int distance, IntFloat unit_spawn_range) const {
    // A range of 8 from 3 columns away covers 5 of 10 columns, which is just enough; from 4 away
    // it fails.
    return (unit_spawn_range - IntFloat::fromInt(distance)) / IntFloat::fromInt(_cell_rect.width()) >= IntFloat::half;
}

LogicActorList Lane::getDefenseActors(const LogicActorList& own_actors) const {
    return allThat(own_actors, [&](const LogicActor* actor) {
        return !actor->isReturning() && !isCastle(*actor) && isInsideDefense(cellOf(*actor));
    });
}

bool Lane::attacksOwnBuilding(const LogicActor& opponent) const {
    const Ptr<LogicActor> target = opponent.getAttackTarget();
    return target && std::ranges::count(_my_team_buildings, target->getID()) > 0;
}

LogicActorList Lane::withoutCastles(LogicActorList actors) {
    std::erase_if(actors, [](const LogicActor* actor) { return isCastle(*actor); });
    return actors;
}

Ptr<LogicActor> BotLane::getTargetActor(const LogicActorList& opponents) const {
    // Castles are not filtered out here, unlike in getTargetActors.
    return greatest(threats(opponents, [&](const LogicActor& actor) { return isTarget(actor); }), heightOf);
}

LogicActorList BotLane::getTargetActors(const LogicActorList& opponents) const {
    return withoutCastles(threats(opponents, [&](const LogicActor& actor) { return isTarget(actor); }));
}

}  // namespace tarnhold::ai
