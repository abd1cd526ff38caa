#pragma once

#include <vector>

#include "core/math/Vector2.h"
#include "match/Forward.h"

// What the scripted opponents behind an orc castle have in common.
namespace tarnhold::OrcArmy {

// A hero, the castle, a mine and a camp.
std::vector<Shared<BattleCardItem>> makeDeck(int growth_level);
Shared<BattleCardItem> makeItem(int ref_id, int rarity, int growth_level);

// Around a place in front of the castle. Only this client draws; the result travels with the event.
Vector2 drawDeployPosition(const LogicDominationData& grid);

}  // namespace tarnhold::OrcArmy
