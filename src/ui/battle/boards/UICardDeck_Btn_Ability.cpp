/*
 * Shows a co-op player's ability points as a row of lamps, with the number of open picks, and
 * passes a press of the button on to UICardDeck2. After setup, onFrame compares the manager's
 * revision with the last one seen and redraws only on a change.
 */
#include "ui/battle/boards/UICardDeck_Btn_Ability.h"

#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "ui/battle/Hud.h"
#include "ui/battle/hand/UICardDeck2.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICoop_Ability_Point::refreshState(bool on) {
    setShown(img_point_on, on);
}

void UICardDeck_Btn_Ability::setup(Ptr<LogicMatchAbilityManager> ability_manager) {
    _ability_manager = ability_manager;
    // Forgets the last revision, so the new manager's state is drawn even if nothing changes in
    // it.
    _ability_revision = -1;
    setShown(tr_ability_root, false);
    setShown(animator_effect_base, false);
}

void UICardDeck_Btn_Ability::onFrame() {
    if (!_ability_manager || !UICardDeck2::instance()->getMatchClient()) return;
    if (!takeRevision(_ability_revision, _ability_manager->getRevision())) return;
    for (int i = 0; const auto& point : arr_ability_point) {
        // Both lines compare the same index, which advances only in the second: with a maximum of
        // 5 and 3 points, lamps 0 to 4 show and 0 to 2 are lit.
        setShown(point, i < _ability_manager->getMaxAbilityStepPoint());
        point->refreshState(i++ < _ability_manager->getCurrentAbilityPoint());
    }
    const int picks = _ability_manager->getRemainSelectCount();
    setShown(tr_select_count, picks >= 1);
    txt_select_count->text = numberText(picks);
}

void UICardDeck_Btn_Ability::OnBtnSelectAbility() {
    UICardDeck2::instance()->OnClickSelectAbility();
}

void UICardDeck_Btn_Ability::onActiveEffectBase() {
    setShown(animator_effect_base, true);
    fire(animator_effect_base, "active");
}

}  // namespace tarnhold
