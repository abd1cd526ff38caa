#pragma once

#include "match/ai/tactics/army/SquadTactic.h"

namespace tarnhold {

// Waits for more than 100 mana, and throws all of it at one flank as the cheapest card.
class LogicAITactic_EarlyRush : public TacticOfType<LogicAIConst::TacticType::early_rush, SquadTactic> {
public:
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    void buildOffenseSquard(ParamList& list) const;
};

}  // namespace tarnhold
