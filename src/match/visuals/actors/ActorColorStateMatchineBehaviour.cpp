/*
 * Switches the dissolving look of an actor's renderers as its animator enters certain colour
 * states. The renderers are searched once per animator and kept in a cache that these components
 * share, so renderers added later aren't seen.
 */
#include "match/visuals/actors/ActorColorStateMatchineBehaviour.h"

#include "match/visuals/VisualTools.h"

namespace tarnhold {

const std::vector<Ref<Renderer>>& ActorRendererCache::getRenderers(Ref<Animator> animator) {
    if (const auto known = _cache_map.find(animator); known != _cache_map.end()) return known->second;
    // A miss is the moment to drop the entries of animators that are gone, so they don't pile up
    // in the map.
    std::erase_if(_cache_map, [](const auto& entry) { return !entry.first; });
    return _cache_map[animator] = searchRenderers(*animator);
}

std::vector<Ref<Renderer>> ActorRendererCache::searchRenderers(const Animator& animator) {
    std::vector<Ref<Renderer>> renderers = animator.node()->below<Renderer>(Inactive::count);
    std::erase_if(renderers, [](const Ref<Renderer>& each) { return each->node()->layer != actor_scene_layer; });
    return renderers;
}

void ActorColorStateMatchineBehaviour::onCreated() {
    node()->get<Animator>()->entered.add(Ref(this), 0, [this](int state, int) { onStateEnter(state); });
}

void ActorColorStateMatchineBehaviour::onStateEnter(int state) {
    const bool dissolves = state == nameHash("Color_DissolveOut");
    // Other states leave the keyword as it is.
    if (!dissolves && state != nameHash("Color_Normal") && state != nameHash("Color_Hit")) return;
    // A cached renderer may be gone by now, so each is checked before use.
    for (const Ref<Renderer>& renderer : _cache.getRenderers(node()->get<Animator>()))
        if (renderer) setKeyword(*renderer, "BOOLEAN_DISSOLVE_EFFECT_ON", dissolves);
}

}  // namespace tarnhold
