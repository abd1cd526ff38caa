#pragma once

#include <vector>

#include "core/math/IntVector.h"
#include "match/Forward.h"
#include "match/ai/module/LogicAIConst.h"

namespace tarnhold {

class LogicPlayEventMaker_AI;

struct LogicAICommand_Param {
    int i_value = 0;     // a card's slot (-1: the hero), an actor's id or a switch
    IntVector2 p_value;  // a cell, or a position in whole field units
    int i_value2 = 0;    // frames to wait before this entry of a dragged squad

    static LogicAICommand_Param Create(int i_value, IntVector2 p_value = {}) { return {i_value, p_value, 0}; }
    static LogicAICommand_Param Create(IntVector2 p_value) { return {0, p_value, 0}; }
};
using LogicAICommand_ParamList = std::vector<LogicAICommand_Param>;

// One action of a player, tried in every frame until it is issued. The maker may still refuse it, unnoticed.
class LogicAICommand {
public:
    virtual ~LogicAICommand() = default;
    virtual int getType() const = 0;
    virtual void init(LogicAIModule& owner);

    void setParam(const LogicAICommand_Param& param) { _param = param; }
    virtual void setParamList(LogicAICommand_ParamList list) { _param_list = std::move(list); }
    const LogicAICommand_Param& getParam() const { return _param; }
    const LogicAICommand_ParamList& getParamList() const { return _param_list; }

    // Whether it is done.
    virtual bool doStep();
    // One that isn't loses its slot at its first failure.
    virtual bool isWorthRetrying() const { return true; }
    virtual bool checkExecuteCondition() const { return true; }

protected:
    virtual void execute() {}

    bool checkMana(int cost) const;
    LogicMatchCardDeck& deck() const;
    LogicPlayEventMaker_AI& maker() const;
    // none for an empty slot
    Shared<LogicMatchCard> cardAt(int index) const;
    // At the nearest place where the card may stand, if there is one.
    void spawnNear(const Shared<LogicMatchCard>& card, IntVector2 position) const;
    void castAt(const Shared<LogicMatchCard>& spell, IntVector2 position) const;

    Ptr<LogicAIModule> _owner;
    LogicAICommand_Param _param;
    LogicAICommand_ParamList _param_list;
};

template <int Type, class Base = LogicAICommand>
class CommandOfType : public Base {
public:
    static constexpr int type = Type;
    int getType() const override { return type; }
};

}  // namespace tarnhold
