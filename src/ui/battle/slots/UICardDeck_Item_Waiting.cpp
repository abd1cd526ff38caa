/*
 * Puts the given card's picture in the slot, or the empty icon without any match data when there
 * is none.
 */
#include "ui/battle/slots/UICardDeck_Item_Waiting.h"

#include "match/client/input/MatchClientCardHelper.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Waiting::Setup(const Card& card) {
    _card = card;
    if (!card) return cardHelper().getIconSpriteEmpty(into(image_icon));
    SetupMatchData(card);
    cardHelper().getIconSpriteReal(*card, into(image_icon));
}

}  // namespace tarnhold
