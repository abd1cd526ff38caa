#pragma once

#include <vector>

#include "core/base/Ptr.h"
#include "core/math/Vector2.h"

namespace tarnhold {

// One closed outline that ground agents walk around and the mesh is cut by.
struct NavMesh2D_Obstacle {
    struct Bound {
        IntFloat left, low, right, high;
    };

    int team_type = -1;  // -1: none
    bool is_wall = false;
    bool can_be_crossed = false;  // paths lead around it, but a unit that is closed in walks over it
    std::vector<Vector2> paths;
    Bound bound;  // for the owning actor
    int id = 0;
};

using NavMesh2D_ObstacleList = std::vector<Shared<NavMesh2D_Obstacle>>;

}  // namespace tarnhold
