/*
 * Draws a beam from an attacker to its target and keeps effects and sound in step with its
 * strength. The nodes are looked up once for both sides in link, and bind then picks the side and
 * clears the state for each use. On update the target link is resolved to a visual, draw stretches
 * the beam towards it and answers a state, and changeState swaps the effects when that state
 * differs from the stored one. That stored state also names the sound that updateSound restarts
 * and fadeSound stops.
 */
#include "match/visuals/actors/BurnLine.h"

#include "match/actors/core/LogicActor.h"
#include "match/sim/LogicMatchConst.h"
#include "match/sim/LogicMatchRoom.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/field/MatchClientField.h"

namespace tarnhold {

namespace {

constexpr float authored_beam_length = 4.8f;

std::string beamSoundOf(std::size_t state) {
    return "attack_0" + std::to_string(state);
}

}  // namespace

void BurnLine::link(Ref<MatchClientActor> owner, const char* start_link) {
    _owner = owner;
    ActorData& data = *owner->getActorData();
    _burn_line = data.FindLink("burn_line");
    _burn_line_start = data.FindLink(start_link);
    for (std::size_t side = 0; side < 2; ++side) {
        const std::string color = side == 0 ? "_blue" : "_red";
        _state_effects[side][0] = data.FindLink("state_normal" + color);
        // The loop starts at 1, so the target effect of state 0 stays null. changeState relies on
        // this to start no sound at rest.
        for (std::size_t state = 1; state < 4; ++state) {
            _state_effects[side][state] = data.FindLink("state_attack_" + std::to_string(state) + color);
            _target_effects[side][state] = data.FindLink("burn_target_" + std::to_string(state) + color);
        }
    }
    hideEffects();
}

void BurnLine::hideEffects() {
    setShown(_burn_line, false);
    for (const auto& side : _state_effects) showAll(side, false);
    for (const auto& side : _target_effects) showAll(side, false);
}

void BurnLine::bind() {
    _side = _owner->isPlayerTeam() ? 0 : 1;
    _cur_state_effect = 0;
    _target.reset();
    if (_side == 0) showRestEffect();
}

bool BurnLine::update(int amplified_level) {
    if (!_burn_line) return false;
    // An empty link and a target without a visual both lead to state 0 and a hidden beam.
    const Ref<MatchClientActor> target = _target ? _owner->getField()->getClientActor(_target) : nullptr;
    _burn_line->setActive(target != nullptr);
    const int state = target ? draw(target->getPosition() + target->getHitOffset(), amplified_level) : 0;
    if (std::cmp_equal(state, _cur_state_effect)) return false;
    changeState(state);
    return true;
}

void BurnLine::showRestEffect() {
    setShown(_state_effects[_side][0], true);
}

void BurnLine::updateSound() {
    if (_owner->getLogicActor()->getMatchRoom().getMatchStatus() == LogicMatchConst::RoomStatus::end)
        fadeSound(1);
    else if (_cur_state_effect > 0 && !_owner->IsPlayingGroupSound(beamSoundOf(_cur_state_effect)))
        _owner->playGroupSound(beamSoundOf(_cur_state_effect));
}

void BurnLine::fadeSound(float fade_time) {
    if (_cur_state_effect > 0 && _owner->IsPlayingGroupSound(beamSoundOf(_cur_state_effect)))
        _owner->stopGroupSound(beamSoundOf(_cur_state_effect), fade_time);
}

// Answers the state that this strength asks for.
int BurnLine::draw(Float2 aim, int amplified_level) {
    const MatchClientField& field = *_owner->getField();
    const auto place = [&](Ref<Node> node, Float2 point) {
        // The point is converted through the actor root, but the depth is that of the effect root.
        const Float3 world = field.actor_root->toWorld(flat(point));
        if (node) node->setWorldPosition({world.x, world.y, field.effect_root->worldPosition().z});
    };
    const Ref<Node> from = _burn_line_start ? _burn_line_start : _owner->node();
    const Float2 start = inPlane(field.actor_root->toLocal(from->worldPosition()));
    turnTowards(_burn_line, aim - start);
    // Only y is stretched: a distance of 2.4 gives 2.4 / 4.8 = 0.5. The beam then sits midway
    // between both ends.
    _burn_line->setScale({_burn_line->scale().x, length(aim - start) / authored_beam_length, _burn_line->scale().z});
    place(_burn_line, (aim + start) * 0.5f);

    const float beam_ratio = static_cast<float>(amplified_level) * 0.2f;
    // One parameter serves both sides in separate ranges: level 2 gives 0.4 for side 0 and 0.901
    // for side 1.
    setFloat(_burn_line->get<Animator>(), "beam_ratio", _side == 0 ? beam_ratio : beam_ratio + 0.501f);
    // Levels 0, 1 and 2 give states 1, 2 and 3, and higher levels stay at 3. The result is never
    // 0, which is kept for having no target.
    const int state = std::clamp(amplified_level + 1, 1, 3);
    place(_target_effects[_side][static_cast<std::size_t>(state)], aim);
    return state;
}

void BurnLine::changeState(int state) {
    setShown(_state_effects[_side][_cur_state_effect], false);
    setShown(_target_effects[_side][_cur_state_effect], false);
    // This has to come before the assignment below, because the sound to fade is named by the old
    // state.
    fadeSound(1);
    _cur_state_effect = static_cast<std::size_t>(state);
    setShown(_state_effects[_side][_cur_state_effect], true);
    if (const Ref<Node> on_target = _target_effects[_side][_cur_state_effect]) {
        on_target->setActive(true);
        _owner->playGroupSound(beamSoundOf(_cur_state_effect));
    }
}

}  // namespace tarnhold
