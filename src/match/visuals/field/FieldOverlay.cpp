/*
 * Makes the overlay of a field through one replaceable maker, and finds the default deploy effects
 * by their template names.
 */
#include "match/visuals/field/FieldOverlay.h"

#include "engine/scene/SceneLoader.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

namespace {

FieldOverlay::Maker overlay_maker;

}  // namespace

void FieldOverlay::setMaker(Maker maker) {
    overlay_maker = std::move(maker);
}

Ref<FieldOverlay> FieldOverlay::make(MatchClientField& field) {
    // Without a maker, or when it returns none, the field gets the base class, whose methods
    // mostly do nothing.
    const Ref<FieldOverlay> made = overlay_maker ? overlay_maker(field) : nullptr;
    return made ? made : field.node()->add<FieldOverlay>();
}

Ref<ActorData> FieldOverlay::effect_deploy() const {
    return componentOf<ActorData>(engine::findTemplate("effect_deploy"));
}

Ref<ActorData> FieldOverlay::effect_deploy_hero() const {
    return componentOf<ActorData>(engine::findTemplate("effect_deploy_hero"));
}

}  // namespace tarnhold
