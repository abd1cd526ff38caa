#pragma once

#include <vector>

#include "core/math/FloatVector.h"
#include "engine/picture/Drawable.h"

namespace tarnhold::engine {

class Node;
struct Hit;

// From a node's own space to the world: x, y and z of the node as they lie there, and its origin.
struct Placement {
    Float3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    Float3 operator*(Float3 p) const { return origin + x * p.x + y * p.y + z * p.z; }
    Placement below(const Node& child) const;
};

// One piece of the picture.
struct Drawn {
    Drawable* what = nullptr;
    Placement placement;
    Rect clip = everywhere;    // in the world
    Color tint;                // its shade, and the alpha of the groups that it lies in
    bool touches = true;       // none of them lets touches through
    bool interactable = true;  // all of them allow it
};

// What the picture shows now, from the back to the front: by layer, then order, then z from far to near, then place
// in the tree. Renderers enter it singly, a canvas as one block that is sorted inside. Graphics outside of any canvas
// are a block of the layer UI. One node can be left out, with all below it.
std::vector<Drawn> drawList(const Node& top, const Node* without = nullptr);
// hits(), in the list of a scene that hasn't changed since, for callers that ask about many points.
std::vector<Hit> hitsIn(const std::vector<Drawn>& picture, Float2 screen);

}  // namespace tarnhold::engine
