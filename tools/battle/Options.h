#pragma once

#include <string>
#include <vector>

#include "core/base/Error.h"
#include "core/constants/GameConst.h"

namespace tarnhold::battle {

// What the person asked for on the command line.
struct Options {
    bool help = false;
    int seed = 1;
    int match_type = GameConst::MatchType::ranked;
    int stage = 1;              // of the practice chapters, or the raid's season
    int map = 0;                // 0: the seed chooses
    std::vector<int> decks[2];  // hero first; empty: the seed draws one
    std::string bot;            // who plays the red side; empty: a scripted player
    bool live = false;          // at the game's speed
    bool quiet = false;         // the result only
    std::string save, replay;   // file names
};

// An argument that can't be taken, in a sentence for the person.
struct UsageError : Error {
    using Error::Error;
};

Options parseOptions(const std::vector<std::string>& arguments);
extern const char* const help_text;

}  // namespace tarnhold::battle
