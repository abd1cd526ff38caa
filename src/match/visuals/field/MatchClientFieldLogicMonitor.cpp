/*
 * Compares the simulated field with the visuals that are known and asks the field to spawn or
 * despawn the difference. It learns of changes by polling: the simulation counts revisions of its
 * decks, actors and projectiles, and a list is walked only when its count differs from the one
 * seen last. The field's own maps serve as the record of what is known, so the monitor carries
 * over nothing but the counts.
 */
#include "match/visuals/field/MatchClientFieldLogicMonitor.h"

#include <algorithm>

#include "match/actors/combat/LogicProjectileManager.h"
#include "match/actors/kinds/LogicTownHall.h"
#include "match/field/LogicField.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/sim/brain/LogicMatchBrain.h"
#include "match/sim/cards/LogicMatchCardDeck.h"
#include "match/sim/cards/LogicMatchCard_Hero.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

namespace {

// Stores the new count as it compares: seen 4 with revision 5 answers true and leaves 5, so the
// next call with 5 answers false. A change is reported once, so the caller has to deal with it at
// once.
bool hasMoved(int& seen, int revision) {
    return std::exchange(seen, revision) != revision;
}

void registSoundsOf(const Shared<LogicMatchCard>& card) {
    if (card) MatchClientActor::RegistSoundSet(card->getRefActor().get());
}

}  // namespace

std::unique_ptr<MatchClientFieldLogicMonitor> MatchClientFieldLogicMonitor::create(MatchClientField& owner) {
    return std::make_unique<MatchClientFieldLogicMonitor>(owner);
}

void MatchClientFieldLogicMonitor::doStep() {
    checkSoundSet();
    doStep_Actor();
    doStep_Projectile();
}

void MatchClientFieldLogicMonitor::checkSoundSet() {
    LogicMatchRoom& room = _owner.getLogicMatchRoom();
    if (!hasMoved(_deck_revision, room.getBrainsDeckRevision())) return;
    for (const Ptr<LogicMatchBrain>& brain : room.getBrains()) {
        registSoundsOf(brain->getHeroCard());
        if (const Ptr<LogicTownHall> castle = brain->getTownHallActor())
            MatchClientActor::RegistSoundSet(&castle->getRefData());
        std::ranges::for_each(brain->getCardDeck().getBuiltInCards(), registSoundsOf);
        std::ranges::for_each(brain->getCardDeck().getCards(), registSoundsOf);
    }
    for (const Row<RefActor>& row : room.getClassState().extra_spawnd_actor)
        MatchClientActor::RegistSoundSet(row.get());
}

void MatchClientFieldLogicMonitor::doStep_Actor() {
    if (!hasMoved(_actor_revision, _owner.getLogicField().getActorRevision())) return;
    // The lists are filled before the first spawn or despawn, since both of those alter the map
    // that the diff walks.
    buildActorDiff();
    for (const Ptr<LogicActor>& actor : _added_actor_list) _owner.spawnActor(actor);
    for (const Ptr<LogicActor>& actor : _removed_actor_list) _owner.despawnActor(actor);
}

void MatchClientFieldLogicMonitor::buildActorDiff() {
    _added_actor_list.clear();
    _removed_actor_list.clear();
    const LogicActorList& actors = _owner.getLogicField().getActors();
    // An actor whose visual is still loading has an entry already, so it isn't added twice.
    for (LogicActor* const actor : actors)
        if (!_owner.getLogicActorMap().contains(actor)) _added_actor_list.push_back(actor);
    for (const auto& [actor, visual] : _owner.getLogicActorMap())
        if (std::ranges::find(actors, actor.get()) == actors.end()) _removed_actor_list.push_back(actor);
}

// No visual is removed here: a projectile's outlives it, and goes when it has arrived.
void MatchClientFieldLogicMonitor::doStep_Projectile() {
    const LogicProjectileManager& manager = _owner.getLogicField().getProjectileManager();
    if (!hasMoved(_projectile_revision, manager.getRevision())) return;
    for (const Shared<LogicProjectile>& projectile : manager.getProjectiles())
        if (!_owner.getLogicProjectileMap().contains(projectile)) _owner.spawnProjectile(projectile);
}

}  // namespace tarnhold
