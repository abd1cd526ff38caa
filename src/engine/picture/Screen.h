#pragma once

#include <optional>
#include <vector>

#include "engine/objects/Node.h"

namespace tarnhold::engine {

class Camera;

// The picture is 450 x 800 units at least and fills the window; the longer side has more. World units are these, with
// the origin at the centre. Screen points are pixels from the lower left.
inline constexpr Float2 least_canvas{450, 800};

void setScreenSize(int width, int height);
Float2 screenSize();  // pixels
float pixelsPerUnit();

Float2 toScreen(Float3 world);
Float2 toWorld(Float2 screen);
// In the node's own space.
Float2 toLocal(Ref<Node> node, Float2 screen);
bool contains(Ref<Node> node, Float2 screen);
// All cameras see the same world; without one there is no such point.
std::optional<Float2> toLocal(Ref<Node> node, Float2 screen, Ref<Camera> camera);

// A touchable graphic under a point.
struct Hit {
    Ref<Node> node;
    bool interactable = true;  // the groups that it lies in allow it
};
// The front one first. What is masked off there doesn't count, nor what lies in a group that lets touches through.
std::vector<Hit> hits(Float2 screen);

}  // namespace tarnhold::engine
