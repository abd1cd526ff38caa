#pragma once

#include "ui/battle/slots/UICardDeck_ItemBase.h"

namespace tarnhold {

// A unit, with the number of those that have returned and wait in the deck.
class UICardDeck_Item_Character : public UICardDeck_ItemWithTooltip {
public:
    Ref<Text> txt_amount_in_deck;

    bool IsInteractable() const override { return _interactable; }

    FIELDS(UICardDeck_Item_Character, txt_amount_in_deck)

protected:
    bool hasTooltipNow() const override { return _interactable && !_lock_event; }
    void SetState_Unlocking() override;
    void SetState_Available() override;
    void SetState_NotEnoughMana() override;
    void SetState_NotEnoughPopulation() override;
    void UpdateGauge(bool update_now) override;

private:
    void showAmountInDeck();
};

}  // namespace tarnhold
