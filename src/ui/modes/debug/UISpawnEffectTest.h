/*
 * Declares a test window that swaps one effect at a time into spawn_target_pivot and keeps the
 * others for reuse.
 */
#pragma once

#include <map>
#include <vector>

#include "ui/framework/base/ScreenTools.h"
#include "ui/framework/base/UISingleton.h"

namespace tarnhold {

// For developers: shows effects, one at a time.
class UISpawnEffectTest : public UIWindow<UISpawnEffectTest> {
public:
    Ref<Node> spawn_target_pivot, cache_pool_root;
    Ref<Button> source_test_button;
    Ref<ScrollView> button_scroll;
    std::vector<Ref<Node>> item_cardpacks;

    void InitSingleton() override;
    void onEnabled() override;
    void BuildController();
    void Spawn(int source_index);
    // Null parks the current effect and puts nothing in its place.
    void OnBtnClear() { set_CurrentActObject(nullptr); }
    void OnBtnClose() { Hide(); }
    Ref<Node> CurrentActObject() const { return current_act_object; }
    void set_CurrentActObject(Ref<Node> effect);

    FIELDS(UISpawnEffectTest, spawn_target_pivot, cache_pool_root, source_test_button, button_scroll, item_cardpacks)
    BUTTONS(UISpawnEffectTest, OnBtnClear, OnBtnClose)

private:
    Ref<Node> current_act_object;
    // Keyed by position in item_cardpacks, so changing that list after a spawn would bring up the
    // wrong copies.
    std::map<int, Ref<Node>> cached_pool;
    PooledRows<Button> act_buttons;
};

}  // namespace tarnhold
