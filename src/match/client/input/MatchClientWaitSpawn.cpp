/*
 * Shows a ghost for a requested deploy and takes it away again. spawn() files the request id and
 * starts loading, show() places the loaded ghost and starts its clock, and remove(), the time-out
 * in updateFixed() or reset() ends it.
 */
#include "match/client/input/MatchClientWaitSpawn.h"

#include "engine/loop/Clocks.h"
#include "match/client/MatchClient.h"
#include "match/sim/cards/LogicMatchCard.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

bool MatchClientWaitSpawn::WaitSpawn::isTimeout() const {
    constexpr double longest_wait = 5;
    // A ghost that is still loading has no actor and can't time out.
    return actor && engine::realNow() - req_time > longest_wait;
}

Shared<MatchClientWaitSpawn> MatchClientWaitSpawn::create(MatchClient& match_client) {
    return makeShared<MatchClientWaitSpawn>(match_client);
}

void MatchClientWaitSpawn::spawn(const LogicMatchCard& card, Vector2 field_pos, int req_id) {
    // The empty entry must exist before loading starts: the callback takes a missing one to mean
    // that reset() came in between, and discards the ghost.
    _wait_spawn_map[req_id];
    _match_client.getActorFactory()->createActor<MatchClientActor>(
        card.getRefActor()->actor_data, _match_client.getField()->actor_root,
        [weak_self = weak_from_this(), field_pos, req_id](engine::Ref<MatchClientActor> ghost) {
            // Loading may outlast this object, hence the weak pointer.
            const auto self = weak_self.lock();
            if (self && self->_wait_spawn_map.contains(req_id)) return self->show(ghost, field_pos, req_id);
            MatchClientActorFactory::removeActor(ghost);
        });
}

void MatchClientWaitSpawn::show(engine::Ref<MatchClientActor> ghost, Vector2 field_pos, int req_id) {
    _wait_spawn_map.set(req_id, {ghost, engine::realNow()});
    ghost->initWaitSpawn(MatchClientField::toSlopePosition(_match_client.getField()->toVisualPosition(field_pos)));
}

void MatchClientWaitSpawn::remove(int req_id) {
    // Copied, because the entry is dropped before the actor is removed.
    const engine::Ref<MatchClientActor> ghost = _wait_spawn_map.get(req_id).actor;
    if (!ghost) return;
    _wait_spawn_map.remove(req_id);
    MatchClientActorFactory::removeActor(ghost);
}

void MatchClientWaitSpawn::reset() {
    for (const auto& [req_id, waiting] : std::exchange(_wait_spawn_map, {}))
        if (waiting.actor) MatchClientActorFactory::removeActor(waiting.actor);
}

void MatchClientWaitSpawn::updateFixed() {
    // Goes by slot and not by iterator, because remove() changes the map during the loop; a slot
    // may be empty.
    for (std::size_t at = 0; at < _wait_spawn_map.slots(); ++at)
        if (const auto* entry = _wait_spawn_map.slot(at); entry && entry->value.isTimeout()) remove(entry->key);
}

}  // namespace tarnhold
