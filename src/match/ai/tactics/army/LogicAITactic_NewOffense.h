#pragma once

#include "match/ai/status/LogicAIFieldStatus_Offense.h"
#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold {

// Attacks the district of a forward building: first with counters to what stands there, then with whatever weighs.
class LogicAITactic_NewOffense : public TacticOfType<LogicAIConst::TacticType::new_offnse> {
public:
    bool analyzeCustom() override { return want(_owner->getAIFieldStatusOffense() && hasMana()); }
    Command makeCommand() override;

    // -1 when there is none
    int selectTargetCell() const;
    // It grows with the opponent's army and towers, and shrinks with the bot's own army.
    static int calcUseMana(const LogicAINodeLogic& logic);

private:
    // The free cells of a row.
    struct Span {
        int row = 0, first = 0, last = 0, count = 0;
    };

    ai::CardShares calcUseCards(const ai::ByKind<int>& scores, int use_mana) const;
    // From the front to the back; none without any territory.
    std::optional<std::pair<int, int>> getTargetHeights() const;
    Span widestSpan(const LogicMatchCard& probe, std::pair<int, int> rows, int first_column, int last_column) const;
    void buildSpawnCards(ParamList& list, const ai::CardShare& units, const Span& span) const;
};

}  // namespace tarnhold
