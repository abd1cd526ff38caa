#pragma once

#include "match/ai/status/LogicAIFieldStatus_Defense.h"
#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold {

// Pays for what each lane's defenders leave open, kind by kind, with the cards that counter it.
class LogicAITactic_NewDefense : public TacticOfType<LogicAIConst::TacticType::new_defense> {
public:
    bool analyzeCustom() override { return want(_owner->getAIFieldStatusDefense() && hasMana()); }
    Command makeCommand() override;

private:
    ai::ByKind<int> calcUseMana(ai::ByKind<int> scores, int total_score) const;
    ai::CardShares calcUseCards(const ai::ByKind<int>& mana) const;
    void buildSpawnCards(ParamList& list, const ai::BotLane& lane, const ai::CardShares& units) const;
    ai::SpawnCurve getSpawnPosition(const LogicActor& target, const LogicMatchCard& attacker) const;
    void SortToParamList(ParamList& list) const;
};

}  // namespace tarnhold
