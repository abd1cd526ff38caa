/*
 * Shows the bushes of the field, one visual for each entry of the simulation's bush map, and
 * blends a bush while the player's team has a unit in it. The manager makes the visuals once the
 * map has brought their template. After that the fixed step only reads the simulation and sets the
 * damper's target, and the frame moves the damper and redraws. Look, size and place are worked out
 * from the cell, so no random state is kept.
 */
#include "match/visuals/field/MatchClientBush.h"

#include "match/client/MatchClient.h"
#include "match/field/LogicField.h"
#include "match/field/LogicFieldBushManager.h"
#include "match/field/domination/LogicDominationData.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/field/MatchClientActorFactory.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefMatchMap.h"

namespace tarnhold {

void MatchClientBush::create(Ref<ActorData> actor_data) {
    _animator = actor_data->animator;
    _blend_damper.init(0, 0.1f, 0.001f);
}

void MatchClientBush::init(Ref<MatchClientFieldBushManager> owner, const LogicBush& logic_bush) {
    _owner = owner;
    _logic_bush = &logic_bush;
    const Float2 place = owner->getField()->toVisualPosition(logic_bush.getCell().field_pos);
    // growWild reads _owner and _logic_bush, so both are set before this.
    node()->setPosition(MatchClientField::toSlopePosition(place + growWild()));
    _blend_damper.reset(getBlendValue());
    showBlend();
}

// Each cell has its own look, the same in every match, and the corners of a thicket are low and drawn in. Answers how far
// from its middle it grows.
Float2 MatchClientBush::growWild() {
    const IntVector2 cell = _logic_bush->getCell().pos;
    const RefMatchBush& thicket = *_logic_bush->getRefBush();
    // Points into the thicket from an edge: with begin 3 and end 6, cell 3 gives 1, cell 6 gives
    // -1, cells 4 and 5 give 0.
    const auto inwards = [](int at, int begin, int end) { return at == begin ? 1.0f : at == end ? -1.0f : 0.0f; };
    const Float2 way{inwards(cell.x, thicket.begin_x, thicket.end_x), inwards(cell.y, thicket.begin_y, thicket.end_y)};
    const bool is_corner = way.x != 0 && way.y != 0;

    unsigned luck = static_cast<unsigned>(cell.x * 92821 + cell.y * 68917) * 2654435761u;
    // Yields 0 up to but not including 1. The draws are taken in a fixed order, so one more or one
    // fewer shifts what the later draws yield.
    const auto next = [&] { return static_cast<float>((luck = luck * 1664525u + 1013904223u) >> 16) / 65536; };
    const int looks = node()->childCount();
    const int shown = is_corner ? looks - 1 : static_cast<int>(next() * static_cast<float>(looks));
    for (int look = 0; look < looks; ++look) node()->child(look)->setActive(look == shown);
    const float size = 0.85f + next() * 0.3f;
    node()->setScale({next() < 0.5f ? -size : size, size, 1});
    // A mirrored place has already been turned, so the way inwards turns too: (1, 1) becomes (-9,
    // -9).
    const Float2 drawn_in = is_corner ? way * (_owner->getField()->isMirror() ? -9.0f : 9.0f) : Float2();
    return drawn_in + Float2{next() * 16 - 8 + (cell.y % 2 == 0 ? 7.0f : -7.0f), next() * 12 - 6};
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
    // Without a template the list stays empty and both updates have nothing to do.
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
