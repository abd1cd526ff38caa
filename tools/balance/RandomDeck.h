#pragma once

#include <array>

#include "core/math/PrivateRandom.h"

namespace tarnhold::balance {

using Deck = std::array<int, 7>;  // a hero and two cards of each tier

// From the released cards.
Deck randomDeck(PrivateRandom& random);

}  // namespace tarnhold::balance
