#pragma once

#include "match/ai/coop/LogicCoopAIModule.h"
#include "match/ai/module/SpawnCardData.h"
#include "match/ai/tactics/army/Deployment.h"

namespace tarnhold {

// Pays for what each lane's defenders leave open, kind by kind, with the cards of the hand that counter it.
class LogicCoopAITactic_CoopDefense : public TacticOfType<LogicAIConst::TacticType::coop_normal_defanse> {
public:
    // Which opponents count: see LogicCoopAIFieldStatus_Cell.
    void setupState(int state) { _state = state; }
    bool analyzeCustom() override { return want(hasMana()); }
    Command makeCommand() override;

private:
    using Plan = std::vector<SpawnCardData>;

    LogicCoopAIModule& partner() const { return LogicCoopAIModule::of(*_owner); }
    Cards candidates() const;
    ai::ByKind<int> budgetFor(ai::ByKind<int> scores, int total_score) const;
    int manaFor(const LogicMatchCard& card, const ai::ByKind<int>& budget) const;
    static ai::CardShares getRealSpawnCardList(Plan plan, int budget);
    void buildSpawnCards(ParamList& list, const LogicCoopAIFieldStatus_Cell& lane, const ai::CardShares& units) const;
    ai::SpawnCurve getSpawnPosition(const LogicActor& target, const LogicMatchCard& card) const;

    int _state = AIConst::ProcessType::Coop_NormalDefense;
};

}  // namespace tarnhold
