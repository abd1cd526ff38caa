#pragma once

#include "match/sim/cards/LogicMatchCardDeck.h"

namespace tarnhold {

// The deck of modes against a script: a slot for every card that was brought, room for any army, no match spell.
class LogicMatchCardDeck_Open : public LogicMatchCardDeck {
public:
    void Init(LogicMatchBrain& brain) override;
    Shared<LogicMatchCard> getMatchSpellCard() const override { return {}; }

protected:
    void CalcPopulationMax() override;
};

}  // namespace tarnhold
