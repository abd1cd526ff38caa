#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Types are those of GameConst::RewardType; payments have the same numbers.
struct Reward {
    int type = 0;
    int ref_id = 0;
    std::int64_t amount = 0;
    bool bought = false;  // rubies and co-op tickets that were paid for are counted apart
};

// Gives it to the player, with what their client shows of it. Unknown types and ids are refused, and so are amounts
// below 0 or beyond counting. The type none is nothing.
void grant(Dealing& dealing, const Reward& reward);
// Takes it from the player, or refuses. Event coins and tokens go by their event, pieces of cards by their rarity,
// cards and items by their id.
void pay(Dealing& dealing, int type, std::int64_t amount, int ref_id = 0);
// A skin, an emoticon or a player icon: granting it once more adds nothing.
bool owns(Player& player, int type, int ref_id);
// So many more copies of a card are of use to the player; others would become gold.
std::int64_t roomForCard(Dealing& dealing, int id);
// What a reward "by league" comes to for the player; any other stays as it is.
Reward forLeagueOf(Dealing& dealing, const Reward& reward);
// Brings the step of the player's battle pass, and the price of the next one, in line with its points.
void followPassPoints(Dealing& dealing);

}  // namespace tarnhold::server
