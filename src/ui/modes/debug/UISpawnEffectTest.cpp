/*
 * Builds a button for each non-empty entry of item_cardpacks and shows a copy of that entry when
 * it is clicked. Copies are made on the first click and then kept, parked under cache_pool_root
 * while another one is shown.
 */
#include "ui/modes/debug/UISpawnEffectTest.h"

#include "ui/modes/ModeKit.h"

namespace tarnhold {

void UISpawnEffectTest::InitSingleton() {
    UIWindow::InitSingleton();
    setShown(source_test_button, false);
}

void UISpawnEffectTest::onEnabled() {
    if (act_buttons.size() != std::ssize(item_cardpacks)) BuildController();
}

void UISpawnEffectTest::BuildController() {
    act_buttons.clear();
    for (int index = 0; index < std::ssize(item_cardpacks); ++index) {
        if (!item_cardpacks[index]) continue;
        const auto button = act_buttons.add(source_test_button, button_scroll->content);
        button->label_text->text = item_cardpacks[index]->name();
        setOnlyClick(button, [this, index] { Spawn(index); });
    }
}

void UISpawnEffectTest::Spawn(int source_index) {
    // A first request adds an empty entry here, which the next line fills.
    Ref<Node>& effect = cached_pool[source_index];
    if (!effect) effect = engine::copy(item_cardpacks.at(source_index), cache_pool_root);
    set_CurrentActObject(effect);
}

void UISpawnEffectTest::set_CurrentActObject(Ref<Node> effect) {
    // The pool root is inactive, so whatever is parked under it disappears from view.
    cache_pool_root->setActive(false);
    if (current_act_object) current_act_object->setParent(cache_pool_root);
    current_act_object = effect;
    if (!effect) return;
    effect->setParent(spawn_target_pivot);
    effect->setActive(true);
}

}  // namespace tarnhold
