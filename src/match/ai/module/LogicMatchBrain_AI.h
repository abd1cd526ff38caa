#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// The computer as a player's opponent. It has no plans yet: it collects mana and stands.
class LogicMatchBrain_AI : public LogicMatchBrain {
public:
    bool isAI() const override { return true; }
};

}  // namespace tarnhold
