#pragma once

#include <cstdint>
#include <vector>

#include "balance/HeadlessMatch.h"
#include "battle/Options.h"
#include "core/math/PrivateRandom.h"

namespace tarnhold::battle {

// What a battle needs to begin, or to be played again.
struct Battle {
    balance::MatchMode mode;
    int map = 0;
    std::vector<int> decks[2];
    bool against_script = false;  // the mode or a bot plays the red side
};

// Throws UsageError for what the design tables don't have.
Battle battleOf(const Options& options, PrivateRandom& random);
// Lets the chosen bot play the red side, with the cards that the game deals it; a UsageError when there is none, or the
// mode has its own opponent.
void addBot(Battle& battle, const Options& options, PrivateRandom& random, const std::string& data_folder);
// The mode of a kept battle; the stage counts in practice only.
balance::MatchMode modeOf(int match_type, int stage);

}  // namespace tarnhold::battle
