#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// Fills a new server with the players and guilds of data/server/residents.json, and with a season behind them.
// Nobody plays these accounts.
void settleResidents(GameServer& server, const JsonObject& residents);

bool isResident(const Player& player);

// Each day they look in.
void addResidents(GameServer& server);

// They come out about where they ended the last season that they have played.
void playAsResidents(GameServer& server, int season);

}  // namespace tarnhold::server
