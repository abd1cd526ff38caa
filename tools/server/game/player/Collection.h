#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// He goes into a match with his skins, and with the runes and the frame of the hero who leads his deck.
void dress(Player& player, MatchStartMember& member);

}  // namespace tarnhold::server
