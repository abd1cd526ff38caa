/*
 * Declares a screen that is opened with an arena's id and shows the player's hero. The hero last
 * asked for is remembered beside its model, and the two are set and cleared together.
 */
#pragma once

#include <string>
#include <vector>

#include "ui/framework/base/UISingleton.h"
#include "ui/modes/ModelSlot.h"

namespace tarnhold {

struct RefActor;

// The former entrance of the arena. It shows the player's hero.
class UIBattleArena : public UIWindow<UIBattleArena> {
public:
    // The number is padded to two digits, so 7 becomes "07". The order must follow skin_images,
    // since both are read with one index.
    static constexpr std::string_view skin_sprite_formats[]{"bg_arena_{0:D2}", "deco_Colosseum_{0:D2}",
                                                            "bg_arena_hero_{0:D2}", "deco_arena_{0:D2}"};

    std::vector<Ref<Image>> skin_images;  // one for each of these formats
    Ref<Node> puppet_pivot;
    // Turned into a layer when the model arrives, and applied together with the order below.
    std::string hero_sorting_layer_name;
    int hero_sorting_order = 0;

    void Show() override;  // refused
    void Show(int arena_id);
    void onEnabled() override;
    void onDisabled() override;
    int arena_ref_id() const { return _arena_ref_id; }
    void OnBtnChangeHero();
    void OnBtnClose();

    void SetUISkin(int index);
    void OnBtnPopupTutorial() {}
    void OnBtnArenaRewardInfos() {}
    void OnPointDownRewardInfo() {}
    void OnPointUpRewardInfo() {}
    void OnBtnStartBattle() {}
    void OnBtnGiveUp() {}

    FIELDS(UIBattleArena, skin_images, puppet_pivot, hero_sorting_layer_name, hero_sorting_order)
    BUTTONS(UIBattleArena, OnBtnChangeHero, OnBtnClose)

private:
    void placeHero();

    int _arena_ref_id = 0;
    ModelSlot hero_puppet;
    // Compared with the current hero to decide whether a load is needed.
    Row<RefActor> load_hero_ref;
};

}  // namespace tarnhold
