/*
 * Puts effects on the field and has them taken away again. Spawn() takes a copy from the pool,
 * resets its rotation and scale and calls Setup(), which places it, runs init() and books its
 * removal if the template gives a positive duration. Size and start delays are changed against
 * recorded values, so that repeated changes don't add up. Effect_Spell adds a ring that ends ahead
 * of the effect, and fits size and hit time to the spell.
 */
#include "match/visuals/effects/Effect_Single.h"

#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/SmallEffects.h"

namespace tarnhold {

Effect_PSOriginalData Effect_PSOriginalData::CreateOrignalData(const Node& root) {
    Effect_PSOriginalData data;
    for (const Ref<Particles>& particles : root.below<Particles>(Inactive::count))
        data.map_data.add(particles, GetOriginalData(*particles));
    return data;
}

Effect_PSOriginalData::OriginalData Effect_PSOriginalData::GetOriginalData(const Particles& particles) {
    return {particles.duration, particles.start_delay};
}

Ref<Effect_Single> Effect_Single::Spawn(Ref<ActorData> data, Float3 position, Ref<Node> parent, Effect_Param param) {
    const Ref<Effect_Single> effect = ActorData::InstantiateActorData<Effect_Single>(data, parent);
    if (!effect) return {};
    // its last user may have turned or stretched it
    effect->node()->setRotation(data->node()->rotation());
    effect->node()->setScale(data->node()->scale());
    // Hands over the copy's own ActorData, not the template's: links have to lead to nodes of the
    // copy.
    effect->Setup(effect->node()->get<ActorData>(), position, param);
    return effect;
}

void Effect_Single::SpawnDelayed(Ref<Component> host, Ref<ActorData> data, Delegate_EffectPosition position,
                                 Ref<Node> parent, float delay_time, Effect_Param param, Spawned callback_spawn) {
    if (!data) return;
    runAfter(host, delay_time, [=] {
        // position() is asked only now, so a moving target is met where it is after the delay.
        const Ref<Effect_Single> effect = Spawn(data, position(), parent, param);
        if (effect && callback_spawn) callback_spawn(*effect);
    });
}

void Effect_Single::SpawnDelayed(Ref<Component> host, Ref<ActorData> data, Float3 position, Ref<Node> parent,
                                 float delay_time, Effect_Param param, Spawned callback_spawn) {
    SpawnDelayed(host, data, [position] { return position; }, parent, delay_time, param, std::move(callback_spawn));
}

void Effect_Single::Setup(Ref<ActorData> actor_data, Float3 position, Effect_Param) {
    // Set before the calls below, which read it for links and parameters.
    _actor_data = actor_data;
    node()->setPosition(position);
    init();
    SetDurtionTime();
}

void Effect_Single::SetDurtionTime(float duration_time) {
    SceneObjectCache::DeleteDelayed(node(), duration_time);
}

void Effect_Single::ChangeScale(float original, float target) {
    if (!_original_scale) _original_scale = node()->scale();
    // An original of 2 and a target of 3 give 1.5 times the recorded scale; an original of 0
    // restores that scale.
    node()->setScale(*_original_scale * (original == 0 ? 1 : target / original));
}

void Effect_Single::ChangeStartDelay(int root, float original, float target) {
    const Ptr<const Effect_PSOriginalData> recorded = GetPSOriginalData(root);
    if (!recorded) return;
    for (const auto& [particles, data] : recorded->map_data) {
        // Shifts each particle system by the same amount, which keeps their spacing: with original
        // 0.5, target 0.8 and a recorded delay of 0.2, the new delay is 0.5.
        particles->start_delay = target - original + data.start_delay;
        particles->play(false);  // its activation has begun it with the old delay
    }
}

void Effect_Single::init() {
    RendererUtil::RefreshShader(node());
}

void Effect_Single::SetDurtionTime() {
    if (const float duration = _actor_data->GetParam(Const::ActorParam_DurationTime); duration > 0)
        SetDurtionTime(duration);
}

Ptr<const Effect_PSOriginalData> Effect_Single::GetPSOriginalData(int root) {
    if (const Effect_PSOriginalData* known = _original_map.find(root)) return known;
    const Ref<Node> linked = _actor_data->FindLink(root);
    // Recorded at the first request, before ChangeStartDelay() alters the delays. A missing link
    // isn't remembered, and is looked up again next time.
    return linked ? &_original_map.add(root, Effect_PSOriginalData::CreateOrignalData(*linked)) : nullptr;
}

void Effect_Spell::SetRange(float new_range) {
    ChangeScale(_actor_data->GetParam(Const::ActorParam_OriginalRange), new_range);
    fitToCells(*node());
}

void Effect_Spell::SetHitDelay(float hit_delay) {
    ChangeStartDelay(id_hit_root, _actor_data->GetParam(Const::ActorParam_OriginalHitTime), hit_delay);
}

void Effect_Spell::SetHitStopEmit(float delay) {
    runAfter(this, delay, [this] {
        if (const Ptr<const Effect_PSOriginalData> recorded = GetPSOriginalData(id_stop_root))
            for (const auto& [particles, data] : recorded->map_data) particles->stop(false);
        setShown(ring_root, false);
    });
}

void Effect_Spell::SetupDeleteDelayed(float delay_time) {
    // The ring is over at delay_time and the node goes later: with a delay_time of 2 and a
    // DeleteDelay of 1, after 2 and 3 seconds.
    endRingBefore(delay_time);
    Effect_Single::SetDurtionTime(_actor_data->GetParam(Const::ActorParam_DeleteDelay) + delay_time);
}

void Effect_Spell::DelayedEvent(float delay_time, std::function<void()> callback) {
    // A new delay replaces the one still waiting; an empty callback merely cancels.
    engine::stopAll(this);
    if (callback) runAfter(this, delay_time, std::move(callback));
}

void Effect_Spell::init() {
    if (!ring_root) ring_root = _actor_data->FindLink(id_ring_root);
    // SetHitStopEmit() may have hidden the ring in an earlier use of this copy.
    setShown(ring_root, true);
    _animator_ring = componentOf<Animator>(ring_root);
}

void Effect_Spell::SetDurtionTime() {
    const float duration = _actor_data->GetParam(Const::ActorParam_DurationTime);
    if (duration <= 0) return;
    endRingBefore(duration);
    Effect_Single::SetDurtionTime(duration);
}

void Effect_Spell::endRingBefore(float seconds) {
    if (!_animator_ring) return;
    // Begins early enough for the closing animation to finish in time: with 3 seconds and an
    // _end_anim_time of 0.5, it starts at 2.5.
    DelayedEvent(seconds - _end_anim_time, [this] {
        fire(_animator_ring, "end");
        stopParticles(node());
    });
}

}  // namespace tarnhold
