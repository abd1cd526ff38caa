#pragma once

#include "match/ai/tactics/army/LogicAITactic_Basic.h"

namespace tarnhold {

// Sends a squad against the buildings of one flank: by roles, or for a graph by the weights of its cards.
class LogicAITactic_Offense : public TacticOfType<LogicAIConst::TacticType::offense, LogicAITactic_Basic> {
public:
    void init(LogicAIModule& owner) override;
    void analyze() override;
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    void BuildOffenseSquard(ParamList& list);
    void buildByRoles(ParamList& list, int mana) const;
    void buildByWeights(ParamList& list, int mana);
    Card PickAny(int mana_max) const;
    int countOf(const ParamList& list, const LogicMatchCard& card, int mana) const;
    int BuildDragSpawn(ParamList& list, const LogicMatchCard& card, int mana, int total_spawn_count) override;

    // What a squad must be worth against an opponent of the first tier, and of any other.
    int attack_min_mana_tier1 = 0;
    int attack_min_mana = 0;
};

}  // namespace tarnhold
