#pragma once

#include <memory>
#include <string>
#include <vector>

#include "balance/ScriptedPlayer.h"

namespace tarnhold::balance {

// A player with a single idea, by which cards and bots are measured. Like every scripted player they defend first, and
// use their hero.
struct Plan {
    struct Unlock {
        int card = 0;
        int second = 0;
    };

    std::string name;
    std::vector<Unlock> unlocks;
    int wave_mana = 120;                 // saved before each attack
    int mines = 4, mine_seconds = 12;    // so many at most, and one more each time
    int camps = 3;                       // built when the army finds no room
    int lane = 0;                        // column of all its waves; 0: of each another one
    std::vector<int> keep_seconds = {};  // when the keep is raised to its second and third tier
    int frames_between_thoughts = 5;

    std::vector<int> deck(int hero) const;
    std::unique_ptr<ScriptedPlayer> player(LogicMatchRoom& room, int member_id, int seed) const;
};

// What bots are tried against.
const std::vector<Plan>& plans();
// What is tried against "mass", the plan that never raises its keep: plans that do, and its own with another soldier.
std::vector<Plan> rivalsOfMass();

}  // namespace tarnhold::balance
