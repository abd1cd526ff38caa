#pragma once

#include "server/game/Rewards.h"

namespace tarnhold::server {

// What a skill of GameConst::Skill::ID adds, as far as the player's league points reach now; 0 without it.
float researchValue(Dealing& dealing, int skill);
// What such a reward pays with this skill, which adds to gold alone.
Reward raisedByResearch(Dealing& dealing, int skill, Reward reward);

}  // namespace tarnhold::server
