/*
 * Steps an aura through its life: follow the owner, count down, then pass the actors inside the
 * circle to the owner or let the owner do the work itself. The owner is reached through a link
 * that is looked up in the field, so it may be gone at any step. An aura doesn't remove itself but
 * reports its end to the manager, which drops it later.
 */
#include "match/actors/combat/LogicAuraField.h"

#include "core/base/ObjectCache.h"
#include "match/StateHash.h"
#include "match/actors/combat/LogicAuraFieldManager.h"
#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"

namespace tarnhold {

void LogicAuraField::Setup(LogicAuraFieldManager& manager, int id, LogicActor& owner, AuraType aura_type, int duration,
                           IntFloat radius, Const::TeamType effectable_team_type) {
    _manager = &manager;
    _id = id;
    _field = owner.getField();
    _owner_link.setup(&owner);
    _aura_type = aura_type;
    _remain_frame = _duration = duration;
    _radius = radius;
    _effectable_team_type = effectable_team_type;
    _position = owner.getCurrentPos();
    // Subclasses find every field above set here, but CreateAuraField puts the aura on the
    // manager's list only afterwards.
    start();
}

// Looks the link up once per frame and keeps the answer, even if it is none. The steps below ask
// the link directly instead.
Ptr<LogicActor> LogicAuraField::getOwner() {
    const int frame = _field->getFrame();
    if (frame != _owner_cache_frame) {
        _owner_cache_frame = frame;
        _owner_cache = _owner_link.getActor(*_field);
    }
    return _owner_cache;
}

void LogicAuraField::doStep() {
    const Ptr<LogicActor> owner = _owner_link.getActor(*_field);
    if (!owner || (_delete_when_owner_dead && owner->isDead())) return _manager->unregister(*this);
    if (_attached_to_owner) _position = owner->getCurrentPos();
    --_remain_frame;
    const std::int64_t elapsed = std::int64_t{_duration} - _remain_frame;
    // The share of the duration that has passed, in whole-number arithmetic: after the first of 4
    // frames elapsed is 1, which gives a quarter. The 64-bit product leaves room for the precision
    // factor.
    _time_ratio = _duration == 0 ? IntFloat::zero : IntFloat::fromRaw(elapsed * IntFloat::precision / _duration);
    doStepInternal();
    // The last frame ends the aura without an effect: a duration of 3 leaves 2, 1 and 0 frames,
    // and only the first two steps reach the owner.
    if (_remain_frame <= 0) return _manager->unregister(*this);
    if (_owner_will_update)
        DoStepByOwner();
    else
        ApplyAuraEffect();
}

void LogicAuraField::ApplyAuraEffect() {
    const auto actors = ListCache<LogicActor*>::Pop();
    PickAffectableActors(*actors);
    if (actors->empty()) return;
    if (const Ptr<LogicActor> owner = _owner_link.getActor(*_field)) owner->ApplyAuraEffect(*this, *actors);
}

void LogicAuraField::DoStepByOwner() {
    if (const Ptr<LogicActor> owner = _owner_link.getActor(*_field)) owner->DoStepAuraEffect(*this);
}

void LogicAuraField::PickAffectableActors(std::vector<LogicActor*>& affectable_list) const {
    if (_effectable_team_type != both_teams) return PickAffectableActors(_effectable_team_type, affectable_list);
    for (const auto team_type : GameConst::TeamType::sides) PickAffectableActors(team_type, affectable_list);
}

void LogicAuraField::PickAffectableActors(Const::TeamType team_type, std::vector<LogicActor*>& affectable_list) const {
    for (LogicActor* actor : _field->getActorList(team_type)) {
        // A normal aura passes over returning actors; Add_Return takes them too.
        if (!actor->canPick() || (_aura_type == AuraType::Normal && actor->isReturning())) continue;
        if (actor->InCircle(_position, _radius)) affectable_list.push_back(actor);
    }
}

void LogicAuraField::hashState(StateHash& hash) const {
    hash.add(_id, _owner_link.id, _remain_frame, _position, _radius, _effectable_team_type);
}

}  // namespace tarnhold
