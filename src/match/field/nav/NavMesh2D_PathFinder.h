#pragma once

#include <vector>

#include "core/base/Ptr.h"
#include "core/math/Vector2.h"

namespace tarnhold {

class NavMesh2D;
struct NavMesh2D_Edge;
struct NavMesh2D_Triangle;

class NavMesh2D_PathNode {
public:
    Vector2 position;
    NavMesh2D_Edge* edge = nullptr;          // that the position lies on; none at the start and the end
    NavMesh2D_Triangle* triangle = nullptr;  // only at the start and the end
    IntFloat path_length;                    // walked from the start
    IntFloat distance_to_end;                // straight
    IntFloat cost;                           // the sum of both
    Ptr<NavMesh2D_PathNode> parent, child;   // towards the start, towards the end

    int wall_mask() const;
    static IntFloat GetDistance(Vector2 a, Vector2 b);
};

// Finds a walking path for one agent: A* over points on the edges of the mesh. A path's nodes live until
// the next search of the same finder; their edges and triangles until the next build of the mesh.
class NavMesh2D_PathFinder {
public:
    enum class SearchState { Init, Searching, Success, Fail };

    // The start node of the path, or none; follow its child links.
    Ptr<NavMesh2D_PathNode> Search(NavMesh2D& mesh, Vector2 start, Vector2 end, int wall_mask);
    // straight, whatever the mesh
    Ptr<NavMesh2D_PathNode> SearchForAirUnit(NavMesh2D& mesh, Vector2 start, Vector2 end);
    void Reset();

    Ptr<NavMesh2D_PathNode> PathStart() const { return path_start; }
    Ptr<NavMesh2D_PathNode> PathEnd() const { return path_end; }
    SearchState State() const { return state; }
    int Step() const { return step; }  // edges expanded

    // A node beside the path, for up to two places that were not searched.
    Ptr<NavMesh2D_PathNode> createNode(Vector2 position);

private:
    class AStar;

    void linkPath();

    std::vector<NavMesh2D_PathNode> _nodes;
    Ptr<NavMesh2D_PathNode> path_start, path_end;
    SearchState state = SearchState::Init;
    int step = 0;
};

}  // namespace tarnhold
