/*
 * Ties an actor to its anchor; the owner clears the actor before releasing, because that release
 * may delete the anchor itself.
 */
#include "match/ActorPtr.h"

#include "match/actors/core/LogicActor.h"

namespace tarnhold {

ActorAnchor::Owner::Owner(LogicActor& actor) : _anchor(new ActorAnchor(actor)) {}

ActorAnchor::Owner::~Owner() {
    _anchor->_actor = nullptr;
    _anchor->release();
}

ActorAnchor& ActorAnchor::of(const LogicActor& actor) {
    return actor._anchor.get();
}

void ActorAnchor::destroy() {
    delete this;
}

}  // namespace tarnhold
