#pragma once

#include "match/sim/LogicMatchRoom.h"
#include "match/sim/modes/IChallengePlagueRoom.h"

namespace tarnhold {

// Modes in which the player holds out against the waves of an orc castle that nothing harms: challenges and guild
// raids. Such a match has no time limit, so mana never flows faster and sudden death never comes.
class LogicMatchRoom_OrcCastle : public LogicMatchRoom, public IChallengePlagueRoom {
public:
    static constexpr Const::TeamType team_type_player{0}, team_type_opponent{1};

    bool isBoostTime() const override { return false; }
    bool isBoostTime2() const override { return false; }

protected:
    void checkNStartSuddenDeadMode() override {}
    void startSuddenDeathMode() override {}
    void createActorFactory() override;
    Vector2 getTownHallPosition(const LogicMatchBrain& brain) const override;
};

}  // namespace tarnhold
