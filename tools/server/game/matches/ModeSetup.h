#pragma once

#include <string>

#include "server/game/GameServer.h"

namespace tarnhold::server {

// What the player's own program reads from their data to build a practice stage or a raid, as JSON for those who watch
// or replay it. Empty for the other modes, whose start message says everything.
std::string modeSetupOf(Dealing& dealing, int match_type, const MsgPackMessage& parameters);

// The part of a raid; the player's request for that slot has been granted.
JsonObject raidSetupOf(Dealing& dealing, int slot);

}  // namespace tarnhold::server
