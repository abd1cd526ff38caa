#pragma once

#include <vector>

#include "net/wire/ApiRecords.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

// A season of the league lasts a month. They are numbered from 0, the one in which the server was first started.
int runningSeason(const GameServer& server);
std::int64_t timeLeftOfSeason(const GameServer& server);
SeasonSequence sequenceOf(int season);

// What a player did in ranked matches, added to his record of a season.
struct SeasonPlay {
    int matches = 0;
    int frames = 0;
    int hero = 0, wins = 0;
    int hero_kills = 0, mine_kills = 0;
    int tier2_frame = 0, tier3_frame = 0;  // 0: he didn't get there
    std::vector<int> cards = {};           // each counts as used once
};
void recordPlay(Dealing& dealing, int season, const SeasonPlay& play);
// For the statistics of cards.
void countPick(GameServer& server, int season, int league, int card, int uses);

// The hero and the six cards that he has played most in that season; 0 where there is none.
std::vector<int> favoritesOf(Player& player, int season);

// Honours the best, writes everybody's result down and takes points away. Each gets his chest when he asks for it.
void closeSeason(GameServer& server, int season);

}  // namespace tarnhold::server
