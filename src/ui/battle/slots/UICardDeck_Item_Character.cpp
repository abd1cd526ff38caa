/*
 * Adds the count of units waiting in the deck to the usual looks of a card. The state steps run
 * the base version first and then decide whether the label shows, while UpdateGauge keeps its
 * number current.
 */
#include "ui/battle/slots/UICardDeck_Item_Character.h"

#include "match/sim/cards/LogicMatchCard.h"
#include "ui/framework/Kit.h"

namespace tarnhold {

void UICardDeck_Item_Character::SetState_Unlocking() {
    UICardDeck_ItemBase::SetState_Unlocking();
    setShown(txt_amount_in_deck, false);
}

void UICardDeck_Item_Character::SetState_Available() {
    UICardDeck_ItemBase::SetState_Available();
    showAmountInDeck();
}

void UICardDeck_Item_Character::SetState_NotEnoughMana() {
    UICardDeck_ItemBase::SetState_NotEnoughMana();
    showAmountInDeck();
}

void UICardDeck_Item_Character::SetState_NotEnoughPopulation() {
    UICardDeck_ItemBase::SetState_NotEnoughPopulation();
    showAmountInDeck();
}

void UICardDeck_Item_Character::UpdateGauge(bool update_now) {
    UICardDeck_ItemBase::UpdateGauge(update_now);
    // While unlocking the label stays hidden, as SetState_Unlocking left it, so its text is not
    // touched.
    if (!_card || _cur_state == State_Unlocking) return;
    txt_amount_in_deck->text = formatText("x{0}", _card->getAmountInDeck());
    // Units come home and leave again while the card stays available.
    if (_cur_state == State_Available) showAmountInDeck();
}

void UICardDeck_Item_Character::showAmountInDeck() {
    // With 2 in the deck the label shows "x2"; with 0 it is hidden.
    if (_card) setShown(txt_amount_in_deck, _card->getAmountInDeck() > 0);
}

}  // namespace tarnhold
