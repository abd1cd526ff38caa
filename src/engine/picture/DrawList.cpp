/*
 * Turns a tree of nodes into the list of pieces to draw, in their order. The walk goes down from
 * the top, handing each child a copy of the placement, tint, clip and canvas block that apply to
 * it, and notes one piece and one place for each active graphic or renderer. The places are then
 * sorted, and the number in each leads back to its piece.
 */
#include "engine/picture/DrawList.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "engine/objects/Node.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Canvas.h"

namespace tarnhold::engine {
namespace {

// Where a piece stands among the others. Pieces of one canvas share all but the last two.
struct Place {
    Layer layer = Layer::UI;
    int order = 0;
    float z = 0;
    int block = 0;  // in the order of the tree
    float inner_z = 0;
    int number = 0;

    friend bool operator<(const Place& a, const Place& b) {
        if (a.layer != b.layer) return a.layer < b.layer;
        if (a.order != b.order) return a.order < b.order;
        // The greater z comes first, so what has a smaller one stands later in the list.
        if (a.z != b.z) return a.z > b.z;
        if (a.block != b.block) return a.block < b.block;
        if (a.inner_z != b.inner_z) return a.inner_z > b.inner_z;
        // No two pieces share a number, so the order is complete and equal ones keep the order of
        // the walk, though std::sort promises nothing for ties.
        return a.number < b.number;
    }
};

// What is no number has no place in an order.
float depthOf(const Drawn& drawn) {
    // A NaN compares false with everything, which would break the consistent order that std::sort
    // relies on.
    return std::isnan(drawn.placement.origin.z) ? 0 : drawn.placement.origin.z;
}

Rect worldBox(const Rect& r, const Placement& placement) {
    const Float3 first = placement * Float3{r.low.x, r.low.y, 0};
    Rect box{{first.x, first.y}, {first.x, first.y}};
    // A turned rectangle may reach furthest with any of its corners, so all four are included. The
    // box is then larger than the rectangle itself.
    for (const Float2 corner : {Float2{r.low.x, r.high.y}, r.high, Float2{r.high.x, r.low.y}}) {
        const Float3 p = placement * Float3{corner.x, corner.y, 0};
        box.include({p.x, p.y});
    }
    return box;
}

class Collector {
public:
    std::vector<Place> places;  // the last member tells which piece
    std::vector<Drawn> pieces;
    const Node* without = nullptr;

    // What the nodes above hand down.
    struct Above {
        Place block;
        bool in_canvas = false;
        int number_above = 0;  // of nodes
        Drawn drawn;
    };

    // Taken by value: what the components of this node change reaches its children, but not its
    // siblings.
    void walk(const Node& node, Above at) {
        // All components are entered before any is taken, so a group or mask also applies to a
        // graphic that comes before it on the same node.
        for (const auto& component : node.ownComponents()) {
            if (component->active())
                enter(node, *component, at);
            else if (component->type().role == Role::canvas)
                return;  // switched off with everything on it
            // The node where the walk begins is exempt, or a camera's own picture would be empty
            // when its node is the top.
            if (component->type().role == Role::camera && at.number_above > 0 &&
                static_cast<const Camera&>(*component).target)
                return;  // seen in its texture only
        }
        // Something fully transparent is still walked while it catches touches.
        if (at.drawn.tint.a <= 0 && !at.drawn.touches) return;  // nothing to see or to touch
        for (const auto& component : node.ownComponents())
            if (component->active()) take(*component, at);
        for (const auto& child : node.ownChildren()) {
            if (!child->active() || child.get() == without) continue;
            Above below = at;
            ++below.number_above;
            below.drawn.placement = at.drawn.placement.below(*child);
            walk(*child, below);
        }
    }

private:
    void enter(const Node& node, const Component& component, Above& at) {
        switch (component.type().role) {
            case Role::canvas: {
                const auto& canvas = static_cast<const Canvas&>(component);
                // Leaving the block as it is keeps these graphics among those of the outer canvas.
                if (at.in_canvas && !canvas.overrideSorting) return;
                at.in_canvas = true;
                // The depth is that of the canvas node and is shared by its graphics; their own
                // goes into inner_z and only orders them within the block.
                at.block = {canvas.layer, canvas.order, depthOf(at.drawn), ++_blocks};
                return;
            }
            case Role::group: {
                const auto& group = static_cast<const CanvasGroup&>(component);
                // Nested groups add up: 0.5 inside 0.5 leaves 0.25, and a touch or interaction
                // refused above can't be allowed again below.
                at.drawn.tint.a *= group.alpha;
                at.drawn.touches &= group.catches_touches;
                at.drawn.interactable &= group.interactable;
                return;
            }
            case Role::mask:
                at.drawn.clip = Rect::common(at.drawn.clip, worldBox(node.rect(), at.drawn.placement));
                return;
            default:
                return;
        }
    }

    void take(Component& component, const Above& at) {
        const Role role = component.type().role;
        if (role != Role::graphic && role != Role::renderer) return;
        const float z = depthOf(at.drawn);
        Place place = at.block;
        Drawn& drawn = pieces.emplace_back(at.drawn);
        drawn.what = &static_cast<Drawable&>(component);
        if (role == Role::renderer) {
            const auto& renderer = static_cast<const Renderer&>(component);
            // A renderer is a block of its own even inside a canvas, sorted by its own layer,
            // order and depth.
            place = {renderer.layer, renderer.order, z, ++_blocks};
            if (!renderer.masked) drawn.clip = everywhere;
        } else {
            place.inner_z = z;
            const auto& graphic = static_cast<const Graphic&>(component);
            const Color shade = graphic.shade;
            // The colour is the graphic's own; only the alpha from above is multiplied in.
            drawn.tint = {shade.r, shade.g, shade.b, shade.a * at.drawn.tint.a};
            if (graphic.clip != everywhere)
                drawn.clip = Rect::common(at.drawn.clip, worldBox(graphic.clip, at.drawn.placement));
        }
        // Both vectors grow by one in each call, so this is also the piece's index in pieces.
        place.number = static_cast<int>(places.size());
        places.push_back(place);
    }

    int _blocks = 0;
};

}  // namespace

Placement Placement::below(const Node& child) const {
    const Quaternion turn = child.rotation();
    const Float3 scale = child.scale();
    Placement made;
    made.origin = *this * child.position();
    const auto axis = [&](Float3 direction) {
        // The default rotation turns nothing, so the multiplication is spared.
        if (!(turn == Quaternion())) direction = turn * direction;
        // Directions take the axes without the origin. With a parent's x axis of length 2 and a
        // child's scale of 3, the child's is 6 long.
        return x * direction.x + y * direction.y + z * direction.z;
    };
    made.x = axis({scale.x, 0, 0});
    made.y = axis({0, scale.y, 0});
    made.z = axis({0, 0, scale.z});
    return made;
}

std::vector<Drawn> drawList(const Node& top, const Node* without) {
    Collector collector;
    collector.without = without;
    collector.walk(top, {});
    // Only the small places are moved about while sorting; each piece is copied once, afterwards.
    std::sort(collector.places.begin(), collector.places.end());
    std::vector<Drawn> list;
    list.reserve(collector.places.size());
    for (const Place& place : collector.places)
        list.push_back(collector.pieces[static_cast<std::size_t>(place.number)]);
    return list;
}

}  // namespace tarnhold::engine
