#pragma once

#include "match/sim/LogicMatchRoom.h"

namespace tarnhold {

// The first battles of a new player. Both sides start with a prepared base; a director outside of the match leads
// through it by way of the two brains. There is no sudden death.
class LogicMatchRoom_Tutorial : public LogicMatchRoom {
protected:
    std::unique_ptr<LogicMatchBrain> createBrain(const Shared<MatchStartMember>& member) override;
    void spawnStartupActors() override;
    void checkNStartSuddenDeadMode() override {}
};

}  // namespace tarnhold
