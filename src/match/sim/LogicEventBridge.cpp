/*
 * Passes numbered match events to the handler registered for them, and builds the event objects
 * that need more than a plain value.
 */
#include "match/sim/LogicEventBridge.h"

#include "core/base/Log.h"
#include "match/actors/core/LogicActor.h"

namespace tarnhold {

void LogicEventBridge::invoke(int type, const Shared<LogicEvent>& event) const {
    const LogicEventHandler* found = _handlers.find(type);
    if (!found) return;
    const LogicEventHandler handler = *found;  // it may register another one
    if (handler) guarded("handler of a match event", [&] { handler(event); });
}

Shared<LogicEventBuff> LogicEventBuff::create(const LogicField& field, Shared<LogicBuffEffect> buff_effect) {
    auto event = makeShared<LogicEventBuff>();
    // Read before the next line moves buff_effect away; after the move it could no longer be asked
    // for its attacker.
    event->attacker = buff_effect->getAttacker(field);
    event->buff_effect = std::move(buff_effect);
    return event;
}

Shared<LogicEventDead> LogicEventDead::create(const LogicActor& actor) {
    auto event = makeShared<LogicEventDead>();
    event->attacker_id = actor.getRefId();
    event->add_dead_animation_frame = 30;
    return event;
}

// Starts with one empty target list for each hit, so a hit_count of 3 gives lists 0 to 2 to fill.
LogicEventMeleeAttack::LogicEventMeleeAttack(int hit_count) : target_list(hit_count) {}
LogicEventMeleeAttack::~LogicEventMeleeAttack() = default;

LogicEventSalamanderAttack::LogicEventSalamanderAttack(int hit_count) : target_list(hit_count) {}
LogicEventSalamanderAttack::~LogicEventSalamanderAttack() = default;

}  // namespace tarnhold
