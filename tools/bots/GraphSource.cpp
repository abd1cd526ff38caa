/*
 * Turns a graph written as JSON into the nodes, connection points and lines of a StorageData. The
 * walk is recursive: a step is told which node follows it, adds its own nodes to the builder's one
 * graph and answers the node where it begins, for the step before it to connect to. So the steps
 * "BuildMine", "DelayFrame 2" make start 1, end 2, DelayFrame 3 and BuildMine 4, with lines from 3
 * to 2, 4 to 3 and 1 to 4. Names become numbers through AIConst on the way, and an unknown one
 * ends the walk with a SourceError.
 */
#include "bots/GraphSource.h"

#include <algorithm>

#include "core/text/Format.h"
#include "core/text/Pieces.h"
#include "match/ai/graph/AIConst.h"
#include "packer/TableSource.h"

namespace tarnhold::bots {
namespace {

using NodeType = AINode::AINodeType;
using packer::SourceError;

// Null if the value holds another type. The pointer leads into the value and lives no longer than
// it.
template <class T>
const T* as(const JsonValue& value) {
    return std::get_if<T>(&value.content);
}

// One value counts as a list of one.
JsonValue::List listOf(const JsonValue& value) {
    // The list sits behind a shared pointer inside the variant, hence two dereferences. A null
    // gives an empty list, so a null "do" or "else" adds no nodes.
    if (const auto* list = as<Shared<JsonValue::List>>(value)) return **list;
    return as<std::monostate>(value) ? JsonValue::List() : JsonValue::List{value};
}

// Checks names, not presence: a misspelt "esle" throws, while a missing member is left to the
// caller. The answer refers into the value, which must outlive it.
const JsonValue::Map& membersOf(const JsonValue& value, std::initializer_list<std::string_view> known) {
    const auto* members = as<Shared<JsonValue::Map>>(value);
    if (!members) throw SourceError("a step is a text or an object");
    for (const auto& [name, member] : **members)
        if (std::ranges::count(known, name) == 0) throw SourceError("\"" + name + "\" is out of place");
    return **members;
}

std::string textOf(const JsonValue& value) {
    if (const auto* whole = as<std::int64_t>(value)) return numberText(*whole);
    if (const auto* real = as<double>(value)) return numberText(*real);
    if (const auto* text = as<std::string>(value)) return *text;
    throw SourceError("a text or a number is missing");
}

int named(std::string_view names, const std::string& name) {
    const int number = AIConst::numberOf(names, name);
    if (number == -1) throw SourceError("there is no \"" + name + "\"");
    return number;
}

// The symbols of a file say what the right side is to the left one.
int symbolOf(const std::string& sign) {
    using namespace AIConst::ConditionSymbol;
    // The table is turned round: "AI_Mana >= 80" is stored as LessEqual, because 80 is less than
    // or equal to AI_Mana.
    static const OrderedMap<std::string, int> symbols{{"==", Equal}, {"!=", NotEqual},   {">=", LessEqual},
                                                      {">", Less},   {"<=", GreatEqual}, {"<", Great}};
    if (const int* symbol = symbols.find(sign)) return *symbol;
    throw SourceError("\"" + sign + "\" compares nothing");
}

void setOperand(const std::string& word, int& type, std::string& input, int& state_value) {
    // A number such as 80 stays text in the input; another word must be a GameStateValue name and
    // is stored as its number.
    type = decimalIn<double>(word) ? AIConst::ConditionType::InputValue : AIConst::ConditionType::StateValue;
    if (type == AIConst::ConditionType::InputValue)
        input = word;
    else
        state_value = named(AIConst::GameStateValue::names, word);
}

// Builds from the end: each operation takes the node that comes next, and answers its own first one.
class GraphBuilder {
public:
    StorageData build(const JsonObject& source) {
        const JsonValue::Map& members = *source.getMap();
        // Called for its check alone; the answer isn't used.
        membersOf(source, {"pause", "do"});
        AINode& start = add(NodeType::Start, "start");
        start._process_input = textOf(members.get("pause", 0));
        connect(start, steps(members.get("do"), add(NodeType::End, "end")));
        return std::move(_graph);
    }

private:
    AINode& steps(const JsonValue& source, AINode& next) {
        const JsonValue::List list = listOf(source);
        AINode* first = &next;
        // A step needs the node of its successor, so the last one is built first. An empty list
        // answers next itself, and whoever connects to it skips straight on.
        for (auto at = list.rbegin(); at != list.rend(); ++at) first = &step(*at, *first);
        return *first;
    }

    AINode& step(const JsonValue& source, AINode& next) {
        if (const auto* text = as<std::string>(source)) return process(*text, next);
        const JsonValue::Map& members = membersOf(source, {"if", "do", "else", "first", "draw"});
        // The second check allows "draw" alone, so a draw beside an "if" is refused.
        if (members.contains("draw")) return draw(listOf(membersOf(source, {"draw"}).get("draw")), next);
        if (!members.contains("first")) return rule(members, next, steps(members.get("else"), next));
        const JsonValue::List rules = listOf(membersOf(source, {"first"}).get("first"));
        AINode* otherwise = &next;
        // With rules A and B, B is built first. A failed test of A leads to B, while the end of
        // A's steps leads to next and passes B by. A rule without tests always runs its steps once
        // it is reached.
        for (auto at = rules.rbegin(); at != rules.rend(); ++at)
            otherwise = &rule(membersOf(*at, {"if", "do"}), next, *otherwise);
        return *otherwise;
    }

    AINode& rule(const JsonValue::Map& source, AINode& next, AINode& otherwise) {
        const JsonValue::List tests = listOf(source.get("if"));
        AINode* first = &steps(source.get("do"), next);
        // YES leads to the test behind it and NO to the same otherwise for each test, so one
        // failure is enough to leave the chain.
        for (auto at = tests.rbegin(); at != tests.rend(); ++at) first = &test(textOf(*at), *first, otherwise);
        return *first;
    }

    AINode& test(const std::string& text, AINode& yes, AINode& no) {
        const std::vector<std::string> words = piecesOf(text, ' ');
        if (words.size() != 3) throw SourceError("\"" + text + "\" is no test");
        AINode& node = add(NodeType::Select_By_Condition, text);
        node._selected_con_symbol = symbolOf(words[1]);
        if (words[0] == "AIState") {
            node._selected_con_left = AIConst::ConditionType::AIState;
            // Here the right side holds the number of the state itself, whereas below it holds the
            // kind of operand.
            node._selected_con_right = named(AIConst::AIState::names, words[2]);
        } else {
            setOperand(words[0], node._selected_con_left, node._selected_con_input_left,
                       node._selected_con_state_value_left);
            setOperand(words[2], node._selected_con_right, node._selected_con_input_right,
                       node._selected_con_state_value_right);
        }
        connect(node, yes, "YES");
        connect(node, no, "NO");
        return node;
    }

    AINode& draw(const JsonValue::List& ways, AINode& next) {
        AINode& node = add(NodeType::Select_By_Prob, "draw");
        for (const JsonValue& way : ways) {
            const JsonValue::Map& members = membersOf(way, {"chance", "do"});
            // One chance that is a name changes the kind of the whole node. Each chance travels as
            // the label of its line, and a way without steps leads straight to next.
            if (as<std::string>(members.get("chance"))) node.node_type = NodeType::Select_By_Prob_Config;
            connect(node, steps(members.get("do"), next), textOf(members.get("chance")));
        }
        return node;
    }

    AINode& process(const std::string& text, AINode& next) {
        const std::vector<std::string> words = piecesOf(text, ' ');
        if (words.size() > 2) throw SourceError("\"" + text + "\" has more than one parameter");
        AINode& node = add(NodeType::Process, text);
        node._selected_process = named(AIConst::ProcessType::names, words.front());
        if (node._selected_process == AIConst::ProcessType::ChangeAIState)
            node._selected_ai_state = named(AIConst::AIState::names, words.back());
        else if (words.size() == 2)
            node._process_input = words.back();
        connect(node, next);
        return node;
    }

    AINode& add(int type, const std::string& description) {
        // Shared pointers keep the references that are passed around valid while the list grows.
        const Shared<AINode> node = _graph.nodes.emplace_back(makeShared<AINode>());
        node->id = static_cast<int>(_graph.nodes.size());
        node->node_type = type;
        node->str_desc = description;
        // This must stay the first point of a node: connect() takes front() as the end of a line.
        addPoint(*node, AIConnectionPointType::In);
        return *node;
    }

    AIConnectionPoint& addPoint(AINode& node, int type) {
        const auto point = _graph.connection_points.emplace_back(makeShared<AIConnectionPoint>());
        point->Init(node, static_cast<int>(node.list_point.size()), type);
        return *node.list_point.emplace_back(point);
    }

    void connect(AINode& from, const AINode& to, const std::string& label = "0") {
        AIConnectionPoint& out = addPoint(from, AIConnectionPointType::Out);
        out.text_value = label;
        _graph.connection_lines.push_back(makeShared<AIConnection>(AIConnection::between(out, *to.list_point.front())));
        _graph.connection_lines.back()->id_connection = static_cast<int>(_graph.connection_lines.size());
    }

    StorageData _graph;
};

}  // namespace

StorageData compileGraph(const JsonObject& source) {
    return GraphBuilder().build(source);
}

}  // namespace tarnhold::bots
