#pragma once

#include "match/ai/tactics/economy/UnlockTactic.h"

namespace tarnhold {

// For graphs: unlocks the best counter to the kind of enemy that the deck answers worst.
class LogicAITactic_UnlockUnit_ForLogic
    : public TacticOfType<LogicAIConst::TacticType::unlock_unit_logic, UnlockTactic> {
public:
    bool analyzeCustom() override;
    Command makeCommand() override;

    // How well the bot's deck answers what the opponent's may bring; 999 where that is nothing.
    static ai::ByKind<float> CalcMyActionScroe(const LogicAIModule& bot);

private:
    Row<RefActor> ChooseUnlockUnit() const;
    Row<RefActor> SelectFirstCard() const;
    Row<RefActor> selectCounter() const;
    Row<RefActor> SelectOthersCard() const;
};

}  // namespace tarnhold
