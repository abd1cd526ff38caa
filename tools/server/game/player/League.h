#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Puts the player into the league of these points, with all that a first arrival there brings.
void moveTo(Dealing& dealing, int points);
// Takes away what a new season takes: a share of the points above the league's mark, and milestones that come again.
// What waits at these is mailed to who was there in the season.
void resetForSeason(Dealing& dealing, bool was_there);

}  // namespace tarnhold::server
