#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Fills a new server with the players and guilds of data/server/residents.json, and with a season behind them.
// Nobody plays these accounts.
void settleResidents(GameServer& server, const JsonObject& residents);

}  // namespace tarnhold::server
