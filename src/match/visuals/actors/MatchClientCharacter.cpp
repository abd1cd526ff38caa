/*
 * Adds to the actor's visual the facing, the team marker and the way a unit is deployed.
 * resetTransformers picks between a deploy animation and a fall from above; for the fall,
 * updateTransform lowers _height_modifier frame by frame and placeAtHeight applies it to the node.
 * The deploy effect is spawned after a delay and finished in a callback. Overrides call the base
 * first, since they build on what it has set.
 */
#include "match/visuals/actors/MatchClientCharacter.h"

#include <algorithm>

#include "match/actors/core/LogicActor.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/effects/Gauges.h"
#include "match/visuals/field/FieldOverlay.h"
#include "match/visuals/field/MatchClientField.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

void MatchClientActorHeightModifier::set(float current, float target, float speed) {
    _current = current;
    _target = target;
    _speed = speed;
}

bool MatchClientActorHeightModifier::update(float seconds) {
    if (_current == _target) return false;
    // Moves by at most one step and never past the target: from 3 to 0 at speed 20, 0.1 seconds
    // give 1, and the next update ends on exactly 0. The speed must not be negative, as clamp
    // needs its lower bound first.
    _current = std::clamp(_target, _current - _speed * seconds, _current + _speed * seconds);
    return true;
}

void MatchClientCharacter::init(Ref<MatchClientField> field, Ptr<LogicActor> logic_actor) {
    MatchClientActor::init(field, std::move(logic_actor));
    // logic_actor was moved into the base call, so only the member may be read here.
    if (_logic_actor->isDeploying()) spawnDelayEffect();
    setupTeamMarker();
}

void MatchClientCharacter::initWaitSpawn(Float3 position) {
    MatchClientActor::initWaitSpawn(position);
    setupTeamMarker();
}

void MatchClientCharacter::linkEffects() {
    MatchClientActor::linkEffects();
    _effect_deploy_gauge = _actor_data->FindLinkFromSceneObject<Effect_DeployDelay>("deploy_gauge");
}

void MatchClientCharacter::resetTransformers() {
    MatchClientActor::resetTransformers();
    faceAtOnce(toVisualPosition(_logic_actor->getLookDir()));
    // Clears a height left from an earlier use; with current equal to target, update does nothing.
    _height_modifier.set(0, 0, 0);
    if (!_logic_actor->isDeploying()) return;

    if (_actor_data->have_deploy_anim) {
        trigger(Const::Trigger_Deploy);
        spawnDeployEffect();
    } else {
        const float cell = _logic_actor->getMeasurement().grid_size.y.toFloat();
        // Starts higher the more of the deploy time is left: with a cell of 1 and half the time to
        // go, the unit starts at 1 and lands after 0.05 seconds.
        _height_modifier.set(getRemainDeployingRatio() * 2 * cell, 0, 20 * cell);
    }
}

void MatchClientCharacter::initTransform() {
    MatchClientActor::initTransform();
    placeAtHeight();
}

void MatchClientCharacter::initTransformDragDeploy() {
    MatchClientActor::initTransformDragDeploy();
    faceAtOnce({0, 1});
}

void MatchClientCharacter::initTransformWaitSpawn(Float3 position) {
    MatchClientActor::initTransformWaitSpawn(position);
    faceAtOnce({0, 1});
}

void MatchClientCharacter::updateTransform() {
    MatchClientActor::updateTransform();
    // The step that reaches the ground still returns true, so the node is placed once at its final
    // height.
    if (_height_modifier.update(frameSeconds())) placeAtHeight();
}

void MatchClientCharacter::placeAtHeight() {
    node()->setPosition(toSlopePosition(getPosition() + Float2{0, _height_modifier.getCurrent()}));
}

void MatchClientCharacter::onStartDisappear(Event param) {
    MatchClientActor::onStartDisappear(param);
    trigger(Const::Trigger_DissolveOut);
}

// An end frame of 130 at frame 115, with 30 frames in all, gives 0.5. A deploy time of 0 counts as
// 0.2 seconds, so as not to divide by nothing.
float MatchClientCharacter::getRemainDeployingRatio() const {
    const int frames = toFrames(refData().deploy_time == 0 ? 0.2f : refData().deploy_time);
    return static_cast<float>(_logic_actor->getDeployEndFrame() - _logic_actor->getFrame()) /
           static_cast<float>(frames);
}

void MatchClientCharacter::spawnDelayEffect() {
    Effect_DeployDelay::Spawn(_effect_deploy_gauge, this, _logic_actor->getDeployEndFrame() - _logic_actor->getFrame());
}

Ref<ActorData> MatchClientCharacter::ownSpawnEffect(int team_type) const {
    return linkTemplate(team_type == 0 ? "effect_deploy" : "effect_deploy_red");
}

// A unit without a deploy effect of its own uses the common one of the overlay.
Ref<ActorData> MatchClientCharacter::getSpawnEffect(int team_type) const {
    const Ref<ActorData> own = ownSpawnEffect(team_type);
    return own ? own : _field->getOverlay()->effect_deploy();
}

void MatchClientCharacter::spawnDeployEffect() {
    if (!isSeenByPlayer()) return;
    const float delay = _actor_data->GetParam(Const::ActorParam_Effect_DeployDelay_Time, 0.5f);
    Effect_Single::SpawnDelayed(this, getSpawnEffect(getTeamType()), toSlopePosition(getPosition()), _field->actor_root,
                                delay, {}, [this](Effect_Single& effect) { onDeployEffectSpawned(effect); });
}

// The effect is shown for any unit in sight, but the deploy sound is played for the player's team
// only.
void MatchClientCharacter::onDeployEffectSpawned(Effect_Single& effect) {
    if (!effect.getActorData()->unaffected_scale)
        effect.ChangeScale(1, _actor_data->GetParam(Const::ActorParam_BuffEffectScale, 1));
    if (isPlayerTeam()) playKind(GameConst::SoundSetType::Deploy, "deploy");
}

}  // namespace tarnhold
