/*
 * Places the children of layout groups and fits nodes to their content. A walk goes down the
 * active nodes, handing each the width it may take, and lays out every group after its children,
 * whose sizes are then settled. The place methods only compute: they measure from the upper left
 * corner, downwards, and return the size of the content, which layOut turns into positions of
 * nodes. Each group keeps a hash of what its layout depended on, and an ordinary walk skips it
 * while that stays the same; rebuild ignores the hash.
 */
#include "engine/widgets/Layout.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <vector>

#include "engine/loop/Guard.h"
#include "engine/objects/Scene.h"

namespace tarnhold::engine {

Float2 LayoutGroup::alignment() const {
    // Values go row by row through a square of nine: 5 gives {1, 0.5}, the right edge at middle
    // height.
    const int place = static_cast<int>(align);
    return {static_cast<float>(place % 3) * 0.5f, static_cast<float>(place / 3) * 0.5f};
}

Float2 HorizontalGroup::place(std::span<Child> children, Float2 room) const {
    Float2 size;
    for (Child& child : children) {
        child.at.x = size.x;
        size = {size.x + child.size.x + spacing.x, std::max(size.y, child.size.y)};
    }
    // Needs the height of the whole row, hence a second pass.
    for (Child& child : children) child.at.y = (size.y - child.size.y) * alignment().y;
    // The gap after the last child doesn't count: widths of 50 and 30 with a spacing of 10 give
    // 90. Without children the result would be negative, hence the 0.
    return {std::max(0.0f, size.x - spacing.x), size.y};
}

Float2 VerticalGroup::place(std::span<Child> children, Float2 room) const {
    Float2 size;
    for (Child& child : children) {
        child.at.y = size.y;
        size = {std::max(size.x, child.size.x), size.y + child.size.y + spacing.y};
    }
    for (Child& child : children) child.at.x = (size.x - child.size.x) * alignment().x;
    return {size.x, std::max(0.0f, size.y - spacing.y)};
}

Float2 GridGroup::place(std::span<Child> children, Float2 room) const {
    const Float2 step = cell_size + spacing;
    // The last cell needs no gap, so one is added to the room: 230 holds four cells of 50 with
    // gaps of 10, since 240 / 60 is 4. The 0.01 keeps a rounding error from costing a column.
    const int fitting = step.x > 0 ? static_cast<int>((room.x + spacing.x + 0.01f) / step.x) : 1;
    const int count = static_cast<int>(children.size()), wide = std::max(1, columns > 0 ? columns : fitting);
    for (int i = 0; i < count; ++i) {
        Child& child = children[static_cast<std::size_t>(i)];
        child.at = {step.x * static_cast<float>(i % wide), step.y * static_cast<float>(i / wide)};
        child.size = cell_size;
    }
    // Rounded up: 7 children in 3 columns take 3 rows.
    const int rows = (count + wide - 1) / wide;
    return {std::max(0.0f, step.x * static_cast<float>(std::min(count, wide)) - spacing.x),
            std::max(0.0f, step.y * static_cast<float>(rows) - spacing.y)};
}

bool FlowGroup::takes(const Node& child) const {
    // A child stretched between two anchors takes its size from the parent and can't stand in a
    // line.
    return child.flows() && child.anchorLow() == child.anchorHigh();
}

Float2 FlowGroup::place(std::span<Child> children, Float2 room) const {
    Float2 at, size;
    std::size_t line = 0;  // its first child
    const auto endLine = [&](std::size_t end) {
        // Centres each child in its line, whose top is at.y and whose bottom is size.y: beside a
        // height of 20, one of 10 moves down by 5. It has to run before `at` moves on to the next
        // line.
        for (; line < end; ++line) children[line].at.y += (size.y - at.y - children[line].size.y) / 2;
    };
    for (std::size_t i = 0; i < children.size(); ++i) {
        Child& child = children[i];
        // The first child of a line stays there even if it is too wide, or it would leave an empty
        // line behind.
        if (at.x > 0 && at.x + child.size.x > room.x + 0.01f) {
            endLine(i);
            at = {0, size.y + spacing.y};
        }
        child.at = at;
        at.x += child.size.x + spacing.x;
        size = {std::max(size.x, at.x - spacing.x), std::max(size.y, at.y + child.size.y)};
    }
    endLine(children.size());
    return size;
}

// One layout of a tree: a node is as wide as its parent lets it, and as high as its content.
class LayoutWalk {
public:
    explicit LayoutWalk(bool all) : _all(all) {}

    // Room is the width that a node may take when it fits its content.
    void walk(Node& node, float room) {
        LayoutGroup* group = nullptr;
        const LayoutElement* element = nullptr;
        for (const auto& component : node.ownComponents()) {
            if (!component->enabled()) continue;
            if (component->type().role == Role::layout) group = static_cast<LayoutGroup*>(component.get());
            if (component->type().role == Role::element) element = static_cast<LayoutElement*>(component.get());
        }
        // Comes before the width is read below, since it may change it.
        if (element && (element->fit_width || element->fit_height)) fitText(node, *element);

        // A group that fits its content starts from the room offered, not from its present width,
        // which is only the result of the last layout.
        const float width = group && group->fit_width ? room : node.size().x;
        const float inside = group ? width - group->margins.left - group->margins.right : width;
        for (const auto& child : node.ownChildren())
            if (child->active()) walk(*child, inside);
        if (group) guard(*group, "layout", [&] { layOut(node, *group, width); });
    }

private:
    static void fitText(Node& node, const LayoutElement& element) {
        const Ref<Text> text = node.get<Text>();
        if (!text) return;
        // The width is set first, so that the height is asked for at the new width.
        if (element.fit_width) node.setWidth(text->preferredWidth());
        if (element.fit_height) node.setHeight(text->preferredHeight());
    }

    void layOut(Node& node, LayoutGroup& group, float width) {
        const Margins& m = group.margins;
        std::vector<LayoutGroup::Child> children;
        for (const auto& child : node.ownChildren())
            if (child->active() && group.takes(*child)) addChild(*child, children);
        const Float2 own = node.size();
        const Float2 room{width - m.left - m.right, own.y - m.top - m.bottom};

        // Positions aren't part of the state: a child that other code has moved stays there until
        // something counted changes, or the group is marked or rebuilt.
        if (const std::uint64_t state = stateOf(group, room, children); state == group._state && !_all)
            return;
        else
            group._state = state;

        const Float2 content = group.place(children, room) + Float2{m.left + m.right, m.top + m.bottom};
        const Float2 size{group.fit_width ? content.x : own.x, group.fit_height ? content.y : own.y};
        if (!(size == own)) node.setSize(size);

        // What is left over is shared out by the alignment: 80 free and centred puts the content
        // 40 further in. Content that is too large makes this negative and sticks out by the same
        // rule.
        const Float2 share = group.alignment(), free = size - content;
        const Rect rect = node.rect();
        const Float2 corner{rect.low.x + m.left + free.x * share.x, rect.high.y - m.top - free.y * share.y};
        for (const LayoutGroup::Child& child : children) {
            if (!(child.node->size() == child.size)) child.node->setSize(child.size);
            const Float2 pivot = child.node->pivot();
            // Turns the distance from the top into a height, and the corner of the child into its
            // pivot: with a height of 20 and a pivot of 0.5, the pivot lies 10 below the top edge
            // of the child.
            child.node->putInto(
                {corner.x + child.at.x + child.size.x * pivot.x, corner.y - child.at.y - child.size.y * (1 - pivot.y)});
        }
        // Hashed again with the sizes just given, as the next walk will read those. With the
        // earlier hash, a group that changed its height or its children would be laid out once
        // more.
        group._state = stateOf(group, {room.x, size.y - m.top - m.bottom}, children);
    }

    static void addChild(Node& child, std::vector<LayoutGroup::Child>& children) {
        Float2 size = child.size();
        for (const auto& component : child.ownComponents()) {
            if (component->type().role != Role::element || !component->enabled()) continue;
            const auto& element = static_cast<const LayoutElement&>(*component);
            if (element.ignored) return;
            const auto wanted = [](float size, float min, float preferred) {
                // A negative preferred size means none. A size of 50 with a minimum of 80 becomes
                // 80; a preferred 30 without a minimum makes it 30.
                return std::max(min, preferred >= 0 ? preferred : size);
            };
            size = {wanted(size.x, element.min.x, element.preferred.x),
                    wanted(size.y, element.min.y, element.preferred.y)};
        }
        children.push_back({&child, size, {}});
    }

    static std::uint64_t stateOf(const LayoutGroup& group, Float2 room, std::span<const LayoutGroup::Child> children) {
        std::uint64_t state = 1469598103934665603u;
        // The order counts, so children that change places change the state too.
        const auto add = [&](std::uint32_t value) { state = (state ^ value) * 1099511628211u; };
        const auto addFloat = [&](float value) { add(std::bit_cast<std::uint32_t>(value)); };
        const Margins& m = group.margins;
        // Whatever else a place method reads has to come in through settings, or a change of it
        // goes unnoticed.
        const Float3 own = group.settings();
        for (const float value :
             {room.x, room.y, group.spacing.x, group.spacing.y, m.left, m.right, m.top, m.bottom, own.x, own.y, own.z})
            addFloat(value);
        add(static_cast<std::uint32_t>(group.align));
        for (const LayoutGroup::Child& child : children) {
            add(static_cast<std::uint32_t>(child.node->id()));
            addFloat(child.size.x);
            addFloat(child.size.y);
        }
        return state | 1;  // 0 is a group that was never laid out, or is marked
    }

    bool _all;
};

void rebuild(Ref<Node> node) {
    const Ref<Node> parent = node->parent();
    // Only this node and those below are laid out; groups above it wait for the next walk.
    LayoutWalk(true).walk(*node, parent ? parent->size().x : node->size().x);
}

void markLayout(Ref<Node> node) {
    // Inactive groups are marked as well, so that they are laid out afresh once they are turned
    // on. Nothing moves until then.
    for (const auto& group : node->below<LayoutGroup>(Inactive::count)) group->markChanged();
}

void layOutScene() {
    Node& top = sceneTop();
    LayoutWalk(false).walk(top, top.size().x);
}

}  // namespace tarnhold::engine
