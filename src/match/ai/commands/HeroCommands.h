#pragma once

#include "match/ai/commands/LogicAICommand.h"

// The hero's skills, and the bot's feelings.

namespace tarnhold {

class LogicAICommand_Return : public CommandOfType<LogicAIConst::CommandType::return_to_townhall> {
    bool isWorthRetrying() const override { return false; }
    bool checkExecuteCondition() const override;
    void execute() override;
};

class LogicAICommand_CancelReturn : public CommandOfType<LogicAIConst::CommandType::cancel_return> {
    bool checkExecuteCondition() const override;
    void execute() override;
};

// At the position p_value, if the skill needs one. It doesn't wait for the hero.
class LogicAICommand_Hero_ActiveSkill : public CommandOfType<LogicAIConst::CommandType::hero_activeskill> {
    bool doStep() override;
    bool checkExecuteCondition() const override;
    void execute() override;
};

// With an i_value of 0 a basic emotion, otherwise the one emoticon that this bot likes.
class LogicAICommand_Use_Emoticon : public CommandOfType<LogicAIConst::CommandType::use_emoticon> {
    void execute() override;

    int _register_emotion = -1;
};

}  // namespace tarnhold
