/*
 * Shows an arena's skin and the player's hero. Show stores the arena and dresses the images, and
 * placeHero loads the model, both there and whenever the screen becomes active again.
 */
#include "ui/modes/arena/UIBattleArena.h"

#include "refdata/battle/RefActor.h"
#include "ui/collection/heroes/UISelectHero_Pve.h"
#include "ui/framework/base/UIBase.h"
#include "ui/framework/views/Item_Skin.h"
#include "ui/lobby/main/UIAccount.h"
#include "ui/modes/ModeKit.h"
#include "userdata/UserDataManager.h"
#include "userdata/player/UserGameData.h"

namespace tarnhold {

void UIBattleArena::Show() {
    throw Error("Show With Arena Type");
}

void UIBattleArena::Show(int arena_id) {
    UIBase::Show();
    UIAccount::instance()->Hide();
    _arena_ref_id = arena_id;
    SetUISkin(arena_id);
    placeHero();
}

void UIBattleArena::SetUISkin(int index) {
    // Image and format are paired by position, so arena 3 gives the first image "bg_arena_03".
    for (std::size_t at = 0; at < skin_images.size(); ++at)
        setSprite(skin_images[at], formatText(skin_sprite_formats[at], index));
}

void UIBattleArena::onEnabled() {
    // The screen can become active before the player's data is there; the hero then waits for a
    // later call.
    if (UserDataManager::is_instance_created() && userData().game_data()) placeHero();
}

void UIBattleArena::onDisabled() {
    hero_puppet.clear();
    // Forgotten together with the model, or placeHero would take the same hero for loaded and
    // leave the place empty.
    load_hero_ref = nullptr;
}

void UIBattleArena::placeHero() {
    const auto hero = RefActor::GetActor(modes::currentHero());
    // A repeated call for the same hero ends here, so the model isn't loaded twice.
    if (!hero || std::exchange(load_hero_ref, hero) == hero) return;
    hero_puppet.load(hero->portrait_battle, puppet_pivot, [this](Item_Skin& model) {
        model.refreshMaskState(true, engine::layerOf(hero_sorting_layer_name), hero_sorting_order);
    });
}

void UIBattleArena::OnBtnChangeHero() {
    PushTurnOn();
    UISelectHero_Pve::instance()->Show();
}

void UIBattleArena::OnBtnClose() {
    TurnOnManager::Show_UI();
    UIAccount::instance()->Show();
    Hide();
}

}  // namespace tarnhold
