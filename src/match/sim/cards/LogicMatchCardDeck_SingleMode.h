#pragma once

#include "match/sim/cards/LogicMatchCardDeck_Open.h"

namespace tarnhold {

// The stage names the player's hero; it may name none.
class LogicMatchCardDeck_SingleMode : public LogicMatchCardDeck_Open {
public:
    void UpdateValidHero(int hero_id);

protected:
    Shared<LogicMatchCard_Hero> BuildHeroCard(const Shared<BattleCardItem>& item) override;
};

}  // namespace tarnhold
