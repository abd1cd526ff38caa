/*
 * Makes pooled skin models, and controls their placement, draw order and fading. getSkin loads a
 * source by name and has the cache make a copy below the parent. Because copies are reused,
 * onCreated undoes what an earlier use may have left. The sum of order changes is kept for that,
 * and must match what was added to the renderers.
 */
#include "ui/framework/views/Item_Skin.h"

#include "assets/bundles/AssetBundleManager.h"
#include "engine/animation/Tween.h"
#include "engine/picture/Canvas.h"
#include "engine/picture/Drawable.h"
#include "engine/scene/SceneObjectCache.h"

namespace tarnhold {
namespace {
constexpr double fade_out_seconds = 0.4;
}

void UIHero_Skin_Item::place(int context) {
    // A context without a preset puts the model at the origin in full size instead of leaving it
    // where it was.
    GetUITransform(context).value_or(RenderTransform()).applyTo(*node());
}

// Also for one that comes from the pool.
void Item_Skin::onCreated() {
    fadeout_callback = nullptr;
    RenderTransform().applyTo(*node());
    node()->getOrAdd<CanvasGroup>()->alpha = 1;
    // An offset of 30 left by the last use is taken off again, which brings the renderers back to
    // their file's orders.
    addSortingLayer(-_order_offset);
}

void Item_Skin::refreshMaskState(bool on, engine::Layer layer, int order_offset) {
    for (const auto& renderer : node()->below<engine::Renderer>(Inactive::count)) {
        renderer->masked = on;
        renderer->layer = layer;
    }
    // Adds just the difference: with 10 applied and 25 asked for, 15 is added, so repeating a call
    // changes nothing.
    addSortingLayer(order_offset - _order_offset);
}

void Item_Skin::refreshMaskState(bool on) {
    refreshMaskState(on, on ? engine::Layer::Puppet : engine::Layer::Default, 0);
}

void Item_Skin::addSortingLayer(int orders) {
    _order_offset += orders;
    for (const auto& renderer : node()->below<engine::Renderer>(Inactive::count)) renderer->order += orders;
}

void Item_Skin::setAniStateFadeOut(float speed) {
    const Ref<CanvasGroup> group = node()->getOrAdd<CanvasGroup>();
    engine::cancelTweens(node());
    // The floor of 0.1 prevents a division by zero and limits the fade to 4 seconds; speed 2 takes
    // 0.2.
    tween(
        node(), group->alpha, 0, fade_out_seconds / std::max(speed, 0.1f), engine::Ease::linear,
        [group](float alpha) { group->alpha = alpha; },
        [self = Ref(this)] {
            // Calls a copy, so the callback may replace or clear the field while it runs.
            if (const auto callback = self->fadeout_callback) callback(self);
        });
}

void ItemSkinManager::getSkin(const std::string& name, Ref<Node> parent, std::function<void(Ref<Item_Skin>)> callback) {
    if (name.empty()) return callback(nullptr);
    AssetBundleManager::instance()->LoadActorSkin<Item_Skin>(name, [parent, callback](Ref<Item_Skin> source) {
        // The parent is tested when the load ends, as it may have gone meanwhile.
        callback(source && parent ? SceneObjectCache::Make(source, parent) : nullptr);
    });
}

void ItemTransformInfo::refreshTarget(int actor_id, int default_id) {
    // The actor's own preset comes before the default one; with neither, the node keeps its place.
    for (const int id : {actor_id, default_id})
        if (const auto preset = std::ranges::find(presets, id, &Preset::actor_id); preset != presets.end())
            return preset->transform.applyTo(target ? *target : *node());
}

}  // namespace tarnhold
