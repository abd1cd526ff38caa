#pragma once

#include <functional>

#include "core/constants/Const.h"
#include "core/constants/GameConst.h"
#include "core/math/FloatVector.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Particles.h"
#include "engine/loop/Clocks.h"
#include "engine/loop/DelayedCalls.h"
#include "engine/picture/Material.h"
#include "engine/picture/PresentationHandles.h"
#include "engine/picture/Renderers.h"
#include "engine/scene/SceneObjectCache.h"
#include "engine/scene/SceneUtility.h"
#include "match/visuals/data/ActorData.h"

namespace tarnhold {

// What nearly every visual does to the parts of its template. All parts are optional, so none is no error here.

template <class T>
Ref<T> componentOf(const Ref<Node>& node) {
    return node ? node->template get<T>() : nullptr;
}
template <class T>
Ref<T> firstBelow(const Ref<Node>& node) {
    const auto all = node ? node->template below<T>(Inactive::count) : std::vector<Ref<T>>();
    return all.empty() ? Ref<T>() : all.front();
}

constexpr Float3 flat(Float2 point) {
    return {point.x, point.y, 0};
}
constexpr Float2 inPlane(Float3 point) {
    return {point.x, point.y};
}
constexpr Float3 uniformScale(float scale) {
    return {scale, scale, scale};
}
inline float frameSeconds() {
    return static_cast<float>(engine::delta());
}

float degreesOf(Float2 direction);
// For parts that are drawn pointing down.
void turnTowards(Ref<Node> node, Float2 direction);

// Ranges count cells, and are drawn for cells 28 wide: on a wide map this narrows a node that was just scaled to one.
void fitToCells(Node& range);

// Also when the trigger still waits.
void retrigger(Ref<Animator> animator, ActorData::Id trigger);
void setFloat(Ref<Animator> animator, ActorData::Id parameter, float value);
// Those that live still finish.
void stopParticles(Ref<Node> root);
void showAndPlay(Ref<Particles> particles);
// "+3", and nothing for nothing.
void showGain(Ref<Text> text, int amount);

// In game time. Nothing happens when the host is hidden, now or meanwhile.
void runAfter(Ref<Component> host, float seconds, std::function<void()> action);

template <class Change>
void changeBlock(Renderer& renderer, Change&& change) {
    engine::MaterialValues& block = *Const::mblock_cache;
    block = renderer.block();
    change(block);
    renderer.setBlock(block);
}
void setTeamHue(engine::MaterialValues& block, const ActorData& data, float hue);
// Without a fog nothing is hidden. With fog_state 0 the mask is ignored.
void setFog(engine::MaterialValues& block, Ref<MatchClientFog> fog, int fog_state);
void setKeyword(Renderer& renderer, const std::string& keyword, bool on);
void moveToActorLayer(Renderer& renderer);

inline const std::string keyword_petrification = "BOOLEAN_PETRIFICATION_ON", keyword_rim_light = "BOOLEAN_RIMLIGHT_ON";

}  // namespace tarnhold
