/*
 * Chooses targets with a preference for flyers, and measures the distance by the same distinction:
 * walkers are checked with no range at all, flyers with the full attack distance.
 */
#include "match/actors/kinds/units/LogicArtillery.h"

#include "match/field/LogicPickActorDataList.h"

namespace tarnhold {

int LogicArtillery::CheckAttackableDistance(const LogicActor& target) {
    return checkDistance(target, isMeleeAgainst(target) ? IntFloat::zero : getAttackDistance(), false);
}

// Whatever flies comes first.
Ptr<LogicActor> LogicArtillery::ChooseAttackableActor(const EnemySearch& search) {
    LogicPickActorDataList& actor_list = pickEnemies(search);
    const Ptr<LogicActor> flyer = actor_list.min_air_unit.actor;
    if (!flyer) return chooseFirst({actor_list.min_actor.actor}, actor_list);
    if (flyer->isFogRevealed(_team_type)) return flyer;
    // A flyer hidden by fog isn't taken. The sorted list is searched instead, and its first
    // revealed and choosable entry wins, flying or not; without one there is no target.
    sortAttackableActors(actor_list);
    for (const LogicPickActorData& pick : actor_list.actor_list)
        if (pick.actor->isFogRevealed(_team_type) && canChooseAttackableActor(pick.actor)) return pick.actor;
    return nullptr;
}

}  // namespace tarnhold
