#pragma once

#include <algorithm>
#include <functional>
#include <numeric>
#include <vector>

namespace tarnhold::bots {

// How far a bot's cards have come, by its player's levels. People play the few cards that they raise: a bot with the
// player's level of each card would mostly play neglected ones. So all its cards show about the same level, which
// follows the player's six best.
class Levels {
public:
    // It has so many levels more than those six together.
    Levels(std::vector<int> players, int ahead) {
        std::ranges::sort(players, std::greater());
        players.resize(best, 1);
        _sum = std::accumulate(players.begin(), players.end(), ahead);
    }

    // With each level that the player gains, one card in six follows. Rarer cards start at a higher level, and none shows
    // more than the highest.
    int of(int card, int start_level, int highest) const {
        const int shown = std::min((_sum + card % best) / best, highest);
        return std::max(shown - start_level + 1, 1);
    }

private:
    static constexpr int best = 6;
    int _sum = 0;
};

}  // namespace tarnhold::bots
