#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// The computer as a player's opponent: a member like any other, whose commands come from a module.
class LogicMatchBrain_AI : public LogicMatchBrain {
public:
    bool isAI() const override { return true; }
    void startGame() override;
    void doStep() override;
    // By its difficulty; nothing for an unknown one.
    IntFloat GetRefillAmount(int type, int boost_level) const override;
    Ptr<const AIPopulationConfig> getAIPopulationConfig() const override;

protected:
    void initAIModule() override;
};

}  // namespace tarnhold
