#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Types are those of GameConst::RewardType; payments have the same numbers.
struct Reward {
    int type = 0;
    int ref_id = 0;
    int amount = 0;
};

// Gives it to the player, and tells him what to show. One that the server doesn't know is refused.
void grant(Dealing& dealing, const Reward& reward);
// Takes it from the player, or refuses.
void pay(Dealing& dealing, int type, int amount);

}  // namespace tarnhold::server
