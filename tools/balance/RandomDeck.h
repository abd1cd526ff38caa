#pragma once

#include <array>
#include <vector>

#include "core/math/PrivateRandom.h"

namespace tarnhold::balance {

using Deck = std::array<int, 7>;  // a hero and two cards of each tier

constexpr int top_league = 10;

// From the cards that a player of that league has.
Deck randomDeck(PrivateRandom& random, int league = top_league);
// A hero, and all that the game deals a bot that has the cards of that league.
std::vector<int> botsDeck(PrivateRandom& random, int league = top_league);
int randomHero(PrivateRandom& random, int league);

}  // namespace tarnhold::balance
