#include "ui/battle/slots/UICardDeck_Item_Construct.h"

#include "ui/battle/hand/UICardDeck2.h"
#include "ui/battle/slots/UICardDeck_Item_Gauge.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Construct::Setup(const Card& card) {
    UICardDeck_ItemBase::Setup(card);
    // The gauge has to stand out against an icon that is dimmed under it.
    gauge_mana->target->color = _cur_state == State_Available ? image_icon->color : color_white;
}

void UICardDeck_Item_Construct::changeAnimationState(int state) {
    if (state == _select_state) return;
    UICardDeck_ItemBase::changeAnimationState(state);
    if (animator_base_select && state != UICardDeck2::card_state_first_draw)
        animator_base_select->setFloat("selection", IsSelected() ? 1 : 0);
}

}  // namespace tarnhold
