/*
 * Puts the effect of a buff on the actor that carries it, and ends it again. create makes the
 * object and init at once fills it, so the other methods can count on an effect until
 * deleteEffect. The manager keeps one such object for each buff key and ends the effect before it
 * lets go of an entry.
 */
#include "match/visuals/actors/MatchClientBuffEffect.h"

#include "match/actors/core/LogicBuffEffect.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/actors/MatchClientActor.h"
#include "match/visuals/effects/SmallEffects.h"

namespace tarnhold {

Shared<MatchClientBuffEffect> MatchClientBuffEffect::create(Ref<MatchClientActor> owner, Ref<ActorData> effect_source,
                                                            Shared<LogicBuffEffect> logic_buff_effect) {
    auto effect = makeShared<MatchClientBuffEffect>();
    effect->init(owner, effect_source, std::move(logic_buff_effect));
    return effect;
}

void MatchClientBuffEffect::init(Ref<MatchClientActor> owner, Ref<ActorData> effect_source,
                                 Shared<LogicBuffEffect> logic_buff_effect) {
    _owner = owner;
    _logic_buff_effect = std::move(logic_buff_effect);
    _effect = ActorData::InstantiateActorData<Effect_Buff>(effect_source, owner->node());
    _effect->node()->setPosition({});
    _effect->Setup();
    const float scale = owner->getActorData()->GetParam(Const::ActorParam_BuffEffectScale);
    // An owner's scale of 1.5 enlarges the effect by half, unless the source opts out; 0 or less
    // means 1.
    changeScale(scale > 0 && !effect_source->unaffected_scale ? scale : 1);
    // The particles get at least a second to fade when the parameter is not negative: 2 gives 3.
    _delete_delay = 1 + effect_source->GetParam(Const::ActorParam_DeleteDelay);
}

std::int64_t MatchClientBuffEffect::getKey() const {
    return _logic_buff_effect->getKey();
}

void MatchClientBuffEffect::setDir(Float2 look_pos) {
    _effect->node()->setRotation(Quaternion::look(flat(normalized(look_pos - _owner->getPosition()))));
}

void MatchClientBuffEffect::spawnStartEffect(Ref<ActorData> effect_source, Ref<Node> parent) {
    Effect_Single::Spawn(effect_source, {}, parent);
}

// Starts from the original scale, so calls do not add up: 2 and then 1.5 leaves 1.5 times the
// original.
void MatchClientBuffEffect::changeScale(float effect_scale) {
    _effect->node()->setScale(_effect->getActorData()->getOriginalScale() * effect_scale);
}

void MatchClientBuffEffect::deleteEffect() {
    // Emptying the member first makes a second call do nothing. After this, setDir and changeScale
    // must not be called, as they use _effect untested.
    const Ref<Effect_Buff> effect = std::exchange(_effect, nullptr);
    if (!effect) return;
    effect->StopParticle();
    SceneObjectCache::DeleteDelayed(effect->node(), _delete_delay);
}

void MatchClientBuffEffectManager::register_(Shared<MatchClientBuffEffect> effect) {
    const std::int64_t key = effect->getKey();
    // A buff that comes again under its key ends the old effect first; overwriting the entry alone
    // would leave it playing.
    unregister(key);
    _effect_map.add(key, std::move(effect));
}

void MatchClientBuffEffectManager::unregister(std::int64_t key) {
    if (const Shared<MatchClientBuffEffect> effect = _effect_map.get(key)) effect->deleteEffect();
    _effect_map.remove(key);
}

void MatchClientBuffEffectManager::clear() {
    // Dropping the entries does not stop the particles, so each effect is ended first.
    for (const auto& [key, effect] : _effect_map) effect->deleteEffect();
    _effect_map.clear();
}

}  // namespace tarnhold
