#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// His victories in a row; a draw leaves them as they are.
int streakOf(Player& player, int match_type);

}  // namespace tarnhold::server
