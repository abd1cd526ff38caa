/*
 * Looks up the records of a graph and keeps them consistent while an editor changes them. A point
 * is numbered among its node's points of the same direction, and passes an edit of its weight on
 * to the node, which rewrites the texts of the others. Init counts only listed points, so a new
 * one has to join list_point before the next is set up and before its weight is divided.
 */
#include "match/ai/graph/StorageData.h"

#include <algorithm>

#include "core/text/Format.h"
#include "match/ai/graph/AIConst.h"
#include "match/ai/module/Choices.h"

namespace tarnhold {

void AIConnectionPoint::Init(AINode& node, int point_id, int point_type) {
    _node_owner = &node;
    id = point_id;
    type = point_type;
    owner_id = node.id;
    rect = {0, 0, 10, 20};
    // With two out points listed, a new out point becomes number 3. The type must be set before
    // this count.
    _type_index = node.GetCPCount(type) + 1;
    _text_field_name =
        formatText(type == AIConnectionPointType::In ? "cp_in_{0}_{1}" : "cp_out_{0}_{1}", owner_id, _type_index);
}

void AIConnectionPoint::DivisionValue() {
    _node_owner->SetCPDivisionValue(type, _type_index);
}

int AINode::GetCPCount(int type) const {
    return static_cast<int>(std::ranges::count_if(list_point, [&](const auto& point) { return point->type == type; }));
}

bool AINode::IsMyChildPoint(const Shared<AIConnectionPoint>& point) const {
    return std::ranges::count(list_point, point) > 0;
}

// Taken by value because RemoveAllChildPoint passes the list's own front element, which the
// erasure overwrites. The callback runs while the point is still listed.
void AINode::RemoveChildPoint(Shared<AIConnectionPoint> point) {
    if (OnRemoveChildPoint) OnRemoveChildPoint(point);
    std::erase(list_point, point);
}

void AINode::RemoveAllChildPoint() {
    while (!list_point.empty()) RemoveChildPoint(list_point.front());
}

void AINode::SetCPDivisionValue(int cp_type, int cp_index) {
    auto points = ai::allThat(list_point, [&](const auto& point) { return point->type == cp_type; });
    std::ranges::stable_sort(points, {}, [](const auto& point) { return point->type_index(); });
    const auto edited = points.at(cp_index - 1);
    // Weights 0.5, 0.3 and 0.2 with the first edited to 0.6 leave 0.4: 0.3 fits, and the last is
    // cut to 0.1. A weight of 0 counts as not fitting and takes the whole rest, after which the
    // others get 0.
    float rest = 1 - AIConst::numberIn(edited->text_value);
    for (const auto& point : points) {
        if (point == edited) continue;
        const float weight = AIConst::numberIn(point->text_value);
        if (weight > 0 && weight <= rest)
            rest -= weight;
        else
            point->text_value = numberText(std::exchange(rest, 0.0f), "!0.######");
    }
}

int AINode::ResetNodeCount(const StorageData& data) {
    int count = 1;
    // Id 1004 gives 5; smaller ids than 1000 are ignored, and an empty graph gives 1.
    for (const auto& node : data.nodes)
        if (node->id >= 1000) count = std::max(count, node->id - 999);
    return count;
}

Shared<AINode> StorageData::FindNode(int id) const {
    const auto found = std::ranges::find_if(nodes, [&](const auto& node) { return node->id == id; });
    return found == nodes.end() ? nullptr : *found;
}

Shared<AIConnectionPoint> StorageData::FindConnectionPoint(int node_id, int point_id) const {
    const auto found = std::ranges::find_if(
        connection_points, [&](const auto& point) { return point->owner_id == node_id && point->id == point_id; });
    return found == connection_points.end() ? nullptr : *found;
}

void StorageData::ReplaceConnectionPoint(int owner_id, int point_id, Shared<AIConnectionPoint> cp) {
    // Without a match the list stays as it is; nothing is appended.
    const auto place = std::ranges::find(connection_points, FindConnectionPoint(owner_id, point_id));
    if (place != connection_points.end()) *place = std::move(cp);
}

}  // namespace tarnhold
