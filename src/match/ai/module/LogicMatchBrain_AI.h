#pragma once

#include "match/sim/brain/LogicMatchBrain.h"

namespace tarnhold {

// The computer as a player's opponent: a member like any other, whose commands come from a module.
class LogicMatchBrain_AI : public LogicMatchBrain {
public:
    bool isAI() const override { return true; }
    void startGame() override;
    void doStep() override;
    IntFloat GetRefillAmount(int type, int boost_level) const override;
    Ptr<const AIPopulationConfig> getAIPopulationConfig() const override;

    // By its difficulty; nothing for an unknown one.
    static IntFloat refillAmount(int difficulty, int type, int boost_level);

protected:
    void initAIModule() override;
};

// The same in a recorded match: its commands come from the record, and it must be able to pay for them.
class LogicMatchBrain_RecordedAI : public LogicMatchBrain {
public:
    IntFloat GetRefillAmount(int type, int boost_level) const override;
};

}  // namespace tarnhold
