#pragma once

#include "match/actors/kinds/LogicCharacter.h"

namespace tarnhold {

// No order brings it back to a castle.
class LogicMinion : public LogicCharacter {
public:
    bool canReturn() const override { return false; }
};

}  // namespace tarnhold
