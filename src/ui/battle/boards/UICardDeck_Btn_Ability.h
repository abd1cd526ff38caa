#pragma once

#include "ui/battle/Forward.h"

namespace tarnhold {

// A lamp for one ability point.
class UICoop_Ability_Point : public Component {
public:
    Ref<Image> img_point_base, img_point_on;

    void refreshState(bool on);

    FIELDS(UICoop_Ability_Point, img_point_base, img_point_on)
};

// The points towards the next ability of a co-op match, and the picks that are still open.
class UICardDeck_Btn_Ability : public Component {
public:
    Ref<Node> tr_select_count, tr_ability_root;
    Ref<Text> txt_select_count;
    std::vector<Ref<UICoop_Ability_Point>> arr_ability_point;
    Ref<Animator> animator_effect_base;

    void setup(Ptr<LogicMatchAbilityManager> ability_manager);
    void onFrame() override;
    void OnBtnSelectAbility();
    void onActiveEffectBase();

    FIELDS(UICardDeck_Btn_Ability, tr_select_count, tr_ability_root, txt_select_count, arr_ability_point,
           animator_effect_base)
    BUTTONS(UICardDeck_Btn_Ability, OnBtnSelectAbility)

private:
    Ptr<LogicMatchAbilityManager> _ability_manager;
    int _ability_revision = -1;
};

}  // namespace tarnhold
