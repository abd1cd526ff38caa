#pragma once

#include <vector>

#include "match/ai/tactics/LogicAITactic.h"

// What the tactics share that weigh armies by kinds.
namespace tarnhold::ai {

inline constexpr float fresh_hero_hp_ratio = 0.8f;

// Mana or units of one card.
struct CardShare {
    Shared<LogicMatchCard> card;
    int amount = 0;
};
using CardShares = std::vector<CardShare>;

// In cells. One card reaches farther than its row says.
IntFloat reachOf(const LogicMatchCard& card);

// The mana of a lane's enemies that its defenders leave open.
ByKind<int> actionScores(const LogicAIModule& bot, const BotLane& lane);

// What that mana buys, give or take three tenths.
int roughCount(int mana, int cost);
// Turns the mana of several cards into units: roughly for all but the last, which gets what they leave.
void countUnits(CardShares& shares, int least_count);

// From start to end, bent towards the middle.
struct SpawnCurve {
    Float2 start, middle, end;
    // in whole field units, for t from 0 to 1
    IntVector2 at(float t) const;
};

}  // namespace tarnhold::ai
