/*
 * Lets a bot upgrade its castle, by its own judgement of mana or at a graph's request.
 */
#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

class LogicAITactic_UpgradeTownHall : public TacticOfType<LogicAIConst::TacticType::upgrade_town_hall> {
public:
    void analyze() override;
    bool analyzeCustom() override;
    bool analyzeReserver() override;
    Command makeCommand() override;
};

}  // namespace tarnhold
