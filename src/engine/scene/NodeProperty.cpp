/*
 * Holds the table of "@" properties that a scene can give a node, each with its name and, for
 * most, a function that applies the value. The functions read their values through valueOf, so a
 * wrong type ends in a FormatError. Several of them look at the node's present state, so the order
 * in which properties are applied matters.
 */
#include "engine/scene/NodeProperty.h"

#include <charconv>

#include "engine/picture/Canvas.h"
#include "engine/scene/FieldValue.h"
#include "engine/widgets/Layout.h"

namespace tarnhold::engine {
namespace {

bool isList(const JsonValue& value) {
    return std::holds_alternative<Shared<JsonValue::List>>(value.content);
}

// "PuppetOverlay 20", "vertical 4": a name and perhaps a number
struct NameAndNumber {
    std::string name;
    int number = 0;
    bool has_number = false;
};
NameAndNumber nameAndNumber(const JsonValue& value) {
    const auto text = valueOf<std::string>(value);
    // Without a space find gives npos, which min turns into the length, so the whole text is the
    // name.
    const std::size_t space = std::min(text.find(' '), text.size());
    NameAndNumber read{text.substr(0, space)};
    if (space == text.size()) return read;
    const char* const end = text.data() + text.size();
    // The number must reach to the end of the text: "vertical 4x" is refused.
    if (std::from_chars(text.data() + space + 1, end, read.number).ptr != end)
        throw FormatError("behind the name stands no whole number");
    read.has_number = true;
    return read;
}

// Two numbers hold the node at a point of its parent, four let it grow with the parent.
void setAnchor(Node& node, const JsonValue& value) {
    const auto* list = std::get_if<Shared<JsonValue::List>>(&value.content);
    if (list && (*list)->size() == 2) {
        const auto point = valueOf<Float2>(value);
        return node.setAnchors(point, point);
    }
    const auto share = valueOf<Float4>(value);
    node.setAnchors({share.x, share.y}, {share.z, share.w});
}

// x, y, width, height; between anchors that lie apart the size is what it has more than they.
void setRect(Node& node, const JsonValue& value) {
    const auto rect = valueOf<Float4>(value);
    // x and y place the pivot, not the corner: 100, 50, 40, 20 with the pivot at 0.5, 0.5 goes
    // from 80, 40 to 120, 60. The pivot is read here, so it has to be set before.
    const Float2 low{rect.x - rect.z * node.pivot().x, rect.y - rect.w * node.pivot().y};
    node.setOffsets(low, low + Float2{rect.z, rect.w});
    node.stay();
}

void setScale(Node& node, const JsonValue& value) {
    // A single number scales both directions alike.
    const Float2 scale = isList(value) ? valueOf<Float2>(value) : Float2{1, 1} * valueOf<float>(value);
    node.setScale({scale.x, scale.y, 1});
}

void setCanvas(Node& node, const JsonValue& value) {
    const NameAndNumber place = nameAndNumber(value);
    const Layer layer = layerOf(place.name);
    // The layer's name is compared with the given one, so that a name which merely led to some
    // layer isn't accepted.
    if (nameOf(layer) != place.name) throw FormatError("there is no such layer");
    const Ref<Canvas> canvas = node.add<Canvas>();
    canvas->overrideSorting = true;
    canvas->layer = layer;
    canvas->order = place.number;
}

void setLayout(Node& node, const JsonValue& value) {
    const NameAndNumber layout = nameAndNumber(value);
    Ref<LayoutGroup> group;
    if (layout.name == "horizontal") group = node.add<HorizontalGroup>();
    if (layout.name == "vertical") group = node.add<VerticalGroup>();
    if (layout.name == "grid") group = node.add<GridGroup>();
    if (layout.name == "flow") group = node.add<FlowGroup>();
    if (!group) throw FormatError("a layout is horizontal, vertical, grid or flow");
    if (layout.has_number) group->spacing = Float2{1, 1} * static_cast<float>(layout.number);
    // Only a node that has no size yet gets these flags, so a size must be set before the layout
    // to count.
    if (node.size() == Float2()) group->fit_width = group->fit_height = true;
}

// Entries with a name alone have no function here to apply them.
constexpr NodeProperty properties[]{
    {"@name", [](Node& node, const JsonValue& value) { node.setName(valueOf<std::string>(value)); }},
    {"@pivot", [](Node& node, const JsonValue& value) { node.setPivot(valueOf<Float2>(value)); }},
    {"@anchor", setAnchor},
    {"@rect", setRect},
    {"@scale", setScale},
    {"@turn",
     [](Node& node, const JsonValue& value) { node.setRotation(Quaternion::Euler(0, 0, valueOf<float>(value))); }},
    {"@canvas", setCanvas},
    {"@layout", setLayout},
    {"@active", [](Node& node, const JsonValue& value) { node.setActive(valueOf<bool>(value)); }},
    {"@color"},
    {"@click"},
    {"@under"},
    {"@more"},
    {"@as"},
    {"@unseen"},
};

}  // namespace

// The table lasts as long as the program, so the span may be kept.
std::span<const NodeProperty> nodeProperties() {
    return properties;
}

}  // namespace tarnhold::engine
