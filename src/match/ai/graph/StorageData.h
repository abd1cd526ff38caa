#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "core/base/Fields.h"

// The records of graph and configuration files, and what an editor does with them.

namespace tarnhold {

struct AINode;
struct StorageData;

// On an editor's canvas.
struct AIRect {
    float x = 0, y = 0, width = 0, height = 0;
    FIELDS(AIRect, x, y, width, height)
};

namespace AIConnectionPointType {
inline constexpr int In = 0, Out = 1;
}

// Where edges leave or reach a node.
struct AIConnectionPoint {
    static constexpr int ids_of_a_node = 1000;
    // what an editor offers as weights
    static constexpr std::array _arr_config_key{
        "ai.matchstart_early_rush",        "ai.matchstart_sanctum",
        "ai.matchstart_tier_upgrade",      "ai.matchstart_early_rush_less_mana",
        "ai.matchstart_sanctum_less_mana", "ai.matchstart_tier_upgrade_less_mana"};

    AIRect rect;
    int type = AIConnectionPointType::In;
    int id = 0;
    int owner_id = 0;
    // Of an out point, by its node: a weight, the name of a configured weight, or "YES".
    std::string text_value = "0";
    FIELDS(AIConnectionPoint, rect, type, id, owner_id, text_value)

    int key() const { return owner_id * ids_of_a_node + id; }

    // As the node's next point of that type; the node doesn't list it yet.
    void Init(AINode& node, int id, int type);
    void OnClickSelectConfig(std::string key) { text_value = std::move(key); }
    bool IsFocused(std::string_view name) const { return name == _text_field_name; }
    // After its weight was edited.
    void DivisionValue();
    int type_index() const { return _type_index; }  // from 1
    Ptr<AINode> node_owner() const { return _node_owner; }

private:
    Ptr<AINode> _node_owner;
    int _type_index = 0;
    std::string _text_field_name;
};

struct AINode {
    struct AINodeType {
        static constexpr int Start = 0, End = 1, Select_By_Prob = 2, Select_By_Condition = 3, Process = 4,
                             Select_By_Prob_Config = 5, TypeCount = 6;
    };

    AIRect rect;
    int id = 0;
    int node_type = AINodeType::Start;
    std::string str_desc = "desc";
    int _selected_process = 0;  // the numbers are those of AIConst
    int _selected_ai_state = 0;
    int _selected_con_left = 0;
    int _selected_con_right = 0;  // the state itself where the left side is the AI's state
    int _selected_con_symbol = 0;
    std::string _selected_con_input_left = "0";
    std::string _selected_con_input_right = "0";
    int _selected_con_state_value_left = 0;
    int _selected_con_state_value_right = 0;
    std::string _process_input = "0";  // of the start node: seconds until the graph starts over; 0: it ends
    FIELDS(AINode, rect, id, node_type, str_desc, _selected_process, _selected_ai_state, _selected_con_left,
           _selected_con_right, _selected_con_symbol, _selected_con_input_left, _selected_con_input_right,
           _selected_con_state_value_left, _selected_con_state_value_right, _process_input)

    int result_node = 0;  // the child that a random choice chose last

    std::vector<Shared<AIConnectionPoint>> list_point;
    std::function<void(const Shared<AIConnectionPoint>&)> OnRemoveChildPoint;
    int GetCPCount(int type) const;
    bool IsMyChildPoint(const Shared<AIConnectionPoint>& point) const;
    void RemoveChildPoint(Shared<AIConnectionPoint> point);
    void RemoveAllChildPoint();
    // The other weights stay while they fit into what one has left of 1; the first that doesn't takes the rest.
    void SetCPDivisionValue(int cp_type, int cp_index);
    // Where an editor's count of nodes goes on; ids are 999 more.
    static int ResetNodeCount(const StorageData& data);
};

// An edge, from the key of an out point to that of an in point.
struct AIConnection {
    int id_connection = 0;
    int id_start = 0;
    int id_end = 0;
    FIELDS(AIConnection, id_connection, id_start, id_end)

    static AIConnection between(const AIConnectionPoint& out_point, const AIConnectionPoint& in_point) {
        return {0, out_point.key(), in_point.key()};
    }

    // What an editor draws it between, and tells when it is clicked away. The keys stay as they are.
    Shared<AIConnectionPoint> outPoint = {}, inPoint = {};
    std::function<void(AIConnection&)> OnClickRemoveConnection = {};
    void SetConnection(Shared<AIConnectionPoint> out_point, Shared<AIConnectionPoint> in_point,
                       std::function<void(AIConnection&)> on_remove) {
        outPoint = std::move(out_point);
        inPoint = std::move(in_point);
        OnClickRemoveConnection = std::move(on_remove);
    }
};

// A graph.
struct StorageData {
    std::vector<Shared<AINode>> nodes;
    std::vector<Shared<AIConnectionPoint>> connection_points;
    std::vector<Shared<AIConnection>> connection_lines;

    void Clear() { *this = {}; }
    // the first one; none when there is none
    Shared<AINode> FindNode(int id) const;
    Shared<AIConnectionPoint> FindConnectionPoint(int node_id, int point_id) const;
    void ReplaceConnectionPoint(int owner_id, int point_id, Shared<AIConnectionPoint> cp);
};

struct strData {
    std::string key, value, desc;
    FIELDS(strData, key, value, desc)
};

// A configuration.
struct StorageConfigData {
    std::vector<strData> list_data;

    void AddData(std::string key, std::string value, std::string desc) {
        list_data.push_back({std::move(key), std::move(value), std::move(desc)});
    }
    void Clear() { list_data.clear(); }
};

}  // namespace tarnhold
