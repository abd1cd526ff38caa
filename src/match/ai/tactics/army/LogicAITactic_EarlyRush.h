#pragma once

#include "match/ai/tactics/army/SquadTactic.h"

namespace tarnhold {

// Waits for more than 100 mana, and throws all of it at one flank as the cheapest card.
class LogicAITactic_EarlyRush : public TacticOfType<LogicAIConst::TacticType::early_rush, SquadTactic> {
public:
    bool analyzeCustom() override;
    Command makeCommand() override;

    // The card of the highest tier in a role, as the offence picks them.
    using SquadTactic::PickRangeDealer;
    using SquadTactic::PickTanker;
    Card PickMultiDealer(int mana_max) const { return pickMultiDealer(mana_max); }

private:
    void buildOffenseSquard(ParamList& list) const;
};

}  // namespace tarnhold
