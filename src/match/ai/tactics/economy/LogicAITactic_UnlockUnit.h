#pragma once

#include "match/ai/tactics/economy/UnlockTactic.h"

namespace tarnhold {

// Unlocks a counter to the opponent's cards, or the card or the type of card that a graph names.
class LogicAITactic_UnlockUnit : public TacticOfType<LogicAIConst::TacticType::unlock_unit, UnlockTactic> {
public:
    static constexpr int any_type = 0;

    // For an id of 0, any card of the castle's tier.
    void SetUnlockUnit(int ref_id, int actor_type);
    void analyze() override;
    bool analyzeCustom() override;

private:
    int desirityOfAnother() const;
    bool isNewUnit(const RefActor& card) const;
    Row<RefActor> ChooseUnlockUnit() const;
    Row<RefActor> ChooseUnlockUnit_CurrentTier() const;
    LogicMatchCard candidate(const RefActor& card) const;
};

}  // namespace tarnhold
