/*
 * Answers where the castle stands, whether a mine or a camp fits a cell and whether armed enemies
 * are near it, by asking the field and the spawn maker.
 */
#include "match/ai/tactics/economy/BuildTactic.h"

#include "match/actors/kinds/LogicTownHall.h"

namespace tarnhold {

IntVector2 BuildTactic::castleCell() const {
    return _owner->getTownHallActor()->getCellPosition();
}

int BuildTactic::castleRange() const {
    return _owner->getTownHallActor()->getRefData().domination_range.toInt();
}

bool BuildTactic::canBuildMine(IntVector2 spot) const {
    // The deck must hold a mine card, as the result of the search is dereferenced.
    return maker().canSpawn(*deck().FindCard(Const::ActorID_Mine), spot.x, spot.y);
}

bool BuildTactic::snapCamp(IntVector2& cell) const {
    Vector2 position;
    return maker().snapToSafeDomination(deck().FindCard(Const::ActorID_Camp), cell, position);
}

bool BuildTactic::checkNearByEnemy(IntVector2 cell) const {
    LogicPickActorDataList near;
    _owner->getField().pickEnemyActors(grid().MakeCellPos(cell), IntFloat::fromInt(15), _owner->getTeamType(), false,
                                       true, true, near);
    // An actor without attack power is no hindrance, however near.
    return std::ranges::any_of(near.actor_list,
                               [](const auto& pick) { return pick.actor->getAttackPower() > IntFloat(); });
}

std::optional<IntVector2> BuildTactic::hindmost(const Spots& spots) {
    const IntVector2 spot = ai::greatest(spots, &IntVector2::y);
    // Row 0 counts as no spot, so callers get an empty answer rather than a cell there.
    return spot.y > 0 ? std::optional(spot) : std::nullopt;
}

}  // namespace tarnhold
