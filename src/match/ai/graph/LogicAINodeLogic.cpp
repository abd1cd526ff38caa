/*
 * Walks a behaviour graph, by at most one node per call of ProcessCurNode. load fills the node map
 * and links the children; after that GetNextNode chooses a way and Process enters the node.
 * Entering a process node raises _process_ing, which holds the walk there, while act hands out a
 * tactic or changes a setting at once. An End node either removes the graph or sends the walk back
 * to the start node for a pause.
 */
#include "match/ai/graph/LogicAINodeLogic.h"

#include "core/base/Log.h"
#include "core/text/Format.h"
#include "match/ai/graph/JSONSerializer.h"
#include "match/ai/module/LogicAIManager.h"
#include "match/ai/tactics/HeroTactics.h"
#include "match/ai/tactics/LogicAITactic_UseSpell.h"
#include "match/ai/tactics/SimpleTactics.h"
#include "match/ai/tactics/army/LogicAITactic_Defense.h"
#include "match/ai/tactics/army/LogicAITactic_DeployGorilla.h"
#include "match/ai/tactics/army/LogicAITactic_EarlyRush.h"
#include "match/ai/tactics/army/LogicAITactic_NewDefense.h"
#include "match/ai/tactics/army/LogicAITactic_NewOffense.h"
#include "match/ai/tactics/army/LogicAITactic_Offense.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildCamp.h"
#include "match/ai/tactics/economy/LogicAITactic_BuildMine_ForLogic.h"
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit.h"
#include "match/ai/tactics/economy/LogicAITactic_UnlockUnit_ForLogic.h"
#include "match/ai/tactics/economy/LogicAITactic_UpgradeTownHall.h"

namespace tarnhold {
namespace {

using NodeType = AINode::AINodeType;

// link uses this as well, to refuse a second edge to the same child.
bool isRandomChoice(const AINode& node) {
    return node.node_type == NodeType::Select_By_Prob || node.node_type == NodeType::Select_By_Prob_Config;
}

// With left 3 and right 5, Great and GreatEqual hold. An unknown symbol doesn't hold, so the walk
// takes the second way.
bool compare(float left, int symbol, float right) {
    using namespace AIConst::ConditionSymbol;
    switch (symbol) {
        case Equal:
            return left == right;
        case NotEqual:
            return left != right;
        case LessEqual:
            return right <= left;
        case Less:
            return right < left;
        case GreatEqual:
            return right >= left;
        case Great:
            return right > left;
        default:
            return false;
    }
}

// Units hidden by fog or not to be picked don't count, so the two users below react to what the
// team can see.
LogicActorList intrudersSeenBy(const LogicMatchBrain& brain) {
    return ai::allThat(brain.getField().getOpponentActorList(brain.getTeamType()), [&](const LogicActor* actor) {
        return (actor->isCharacter() || actor->isHero()) && actor->canPick() &&
               actor->isFogRevealed(brain.getTeamType()) && ai::isOnOwnSide(ai::cellOf(*actor));
    });
}

// Whether the armies have passed each other: two thirds of its own are in the opponent's half.
bool isArmyAway(const LogicMatchBrain& brain) {
    constexpr int army = 4;
    int here = 0, away = 0;
    // The list holds the whole team's actors, so the owner check keeps a partner's units out of
    // the count.
    for (const LogicActor* actor : brain.getField().getActorList(brain.getTeamType()))
        if (actor->canReturn() && actor->getOwnerBrain().get() == &brain)
            ++(ai::isOnOwnSide(ai::cellOf(*actor)) ? here : away);
    // 4 away and 2 here is enough; 5 away and 3 here is not, since 5 < 6. With 3 away it fails
    // whatever is here.
    return away >= army && away >= 2 * here;
}

// Whether half of those who have been called home see somebody to fight there.
bool isArmyBack(const LogicMatchBrain& brain) {
    constexpr int sight = 9;
    const LogicActorList intruders = intrudersSeenBy(brain);
    const auto sees = [&](const LogicActor* actor) {
        return std::ranges::any_of(intruders, [&](const LogicActor* intruder) {
            return IntVector2::Distance(ai::cellOf(*actor), ai::cellOf(*intruder)) < sight;
        });
    };
    const LogicActorList army = ai::allThat(
        brain.getField().getActorList(brain.getTeamType()),
        [&](const LogicActor* actor) { return actor->canCancelReturn() && actor->getOwnerBrain().get() == &brain; });
    // Of 5 units, 3 have to see an intruder, as 2 * 2 < 5. Without the check for an empty army, 0
    // >= 0 would hold.
    return !army.empty() && 2 * std::ranges::count_if(army, sees) >= std::ssize(army);
}

}  // namespace

// ---- loading

void LogicAINodeLogic::LoadAIData(const std::string& l_name, std::string_view json_data, LogicAIModule& owner) {
    // Owner and name come first, because load needs them for its timer and its log. A text that
    // doesn't parse throws before load clears the old nodes.
    _owner_module = &owner;
    logic_name = l_name;
    load(JSONSerializer::FromJsonStorageData(json_data));
}

void LogicAINodeLogic::load(const StorageData& data) {
    ClearAll();
    int flaws = 0;
    for (const auto& node : data.nodes) {
        // Of two nodes with the same id the first stays, and the other counts as a flaw. Children,
        // _current_node and _start_node point at the map's entries, so these must stay in place
        // while the graph is walked.
        const auto [entry, is_new] = _dic_ai_node.try_emplace(node->id, LogicAINodeInfo{node, {}});
        flaws += !is_new;
        if (is_new && node->node_type == NodeType::Start) _current_node = _start_node = &entry->second;
    }
    // Edges wait until each node is in the map, since link looks up both ends there.
    for (const auto& edge : data.connection_lines) flaws += !link(data, *edge);
    if (flaws > 0) logError(formatText("AI graph {0}: {1} nodes and edges are left out", logic_name, flaws));
    if (!_start_node) return logError("AI graph " + logic_name + ": there is no start node");
    // The start node's input is the pause in seconds before a replay. Text without a number reads
    // as 0.
    _replay_logic_frame = _owner_module->getTimer().timeToFrame(AIConst::numberIn(_start_node->node->_process_input));
}

bool LogicAINodeLogic::link(const StorageData& data, const AIConnection& edge) {
    const auto pointOf = [&](int key) {
        constexpr int ids = AIConnectionPoint::ids_of_a_node;
        // An edge names a point by node id * ids + point number. If ids were 10, key 42 would be
        // point 2 of node 4.
        return _dic_ai_node.contains(key / ids) ? data.FindConnectionPoint(key / ids, key % ids) : nullptr;
    };
    const auto out = pointOf(edge.id_start), in = pointOf(edge.id_end);
    if (!out || !in) return false;
    auto& [parent, children] = _dic_ai_node.at(out->owner_id);
    LogicAINodeInfo* child = &_dic_ai_node.at(in->owner_id);
    // A second edge to the same child would give it a second share of the roll.
    if (isRandomChoice(*parent) && std::ranges::count(children, child, &LogicAINodeInfo::Next::child) > 0) return false;
    // YES goes to the front, so GetNextNode can take child 0 for yes and child 1 for no, whatever
    // the order of edges in the file.
    const bool is_yes = parent->node_type == NodeType::Select_By_Condition && out->text_value == "YES";
    children.insert(is_yes ? children.begin() : children.end(), {child, out->text_value});
    return true;
}

void LogicAINodeLogic::ClearAll() {
    // These point into the map, so they are reset along with it.
    _current_node = _start_node = nullptr;
    _dic_ai_node.clear();
}

// ---- the walk

void LogicAINodeLogic::ProcessCurNode() {
    if (!_current_node) return;
    if (_process_ing) {
        // This ends the pause of a replay. The call that lowers the flag still returns, and the
        // walk goes on with the next one.
        if (_current_node == _start_node && _owner_module->getFrame() > _next_replay_frame) _process_ing = false;
        return;
    }
    const Ptr<LogicAINodeInfo> next = GetNextNode();
    // With no way to go the walk stays where it is, so a condition is checked again, or a choice
    // drawn again, on the next call.
    if (!next || next == _current_node) return;
    // Has to be set before Process: an End node moves _current_node back to the start, and a later
    // assignment would undo that.
    _current_node = next;
    const Shared<AINode> node = next->node;  // which may end the graph
    Process(*node);
}

Ptr<LogicAINodeLogic::LogicAINodeInfo> LogicAINodeLogic::GetNextNode() {
    const auto& [node, children] = *_current_node;
    if (isRandomChoice(*node)) return drawChild();
    if (node->node_type == NodeType::End) return nullptr;
    // A process entered in frame 100 has 101 as its applied frame, so the walk can leave it from
    // frame 102 on, even if it was completed at once.
    if (node->node_type == NodeType::Process && _applyed_process_frame >= _owner_module->getFrame())
        return _current_node;
    const std::size_t way = node->node_type == NodeType::Select_By_Condition && !holds(*node) ? 1 : 0;
    return way < children.size() ? children[way].child : nullptr;
}

// Returns none when the weights don't reach the roll.
Ptr<LogicAINodeLogic::LogicAINodeInfo> LogicAINodeLogic::drawChild() {
    const auto& [node, children] = *_current_node;
    float roll = Util::RangeRandom(0, 1);
    for (const auto& [child, label] : children) {
        // With weights 0.3 and 0.7, a roll of 0.5 drops to 0.2 and then below 0, so the second
        // child is taken. A label without a number weighs 1 and takes all that is left.
        roll -= node->node_type == NodeType::Select_By_Prob ? AIConst::numberIn(label, 1)
                                                            : _owner_module->getAIManager().GetConfigValue(label);
        if (roll > 0) continue;
        // Kept for later conditions of type NodeResult, which compare the id of the child drawn
        // here.
        node->result_node = child->node->id;
        return child;
    }
    return nullptr;
}

bool LogicAINodeLogic::holds(const AINode& node) const {
    // When the left side is the AI state, _selected_con_right holds a state's number instead of a
    // condition type, so operand must not read it.
    float left = static_cast<float>(_owner_module->getAIState()), right = static_cast<float>(node._selected_con_right);
    if (node._selected_con_left != AIConst::ConditionType::AIState) {
        left = operand(node._selected_con_left, node._selected_con_input_left, node._selected_con_state_value_left);
        right = operand(node._selected_con_right, node._selected_con_input_right, node._selected_con_state_value_right);
    }
    // Comes after both sides are read, as either may be a mark that the other one resolves.
    CheckValue_WithLeftRight(left, right);
    return compare(left, node._selected_con_symbol, right);
}

float LogicAINodeLogic::operand(int type, const std::string& input, int state_value) const {
    using namespace AIConst::ConditionType;
    if (type == InputValue) return AIConst::numberIn(input);
    if (type == StateValue) return GetGameStateValue(state_value);
    // For NodeResult the input is the id of the choosing node. An unknown id gives 0, as does a
    // side with nothing selected.
    const auto chooser = type == NodeResult ? _dic_ai_node.find(AIConst::integerIn(input)) : _dic_ai_node.end();
    return chooser == _dic_ai_node.end() ? 0 : static_cast<float>(chooser->second.node->result_node);
}

// "Whichever card they hold" equals the other side when the player holds that card.
void LogicAINodeLogic::CheckValue_WithLeftRight(float& left, float& right) const {
    const auto match = [&](float& mark, float card) {
        // The mark is 1000000 plus the state value's number. Floats hold whole numbers exactly up
        // to 16777216, so the subtraction gives back exactly that number.
        const float value_type = mark - AIConst::GameState_BasicRefValue;
        Ptr<LogicMatchBrain> holder;
        if (value_type == int{AIConst::GameStateValue::AI_UnlockCard_ID}) holder = &getOwnerBrain();
        if (value_type == int{AIConst::GameStateValue::User_UnlockCard_ID}) holder = _owner_module->getUserBrain();
        // Overwriting the mark makes both sides equal, so Equal holds. If the card isn't held, the
        // mark stays as it is.
        if (holder && holder->getCardDeck().FindCard(toInt32(card))) mark = card;
    };
    match(left, right);
    match(right, left);
}

// ---- entering a node

void LogicAINodeLogic::Process(const AINode& node) {
    if (node.node_type == NodeType::End) {
        // A pause shorter than one frame means that the graph runs once. No member is touched
        // after the removal, here or in ProcessCurNode.
        _replay_logic_frame < 1 ? _owner_module->getAIManager().RemoveNodeLogic(*this) : RePlayLogic();
    } else if (node.node_type == NodeType::Process) {
        _applyed_process_frame = _owner_module->getFrame() + 1;
        // Raised before act, because act may complete the process within the same call; raised
        // afterwards, the flag would hold the walk again.
        _process_ing = true;
        act(node);
    }
}

void LogicAINodeLogic::RePlayLogic() {
    _process_ing = true;
    // At frame 100 with a pause of 50 this is 150, and the flag drops from frame 151 on. The sum
    // is made in double, which holds each 32-bit frame number exactly.
    _next_replay_frame = toInt32(static_cast<double>(_owner_module->getFrame()) + _replay_logic_frame);
    _current_node = _start_node;
}

void LogicAINodeLogic::act(const AINode& node) {
    using namespace AIConst::ProcessType;
    // Text that holds no number gives 0, which the cases below treat as no number given.
    const int number = AIConst::integerIn(node._process_input);
    // clang-format off
    switch (node._selected_process) {
        case EarlyRush: enqueueAITactic<LogicAITactic_EarlyRush>(); break;
        case NormalDefense: enqueueAITactic<LogicAITactic_Defense>(); break;
        case NormalOffense: enqueueAITactic<LogicAITactic_Offense>(); break;
        case NewDefense: enqueueAITactic<LogicAITactic_NewDefense>(); break;
        case NewOffense: enqueueAITactic<LogicAITactic_NewOffense>(); break;
        case DeployGorilla: enqueueAITactic<LogicAITactic_DeployGorilla>(); break;
        case DeployHero: enqueueAITactic<LogicAITactic_DeployHero>(); break;
        case UseSpell: enqueueAITactic<LogicAITactic_UseSpell>(); break;
        case UserSepllSeer: enqueueAITactic<LogicAITactic_Scout>(); break;
        case UseEmoticon: enqueueAITactic<LogicAITactic_UseEmoticon>(); break;
        case CancelReturn: cancelReturn(number); break;
        case ReturnUnit: returnUnits(number); break;
        case DelayFrame: delay(AIConst::numberIn(node._process_input)); break;

        case BuildMine: addReserveAITactic<LogicAITactic_BuildMine_ForLogic>(); break;
        case BuildCamp: addReserveAITactic<LogicAITactic_BuildCamp>(); break;
        case UpgradeTier: addReserveAITactic<LogicAITactic_UpgradeTownHall>(); break;
        case RegisterCardLogic: addReserveAITactic<LogicAITactic_UnlockUnit_ForLogic>(); break;
        // clang-format on
        case RegisterUnitCard:
            addReserveAITactic<LogicAITactic_UnlockUnit>().SetUnlockUnit(number, Const::ActorType_Character);
            break;
        case RegisterSpellCard:
            addReserveAITactic<LogicAITactic_UnlockUnit>().SetUnlockUnit(number, Const::ActorType_Spell);
            break;
        case RegisterCard:
            // Without a number the tactic is added with no unit set.
            if (auto& unlock = addReserveAITactic<LogicAITactic_UnlockUnit>(); number != 0)
                unlock.SetUnlockUnit(number, LogicAITactic_UnlockUnit::any_type);
            break;

        case ChangeAIState:
            // The change takes effect at once and leaves no tactic to wait for, so the process is
            // completed right here.
            _owner_module->setAIState(node._selected_ai_state);
            CompleteCurProcess();
            break;
        case ChangeConfig:
            if (_owner_module->getAIManager().changeConfig(number)) CompleteCurProcess();
            break;
        case Surrender:
            _owner_module->getAIManager().RemoveAllAIData();
            _owner_module->getPlayEventMaker().sendSurrender();
            break;
    }
}

// With a number only when so many opponents have come past its army.
void LogicAINodeLogic::returnUnits(int intruders) {
    LogicMatchBrain& brain = getOwnerBrain();
    // With 3, at least three intruders must be seen and the army must be away; otherwise the
    // process completes without a tactic. With 0 neither check is made.
    if (intruders > 0 && (std::ssize(intrudersSeenBy(brain)) < intruders || !isArmyAway(brain)))
        return CompleteCurProcess();
    // The flag is set just when at least one of this brain's own units can go home: not a
    // building, and not held by a provocation. The tactic is queued either way.
    brain.setReturningAILogic(
        std::ranges::any_of(brain.getField().getActorList(brain.getTeamType()), [&](const LogicActor* actor) {
            return !actor->isBuilding() && actor->canReturn() && actor->getOwnerBrain().get() == &brain &&
                   actor->GetBuffCounts(Const::BuffType_Provocation) == 0;
        }));
    enqueueAITactic<LogicAITactic_Return>();
}

// With a number only once the army is where it is needed.
void LogicAINodeLogic::cancelReturn(int waits) {
    // The number works as a switch: 1 and 5 do the same.
    if (waits > 0 && !isArmyBack(getOwnerBrain())) return CompleteCurProcess();
    enqueueAITactic<LogicAITactic_CancelReturn>();
}

void LogicAINodeLogic::delay(float seconds) {
    const LogicTimer& timer = _owner_module->getTimer();
    // The end is an absolute frame: at frame 200, a delay of 50 frames gives 250.
    _delay_frame = toInt32(static_cast<double>(timer.frame) + timer.timeToFrame(seconds));
    _owner_module->getAIDelayTactics().push_back(take<LogicAITactic_Delay>());
}

}  // namespace tarnhold
