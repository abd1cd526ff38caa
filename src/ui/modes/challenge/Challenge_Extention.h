#pragma once

#include <utility>

#include "engine/Names.h"
#include "refdata/modes/RefChallengeMode.h"

namespace tarnhold {

// Which rewards for time played a season of the challenge has, and how the player stands with them.
struct Challenge_Extention {
    using Season = std::pair<int, int>;  // year, sequence
    static constexpr int claimable = 0, not_reached = 1, received = 2;

    static constexpr int MakeCheckKey(int season_year, int season_seq) {
        return RefChallengeModeAccTimeReward::seasonKey(season_year, season_seq);
    }
    static int MakeCheckKey(const RefChallengeModeAccTimeReward& row);
    static constexpr Season DecompositionKey(int key) { return {key / 1000, key % 1000}; }
    // A season without rows of its own takes those of the one before.
    static Season getCheckSeasonSeq(int season_year, int season_seq);
    static Rows<RefChallengeModeAccTimeReward> GetAccTimeRewards(int season_year, int season_seq);
    // Minutes and seconds.
    static std::pair<int, int> getAccTime(const RefChallengeModeAccTimeReward& row);
    static int getRewardState(const RefChallengeModeAccTimeReward& row);
};

}  // namespace tarnhold
