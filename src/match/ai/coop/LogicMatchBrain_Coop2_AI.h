#pragma once

#include "match/sim/modes/coop/LogicMatchBrain_Coop_Pve_Re.h"

namespace tarnhold {

// The computer as a player's partner. It rests while waves are skipped.
class LogicMatchBrain_Coop2_AI : public LogicMatchBrain_Coop_Pve_Re {
public:
    bool isAI() const override { return true; }
    void startGame() override;
    void doStep() override;
    void updateRealtime() override;
    void refreshLevelCorrection() override;

protected:
    void initAIModule() override;
};

}  // namespace tarnhold
