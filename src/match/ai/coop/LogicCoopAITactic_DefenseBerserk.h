#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// A line in front of the castle, of units that survive the berserk boss's blows.
class LogicCoopAITactic_DefenseBerserk : public TacticOfType<LogicAIConst::TacticType::coop_defense_berserk> {
public:
    bool analyzeCustom() override { return want(hasMana()); }
    Command makeCommand() override;

private:
    // that have more hit points than this
    Cards getSpawnCards(IntFloat damage) const;
    int calcUseMana(const LogicActor& boss) const;
    ParamList buildSpawnCards(const Cards& cards, int total_mana) const;
};

}  // namespace tarnhold
