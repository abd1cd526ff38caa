#pragma once

#include "match/sim/modes/coop/LogicMatchBrain_Coop_Pve_Re.h"

namespace tarnhold {

// The computer as a player's partner. It has no plans yet: it collects mana and stands.
class LogicMatchBrain_Coop2_AI : public LogicMatchBrain_Coop_Pve_Re {};

}  // namespace tarnhold
