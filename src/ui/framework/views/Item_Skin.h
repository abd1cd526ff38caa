#pragma once

#include <functional>
#include <string>

#include "engine/picture/Layer.h"
#include "ui/framework/views/RenderTransform.h"

namespace tarnhold {

// Stands for the wobbling of a model's loose parts, of which a flat picture has none.
class BoingBones : public Component {
public:
    static constexpr bool acts_below = true;
};

// The placements of a model, by UI context.
class UIHero_Skin_Item : public Component {
public:
    std::vector<RenderTransform> arr_skin_transform;

    std::optional<RenderTransform> GetUITransform(int context) const { return presetOf(arr_skin_transform, context); }
    void place(int context);

    FIELDS(UIHero_Skin_Item, arr_skin_transform)
};

// The picture of a hero in a skin. What it has of images lies in the canvas around it; its renderers have layers.
class Item_Skin : public Component {
public:
    Ref<Animator> animator;
    Ref<BoingBones> boingBones;
    std::function<void(Ref<Item_Skin>)> fadeout_callback;

    // The offset counts from the orders that its file has given.
    void refreshMaskState(bool on, engine::Layer layer, int order_offset);
    void refreshMaskState(bool on, int layer, int order_offset) {
        refreshMaskState(on, static_cast<engine::Layer>(layer), order_offset);
    }
    void refreshMaskState(bool on);
    void addSortingLayer(int orders);
    void setAniStateFadeOut(float speed = 1);

    void onCreated() override;

    FIELDS(Item_Skin, animator, boingBones)

private:
    int _order_offset = 0;
};

struct ItemSkinManager {
    // Calls back once with a pooled model below the parent; with none when there is no such model or no parent any more.
    static void getSkin(const std::string& name, Ref<Node> parent, std::function<void(Ref<Item_Skin>)> callback);
};

// Where the art of each actor stands in a frame.
class ItemTransformInfo : public Component {
public:
    struct Preset {
        int actor_id = 0;
        RenderTransform transform;
        FIELDS(Preset, actor_id, transform)
    };
    static constexpr bool acts_below = true;

    Ref<Node> target;  // none: its own node
    std::vector<Preset> presets;
    std::string hero_puppet_sort_layer = "Puppet";

    void refreshTarget(int actor_id, int default_id);

    using MakesParts = ItemTransformInfo;
    FIELDS(ItemTransformInfo, target, presets, hero_puppet_sort_layer)
};

}  // namespace tarnhold
