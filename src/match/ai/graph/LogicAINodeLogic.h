#pragma once

#include <map>
#include <memory>
#include <string>

#include "match/ai/graph/StorageData.h"
#include "match/ai/module/LogicAIModule.h"

namespace tarnhold {

// One behaviour graph on its way. Choices take a rendered frame each; a process node hands a tactic to the module and
// waits until that has done its work. Game-state values are computed whenever a condition asks.
class LogicAINodeLogic : public std::enable_shared_from_this<LogicAINodeLogic> {
public:
    struct LogicAINodeInfo {
        struct Next {
            LogicAINodeInfo* child;
            std::string label;  // of the edge
        };
        Shared<AINode> node;
        std::vector<Next> list_next_node;  // of a condition: first the one for yes
    };

    virtual ~LogicAINodeLogic() = default;

    // An error for a text that is no graph. What breaks the rules of graphs is logged and left out.
    void LoadAIData(const std::string& l_name, std::string_view json_data, LogicAIModule& owner);
    void ClearAll();

    // Enters one node at most.
    void ProcessCurNode();
    // none while the walk has to stay
    Ptr<LogicAINodeInfo> GetNextNode();
    // none without a start node
    Shared<AINode> getCurrentNode() const { return _current_node ? _current_node->node : nullptr; }
    void CompleteCurProcess() { _process_ing = false; }
    int getDelayFrame() const { return _delay_frame; }
    void setDelayFrame(int frame) { _delay_frame = frame; }

    // By AIConst::GameStateValue; 0 for an unknown one.
    virtual float GetGameStateValue(int value_type) const;
    LogicAIModule& getOwnerModule() const { return *_owner_module; }
    LogicMatchBrain& getOwnerBrain() const { return _owner_module->getOwner(); }

    std::string logic_name;

protected:
    // What a process node does. One that hands nothing over and doesn't complete stays busy for good.
    virtual void act(const AINode& node);
    template <class T>
    T& enqueueAITactic() {
        const Shared<T> tactic = take<T>();
        _owner_module->getAIQueue().push_back(tactic);
        return *tactic;
    }

private:
    void load(const StorageData& data);
    bool link(const StorageData& data, const AIConnection& edge);

    void Process(const AINode& node);
    void RePlayLogic();
    Ptr<LogicAINodeInfo> drawChild();
    bool holds(const AINode& condition) const;
    float operand(int type, const std::string& input, int state_value) const;
    void CheckValue_WithLeftRight(float& left, float& right) const;

    template <class T>
    Shared<T> take() {
        const Shared<T> tactic = _owner_module->takeTactic<T>();
        tactic->setLogicOwner(shared_from_this());
        return tactic;
    }
    template <class T>
    T& addReserveAITactic() {
        const Shared<T> tactic = take<T>();
        _owner_module->addReserveTactic(tactic);
        return *tactic;
    }
    void returnUnits(int intruders);
    void cancelReturn(int waits);
    void delay(float seconds);

    Ptr<LogicAIModule> _owner_module;
    std::map<int, LogicAINodeInfo> _dic_ai_node;
    Ptr<LogicAINodeInfo> _current_node;
    Ptr<LogicAINodeInfo> _start_node;
    bool _process_ing = false;        // waiting for a tactic, a delay, or the pause before the next round
    int _delay_frame = 0;             // after which a delay is over
    int _replay_logic_frame = 0;      // length of the pause
    int _next_replay_frame = 0;       // after which it is over
    int _applyed_process_frame = -1;  // up to which a process node stays in any case
};

}  // namespace tarnhold
