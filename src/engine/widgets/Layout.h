#pragma once

#include <cstdint>
#include <span>

#include "engine/objects/Node.h"
#include "engine/widgets/Text.h"

namespace tarnhold::engine {

struct Margins {
    float left = 0, right = 0, top = 0, bottom = 0;
    FIELDS(Margins, left, right, top, bottom)
};

// Places the children of its node whenever they, their sizes or its own have changed. Hidden ones take no room.
class LayoutGroup : public Component {
public:
    Margins margins;
    Float2 spacing;
    Align align = Align::upperLeft;
    // The node takes the size of its content on this axis.
    bool fit_width = false, fit_height = false;

    void markChanged() { _state = 0; }

    FIELDS(LayoutGroup, margins, spacing, align, fit_width, fit_height)

protected:
    struct Child {
        Node* node = nullptr;
        Float2 size;
        Float2 at;  // its upper left corner, to the right and down from that of the content
    };
    virtual bool takes(const Node& child) const { return true; }
    // Sets the places and answers the size of it all. Room is the space that there is.
    virtual Float2 place(std::span<Child> children, Float2 room) const = 0;
    // Settings of the group that change its layout, besides those above.
    virtual Float3 settings() const { return {}; }
    Float2 alignment() const;  // shares: 0 is left and upper

private:
    friend class LayoutWalk;
    std::uint64_t _state = 0;  // of all that the last layout stood on
};

class HorizontalGroup : public LayoutGroup {
    Float2 place(std::span<Child> children, Float2 room) const override;
};

class VerticalGroup : public LayoutGroup {
    Float2 place(std::span<Child> children, Float2 room) const override;
};

class GridGroup : public LayoutGroup {
public:
    int columns = 0;  // 0: as many as there is room for
    Float2 cell_size{100, 100};
    FIELDS(GridGroup, columns, cell_size)

private:
    Float2 place(std::span<Child> children, Float2 room) const override;
    Float3 settings() const override { return {cell_size.x, cell_size.y, static_cast<float>(columns)}; }
};

// From left to right, then down, like words. A child that somebody has placed elsewhere stays there.
class FlowGroup : public LayoutGroup {
public:
    FlowGroup() { spacing = {4, 4}; }

private:
    bool takes(const Node& child) const override;
    Float2 place(std::span<Child> children, Float2 room) const override;
};

// What a node wants of the group that it lies in; -1 leaves it to the node's size.
class LayoutElement : public Component {
public:
    Float2 min{-1, -1}, preferred{-1, -1};
    bool ignored = false;
    // The node takes the size of its text on this axis.
    bool fit_width = false, fit_height = false;

    FIELDS(LayoutElement, min, preferred, ignored, fit_width, fit_height)
};

// Lays out the node and everything below it at once, also when it is hidden: below it, own flags decide who counts.
void rebuild(Ref<Node> node);
// In this frame, before it is drawn, even if nothing that a group knows of has changed.
void markLayout(Ref<Node> node);
// The loop calls it once a frame.
void layOutScene();

}  // namespace tarnhold::engine
