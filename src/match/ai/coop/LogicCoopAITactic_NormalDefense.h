#pragma once

#include "match/ai/coop/LogicCoopAIModule.h"
#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// One counter to the worst threat of the worst lane, and the hero beside it.
class LogicCoopAITactic_NormalDefense : public TacticOfType<LogicAIConst::TacticType::coop_defense_group> {
public:
    bool analyzeCustom() override { return want(hasMana()); }
    Command makeCommand() override;

private:
    Cards counterCards(int kind) const;
    Card getSelectCard(const LogicActorList& targets, const ai::ByKind<int>& scores) const;
    IntVector2 cellAgainst(const LogicActor& target, const LogicMatchCard& card) const;
};

}  // namespace tarnhold
