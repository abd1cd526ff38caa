/*
 * Takes picked actors one at a time and keeps lists and best candidates up to date on the way, so
 * that readers need no scan afterwards. Reset comes before a new pick.
 */
#include "match/field/LogicPickActorDataList.h"

#include "match/actors/core/LogicActor.h"

namespace tarnhold {

namespace {

void keepNearest(LogicPickActorData& nearest, const LogicPickActorData& pick) {
    // Only a smaller distance replaces, so of equally near actors the first picked stays.
    if (!nearest || pick.distance < nearest.distance) nearest = pick;
}

}  // namespace

void LogicPickActorDataList::Reset() {
    min_actor = min_character = min_building = min_air_unit = max_sight_character = {};
    actor_list.clear();
    character_list.clear();
    building_list.clear();
}

void LogicPickActorDataList::Add(LogicPickActorData pick) {
    const LogicActor& actor = *pick.actor;
    actor_list.push_back(pick);
    keepNearest(min_actor, pick);
    if (actor.isAirUnit()) keepNearest(min_air_unit, pick);
    if (actor.isBuilding()) {
        building_list.push_back(pick);
        keepNearest(min_building, pick);
        return;
    }
    character_list.push_back(pick);
    keepNearest(min_character, pick);
    const IntFloat range = actor.getMaxAttackRange();
    // With no character yet, -1 lets even a range of 0 win.
    const IntFloat best = max_sight_character ? max_sight_character.actor->getMaxAttackRange() : IntFloat::minus_one;
    if (range > best || (range == best && pick.distance < max_sight_character.distance)) max_sight_character = pick;
}

}  // namespace tarnhold
