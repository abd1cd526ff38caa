/*
 * Holds the bounds of what lifts the fog and picks one by the type a layer asks for. Units and
 * buildings pass update() on to their owner before a layer reads a bound, while timed reveals keep
 * what their creator set.
 */
#include "match/field/fog/LogicMatchFog_Reveal.h"

#include "match/actors/core/LogicActor.h"

namespace tarnhold {

using namespace LogicMatchConst;

std::unique_ptr<LogicMatchFog_Reveal_Character> LogicMatchFog_Reveal_Character::create(LogicActor& owner) {
    return std::make_unique<LogicMatchFog_Reveal_Character>(owner);
}

// The owner's visibility flag is read once, here; a later change needs setCheckVisible.
LogicMatchFog_Reveal_Character::LogicMatchFog_Reveal_Character(LogicActor& owner)
    : LogicMatchFog_Reveal(FogLayer::mask_ground_air, owner.isCheckVisible()), _owner(owner) {}

Ptr<LogicActor> LogicMatchFog_Reveal_Character::getOwnerActor() const {
    return &_owner;
}

IntVector4 LogicMatchFog_Reveal_Character::getBound(int type) const {
    return type == FogBoundType::bush ? _bush_bound : _bound;
}

void LogicMatchFog_Reveal_Character::setBound(int type, IntVector4 bound) {
    (type == FogBoundType::bush ? _bush_bound : _bound) = bound;
}

void LogicMatchFog_Reveal_Character::update() {
    _owner.updateFogRevealData();
}

std::unique_ptr<LogicMatchFog_Reveal_Building> LogicMatchFog_Reveal_Building::create(LogicActor& owner,
                                                                                     int layer_mask) {
    return std::make_unique<LogicMatchFog_Reveal_Building>(owner, layer_mask);
}

LogicMatchFog_Reveal_Building::LogicMatchFog_Reveal_Building(LogicActor& owner, int layer_mask)
    : LogicMatchFog_Reveal(layer_mask, owner.isCheckVisible()), _owner(owner) {}

Ptr<LogicActor> LogicMatchFog_Reveal_Building::getOwnerActor() const {
    return &_owner;
}

IntVector4 LogicMatchFog_Reveal_Building::getBound(int type) const {
    switch (type) {
        case FogBoundType::deploy_character:
            return _bound_for_unit;
        case FogBoundType::construct_building:
            return _bound_for_building;
        // Bush bounds land here too, so for a building the bush bound equals its whole sight and
        // bushes inside don't hide cells from it.
        default:
            return _bound;
    }
}

void LogicMatchFog_Reveal_Building::setBound(int type, IntVector4 bound) {
    switch (type) {
        case FogBoundType::deploy_character:
            _bound_for_unit = bound;
            break;
        case FogBoundType::construct_building:
            _bound_for_building = bound;
            break;
        // For the same reason, setting a bush bound replaces the normal one.
        default:
            _bound = bound;
            break;
    }
}

void LogicMatchFog_Reveal_Building::update() {
    _owner.updateFogRevealData();
}

// Pooled reveals are reused, so the assignment first replaces the bounds, end frame and visibility
// flag of the previous use.
void LogicMatchFog_InstanceReveal::init(int id, Const::TeamType team_type_filter) {
    *this = {};
    _id = id;
    _team_type_filter = team_type_filter;
}

IntVector4 LogicMatchFog_InstanceReveal::getBound(int type) const {
    // The types for building and deploying would get the bush bound, but the layer mask keeps
    // these reveals out of the layers that ask for them.
    return type == FogBoundType::normal ? _bound : _bush_bound;
}

void LogicMatchFog_InstanceReveal::setBound(int type, IntVector4 bound) {
    (type == FogBoundType::normal ? _bound : _bush_bound) = bound;
}

}  // namespace tarnhold
