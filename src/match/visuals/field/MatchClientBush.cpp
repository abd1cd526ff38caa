#include "match/visuals/field/MatchClientBush.h"

#include "match/client/MatchClient.h"
#include "match/field/LogicField.h"
#include "match/field/LogicFieldBushManager.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

void MatchClientBush::create(Ref<ActorData> actor_data) {
    _animator = actor_data->animator;
    _blend_damper.init(0, 0.1f, 0.001f);
}

void MatchClientBush::init(Ref<MatchClientFieldBushManager> owner, const LogicBush& logic_bush) {
    _owner = owner;
    _logic_bush = &logic_bush;
    const Float2 place = owner->getField()->toVisualPosition(logic_bush.getCell().field_pos);
    const float stagger = logic_bush.getCell().pos.y % 2 == 0 ? 5.0f : -5.0f;  // so that they don't stand in columns
    node()->setPosition(MatchClientField::toSlopePosition(place + Float2{stagger, 0}));
    _blend_damper.reset(getBlendValue());
    showBlend();
}

void MatchClientBush::update() {
    if (_blend_damper.update(frameSeconds())) showBlend();
}

float MatchClientBush::getBlendValue() const {
    return _logic_bush->hasOccupier(_owner->getField()->getPlayerTeamType()) ? 1 : 0;
}

// The clip "Blend" is never played, only shown at this share.
void MatchClientBush::showBlend() {
    if (!_animator) return;
    _animator->setFloat("Blend", _blend_damper.getCurrent());
    _animator->speed = 0;
    _animator->play("Blend", 0, _blend_damper.getCurrent());
}

void MatchClientFieldBushManager::init(Ref<MatchClientField> owner) {
    _owner = owner;
    if (!owner->getBushSource()) return;
    for (const auto& [cell, bush] : owner->getLogicField().getBushManager().getBushMap())
        _bush_list.push_back(createBush(*bush));
}

void MatchClientFieldBushManager::updateFixed() {
    for (const Ref<MatchClientBush>& bush : _bush_list) bush->updateFixed();
}

void MatchClientFieldBushManager::update() {
    for (const Ref<MatchClientBush>& bush : _bush_list) bush->update();
}

Ref<MatchClientBush> MatchClientFieldBushManager::createBush(const LogicBush& logic_bush) {
    MatchClientActorFactory& factory = *_owner->getMatchClient()->getActorFactory();
    const auto bush = factory.createActor<MatchClientBush>(_owner->getBushSource(), _owner->bush_root);
    bush->init(this, logic_bush);
    return bush;
}

}  // namespace tarnhold
