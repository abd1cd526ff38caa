#pragma once

#include <vector>

#include "server/game/GameServer.h"

namespace tarnhold::server {

// What chance decides. All of it is granted and shown.

// What the first battle brings. It holds the copies that the lesson on upgrades needs.
inline constexpr int tutorial_pack = 37;

// With what it holds for a player of that league; the rate multiplies its cards.
void openPack(Dealing& dealing, int pack, int league, float rate = 1);
// The same in the box of another pack.
void openPackAs(Dealing& dealing, int pack, int league, int named, float rate = 1);
// The same without a box around it.
void drawFromPack(Dealing& dealing, int pack, int league, float rate = 1);
// So many of one rarity. Tier and role 0 are any.
void drawCards(Dealing& dealing, int copies, int league, int rarity, int tier = 0, int role = 0);
void openTicket(Dealing& dealing, int ticket);
void openRuneBox(Dealing& dealing, int box, int league);
int drawRuneRarity(GameServer& server, int league);
// Both answer its slot. Its set and additional options are drawn; the type 0 is any.
int makeRune(Dealing& dealing, int rune_id);
int drawRune(Dealing& dealing, int rarity, int type);

// The place of one of the weights, by its share. Without any weight the request is refused.
int drawPlace(PrivateRandom& luck, const std::vector<double>& weights);

// A row of a design table, by the weights that `weigh` gives them.
template <class T>
const T& drawRow(GameServer& server, const auto& weigh) {
    std::vector<double> weights;
    for (const auto& [key, row] : server.rows<T>()) weights.push_back(weigh(*row));
    return *std::next(server.rows<T>().begin(), drawPlace(server.luck, weights))->second;
}

}  // namespace tarnhold::server
