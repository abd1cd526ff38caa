#pragma once

#include "match/ai/commands/LogicAICommand.h"

// Commands that build, unlock and upgrade.

namespace tarnhold {

// On the cell p_value, or not at all.
class LogicAICommand_Build_Mine : public CommandOfType<LogicAIConst::CommandType::build_mine> {
    bool checkExecuteCondition() const override;
    void execute() override;
};

// Near the cell p_value.
class LogicAICommand_Build_Camp : public CommandOfType<LogicAIConst::CommandType::build_camp> {
    bool checkExecuteCondition() const override;
    void execute() override;
};

// Towers are played like units; this is done at once.
class LogicAICommand_Build_Tower : public CommandOfType<LogicAIConst::CommandType::build_tower> {
    bool checkExecuteCondition() const override { return false; }
    bool doStep() override { return true; }
};

// The card with the id i_value.
class LogicAICommand_Unlock_Unit : public CommandOfType<LogicAIConst::CommandType::unlock_unit> {
public:
    static bool isFullSlot(const LogicMatchCardDeck& deck);
    bool IsAlreadyUnit() const;

private:
    bool doStep() override { return isFullSlot(deck()) || LogicAICommand::doStep(); }
    bool isWorthRetrying() const override { return !IsAlreadyUnit(); }
    bool checkExecuteCondition() const override;
    void execute() override;
};

class LogicAICommand_Upgrade_TownHall : public CommandOfType<LogicAIConst::CommandType::upgrade_townhall> {
public:
    // Of the next tier; 0 when there is none.
    static int upgradeCost(int tier);

private:
    bool doStep() override;
    bool checkExecuteCondition() const override;
    void execute() override;
};

// The co-op ability with the id i_value.
class LogicAICommand_SelectAbility : public CommandOfType<LogicAIConst::CommandType::coop_select_ability> {
    void execute() override;
};

}  // namespace tarnhold
