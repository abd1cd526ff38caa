#pragma once

#include "match/sim/cards/LogicMatchCard.h"
#include "refdata/battle/RefActor.h"

namespace tarnhold {

// Mana that is planned for one card in one lane. A hero is one unit that costs 1.
struct SpawnCardData {
    SpawnCardData(int cell, int cost, Shared<LogicMatchCard> card)
        : cellIndex(cell),
          totalCost(card->isHero() ? 1 : cost),
          trainingCost(card->isHero() ? 1 : card->getRefActor()->training_cost),
          matchCard(std::move(card)) {}

    int cellIndex;
    int totalCost;
    int trainingCost;
    Shared<LogicMatchCard> matchCard;
};

}  // namespace tarnhold
