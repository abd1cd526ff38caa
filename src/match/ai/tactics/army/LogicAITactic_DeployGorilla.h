#pragma once

#include "match/ai/tactics/LogicAITactic.h"

namespace tarnhold {

// Keeps up to three wall breakers in front of the opponent's foremost building: the richer the bot, the more.
class LogicAITactic_DeployGorilla : public TacticOfType<LogicAIConst::TacticType::deploy_gorilla> {
public:
    bool analyzeCustom() override;
    Command makeCommand() override;

private:
    int caclSpawnGorilla() const;
};

}  // namespace tarnhold
