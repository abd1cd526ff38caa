#pragma once

#include <array>

namespace tarnhold::balance {

// How far a player's cards have come after so many days, who wins every second match and raises six favourites first.
struct Account {
    int day = 1;
    int castle_level = 1;
    std::array<int, 4> favourites = {1, 1, 1, 1}, others = {1, 1, 1, 1};  // levels by rarity, from the commonest

    static const Account& of(int day);
    int levelOf(int card, bool is_favourite) const;
};

}  // namespace tarnhold::balance
