#pragma once

#include "match/ai/commands/LogicAICommand.h"

// Commands that play the card in the slot i_value at the position p_value.

namespace tarnhold {

class LogicAICommand_Spawn_Unit : public CommandOfType<LogicAIConst::CommandType::spawn_unit> {
    bool checkExecuteCondition() const override;
    void execute() override { spawnNear(cardAt(_param.i_value), _param.p_value); }
};

class LogicAICommand_Use_Spell : public CommandOfType<LogicAIConst::CommandType::use_spell> {
    bool checkExecuteCondition() const override;
    void execute() override { castAt(cardAt(_param.i_value), _param.p_value); }
};

// A squad, one entry after the other, each as soon as it can be paid.
class LogicAICommand_Spawn_Unit_Multi : public CommandOfType<LogicAIConst::CommandType::spawn_unit_multi> {
public:
    void setParamList(LogicAICommand_ParamList list) override;
    bool doStep() override;
    bool IsRunning() const { return _is_running; }

protected:
    // As long as a hand needs, and longer to another card.
    virtual int delayBetween(const LogicAICommand_Param& last, const LogicAICommand_Param& next) const;

private:
    void spawnNext();

    std::size_t _cur_spawn_index = 0;
    int _delay = 0;
    bool _is_running = false;
};

class LogicAICommand_DragAndSpawn_Unit
    : public CommandOfType<LogicAIConst::CommandType::drag_spawn_unit, LogicAICommand_Spawn_Unit_Multi> {
    int delayBetween(const LogicAICommand_Param&, const LogicAICommand_Param& next) const override {
        return next.i_value2;
    }
};

}  // namespace tarnhold
