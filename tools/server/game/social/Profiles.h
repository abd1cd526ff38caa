#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// The player's victories in a row; a draw leaves them as they are.
int streakOf(Player& player, int match_type);

// Adds to the player's record in that type of match, and to that of the hero. A defeat ends the streak.
void countResults(Player& player, int match_type, int hero, int wins, int defeats);

bool isInMatch(const GameServer& server, const Player& player);
// When the player was last connected: now, while they fight.
std::int64_t lastSeen(const GameServer& server, const Player& player);

// Everybody, the best first, as rankings list them: with what they played in that season.
std::vector<JsonObject> leagueRankers(GameServer& server, int season);
// Only the players of the last league have a rank of their own.
void rankTopLeague(GameServer& server);

}  // namespace tarnhold::server
