#pragma once

#include "match/sim/cards/LogicMatchCardDeck.h"

namespace tarnhold {

// The deck of co-op matches. Players hold some of their cards, the others queue behind them: a card's view index is
// its place in the hand and then in the queue, where the mode locks it.
class LogicMatchCardDeck_Coop_Pve : public LogicMatchCardDeck {
public:
    void Init(LogicMatchBrain& brain) override;

    int getUseSlotCount() const override;     // the hand
    int getConfigSlotCount() const override;  // hand and queue
    int getBattleCardCount() const override { return getUseSlotCount(); }
    // The hand in its order, with empty entries up to its size.
    const Cards& getViewCards() const override;

    // Moves the card of slot target_index, and the one of slot change_index to its place, both as far as they exist.
    // A target view index of -1 is the place of the second card.
    void changeViewIndex(int change_index, int target_index, int set_target_view_index) override;
    void changeCardViewIndex(int target_index, LogicMatchCard& card) override;

protected:
    void CalcPopulationMax() override;
    void spawnArtifact(const Shared<LogicMatchCard>& card) override;

private:
    // none for a slot that is empty or doesn't exist
    Shared<LogicMatchCard> cardInSlot(int slot) const;

    mutable Cards _list_view_cards;
};

}  // namespace tarnhold
