#pragma once

#include <string>
#include <vector>

namespace tarnhold::battle {

// Plays one battle to its end: the number chooses the mode, the map, decks and runes, and who plays. Answers what went
// wrong, by the referee, in the log or in the replay.
std::vector<std::string> tryBattle(int number, const std::string& data_folder);

}  // namespace tarnhold::battle
