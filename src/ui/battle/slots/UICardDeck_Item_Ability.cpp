/*
 * Shows an ability instead of a card: Setup keeps it and fetches its icon, and onFrame counts down
 * the time left. The base onFrame is not called, so this slot runs none of its work.
 */
#include "ui/battle/slots/UICardDeck_Item_Ability.h"

#include "core/time/FrameTime.h"
#include "match/client/input/MatchClientCardHelper.h"
#include "match/sim/brain/LogicMatchAbilityManager.h"
#include "ui/battle/slots/UICardDeck_Item_Tooltip.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Ability::Setup(const Shared<LogicMatchAbility>& ability) {
    _logic_ability = ability;
    cardHelper().getAbilityIconSprite(*ability, into(image_icon));
    setShown(txt_unlock_remain_time, dynamic_cast<const LogicMatchAbility_Temporary*>(ability.get()) != nullptr);
    setShown(node(), true);
}

void UICardDeck_Item_Ability::onFrame() {
    // The label's visibility doubles as the mark of a temporary ability, since Setup shows it for
    // no other kind.
    if (!_logic_ability || !txt_unlock_remain_time->node()->active()) return;
    txt_unlock_remain_time->text = numberText(FrameTime::FrameToTime(_logic_ability->getRemainFrame()), "F1");
}

void UICardDeck_Item_Ability::OnDrag() {
    UICardDeck_Item_Tooltip::instance()->Setup(this);
}

}  // namespace tarnhold
