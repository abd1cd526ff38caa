#pragma once

#include "server/game/GameServer.h"

namespace tarnhold::server {

// What a skill of GameConst::Skill::ID adds, as far as his league points reach now; 0 without it.
float researchValue(Dealing& dealing, int skill);

}  // namespace tarnhold::server
