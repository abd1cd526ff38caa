#pragma once

#include <vector>

#include "net/wire/ApiRecords.h"
#include "server/game/GameServer.h"

namespace tarnhold::server {

// A season lasts a month, and is that of the league, the pass, the challenge, co-op and the shop. They are numbered from
// 0, the one in which the server was first started.
int runningSeason(const GameServer& server);
std::int64_t timeLeftOfSeason(const GameServer& server);
SeasonSequence sequenceOf(const GameServer& server, int season);
// Whether a row of a player's names the running season, and to make it so.
bool isOfRunningSeason(const GameServer& server, const SyncRow& row);
void enterRunningSeason(const GameServer& server, SyncRow& row);
// The slot of "/user/season/profile" that looks back on the last one, by GameConst::Season::Type.
constexpr int lastSeasonSlot(int type) {
    return type * 100 + 2;
}

// What a player did in ranked matches, added to their record of a season.
struct SeasonPlay {
    int matches = 0;
    int frames = 0;
    int hero = 0, wins = 0;
    int hero_kills = 0, mine_kills = 0;
    int tier2_frame = 0, tier3_frame = 0;  // 0: the player didn't get there
    std::vector<int> cards = {};           // each counts as used once
};
void recordPlay(Dealing& dealing, int season, const SeasonPlay& play);
// For the statistics of cards.
void countPick(GameServer& server, int season, int league, int card, int uses);

// The points at the end of the last season that the player took part in; 0 without one.
int lastResultOf(Player& player);

// The hero and the six cards that the player has used most in that season; 0 where there is none.
std::vector<int> favoritesOf(Player& player, int season);

// Honours the best, writes everybody's result down and takes points away. Chests come when players ask for them.
void closeSeason(GameServer& server, int season);

}  // namespace tarnhold::server
