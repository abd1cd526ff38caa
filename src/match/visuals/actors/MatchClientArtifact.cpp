/*
 * Shows the work of artifacts on the units they act on, found through _field from the actors or
 * ids in the event. One kind only spawns an effect on a unit. The other keeps an aura on each
 * blessed unit in _dic_aura_effect: one event adds auras, the next lights those of the healed, the
 * last takes them away. Units are pooled, so a kept aura is used only after auraOf has confirmed
 * it.
 */
#include "match/visuals/actors/MatchClientArtifact.h"

#include <algorithm>

#include "match/actors/core/LogicActor.h"
#include "match/field/LogicField.h"
#include "match/visuals/VisualTools.h"
#include "match/visuals/effects/Effect_Single.h"
#include "match/visuals/field/MatchClientField.h"
#include "match/visuals/scene/ParticleControllers.h"

namespace tarnhold {

namespace {

// A parameter of 0 or less counts as 1, since it would make the effect vanish or turn inside out.
float effectScaleOf(const MatchClientActor& visual) {
    const float scale = visual.getActorData()->GetParam(Const::ActorParam_BuffEffectScale);
    return scale > 0 ? scale : 1;
}

void showOn(const MatchClientActor& visual, Ref<ActorData> source, Ref<Node> parent) {
    if (const Ref<Effect_Single> effect = Effect_Single::Spawn(source, flat(visual.getPosition()), parent))
        effect->ChangeScale(1, effectScaleOf(visual));
}

}  // namespace

void MatchClientArousalHero::bindLogicEvent() {
    MatchClientArtifact::bindLogicEvent();
    on(LogicEventConst::Actor::artifact_dostep_effect, &MatchClientArousalHero::dostepEffect);
}

void MatchClientArousalHero::dostepEffect(Event param) {
    if (const Ref<MatchClientActor> visual = _field->getClientActor(LogicEvent::getValue<Ptr<LogicActor>>(param)))
        showOn(*visual, linkTemplate("effect_hp_gain"), _field->effect_root);
}

// The auras hang on the nodes of other units and would stay there when this visual goes back to
// the pool, so they are given back first.
void MatchClientBlessOfForest::onFreeToCache() {
    removeAllAuraEffect();
    MatchClientArtifact::onFreeToCache();
}

void MatchClientBlessOfForest::removeAllAuraEffect() {
    for (const auto& [id, kept] : _dic_aura_effect)
        if (const Ref<ParticleColorChange> aura = auraOf(id)) SceneObjectCache::Delete(aura->node());
    // Cleared only after the loop, because auraOf reads the map.
    _dic_aura_effect.clear();
}

void MatchClientBlessOfForest::bindLogicEvent() {
    MatchClientArtifact::bindLogicEvent();
    on(LogicEventConst::Actor::artifact_spawn_effect, &MatchClientBlessOfForest::spawnAuraEffect);
    on(LogicEventConst::Actor::artifact_dostep_effect, &MatchClientBlessOfForest::dostepEffect);
    on(LogicEventConst::Actor::artifact_despawn_effect, &MatchClientBlessOfForest::despawnAuraEffect);
}

void MatchClientBlessOfForest::spawnAuraEffect(Event param) {
    const auto source = _actor_data->FindLinkFromSceneObject<ParticleColorChange>("effect_aura");
    for (LogicActor* const actor : LogicEvent::getValue<std::vector<LogicActor*>>(param)) {
        const Ref<MatchClientActor> visual = _field->getClientActor(actor);
        if (!visual) return;
        // A unit whose aura is still good keeps it; a stale entry under the same id is replaced.
        if (source && !auraOf(actor->getID())) {
            const auto aura = SceneObjectCache::Make(source, visual->node(), Const::CacheType_Normal, nullptr, false);
            aura->node()->setPosition({});
            aura->node()->setScale(uniformScale(effectScaleOf(*visual)));
            _dic_aura_effect.set(actor->getID(), aura);
        }
        showOn(*visual, linkTemplate("effect_start"), _field->actor_root);
    }
}

void MatchClientBlessOfForest::dostepEffect(Event param) {
    const auto& healed = LogicEvent::getValue<std::vector<int>>(param);
    if (healed.empty()) return;
    for (const auto& [id, kept] : _dic_aura_effect) {
        const Ref<ParticleColorChange> aura = auraOf(id);
        if (!aura) continue;
        // With auras on 3 and 7 and only 7 healed, 7 gets the effect and is lit, while 3 is
        // switched to unlit.
        const bool lit = std::ranges::count(healed, id) > 0;
        // auraOf has just found a bearer above this node, so it can be dereferenced.
        if (lit) showOn(*aura->node()->above<MatchClientActor>(), linkTemplate("effect_bless"), _field->actor_root);
        aura->Show_N_Change(lit);
    }
}

void MatchClientBlessOfForest::despawnAuraEffect(Event param) {
    for (const int id : LogicEvent::getValue<std::vector<int>>(param)) {
        if (const Ref<ParticleColorChange> aura = auraOf(id)) SceneObjectCache::Delete(aura->node());
        // The entry goes even if the aura is no longer ours, or it would be left for a later unit
        // with this id.
        _dic_aura_effect.remove(id);
    }
}

// Returns none when its unit has gone, which gave it back.
Ref<ParticleColorChange> MatchClientBlessOfForest::auraOf(int id) const {
    const Ref<ParticleColorChange> aura = _dic_aura_effect.get(id);
    // The node tells who bears the aura now. If it was stored under 5 but hangs below a unit with
    // id 9, or below none, it has been reused and does not count.
    const Ref<MatchClientActor> bearer = aura ? aura->node()->above<MatchClientActor>() : nullptr;
    const Ptr<LogicActor> actor = bearer ? bearer->getLogicActor() : nullptr;
    return actor && actor->getID() == id ? aura : nullptr;
}

}  // namespace tarnhold
