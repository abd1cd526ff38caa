#pragma once

#include <unordered_map>

#include "match/visuals/Forward.h"

namespace tarnhold {

// The renderers of each animator that take its colours.
class ActorRendererCache {
public:
    static constexpr int actor_scene_layer = 8;

    const std::vector<Ref<Renderer>>& getRenderers(Ref<Animator> animator);
    static std::vector<Ref<Renderer>> searchRenderers(const Animator& animator);

private:
    std::unordered_map<Ref<Animator>, std::vector<Ref<Renderer>>> _cache_map;
};

// Beside an animator: its state "Color_DissolveOut" turns the dissolving look on, the other colour states turn it off.
class ActorColorStateMatchineBehaviour : public Component {
public:
    void onCreated() override;

private:
    void onStateEnter(int state);

    static inline ActorRendererCache _cache;
};

}  // namespace tarnhold
