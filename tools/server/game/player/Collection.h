#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Players go into a match with their skins, and with the runes and the frame of the hero who leads their deck.
void dress(Player& player, MatchStartMember& member);

}  // namespace tarnhold::server
