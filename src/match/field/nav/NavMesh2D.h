#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "core/base/Ptr.h"
#include "core/math/Vector2.h"

namespace tarnhold {

class NavMesh2D;
class NavMesh2D_Simulator;
struct NavMesh2D_Edge;
struct NavMesh2D_Triangle;

struct NavMesh2D_Bound {
    Vector2 min, max, size;

    void Build(std::span<const Vector2> points);
};

// A corner of triangles; it lies on whole field units.
struct NavMesh2D_Point {
    int index = 0;
    Vector2 position;
    std::span<NavMesh2D_Edge* const> edges;
    std::span<NavMesh2D_Triangle* const> triangles;

    operator Vector2() const { return position; }
};

struct NavMesh2D_Edge {
    // Where the line through an edge meets the line between two other points.
    struct Crossing {
        bool lines_intersect = false;     // not parallel
        bool segments_intersect = false;  // and it lies on both segments
        Vector2 intersection;
    };

    int index = 0;
    int wall_mask = 0;
    std::array<NavMesh2D_Point*, 2> points{};
    std::span<NavMesh2D_Triangle* const> triangles;  // 1 on the border, 2 inside
    std::span<NavMesh2D_Edge* const> edges;          // the other sides of its triangles

    Vector2 Center() const;
    // The border of the mesh, which every obstacle is part of, or an edge closed for one of the mask's layers.
    bool IsWall(int mask) const { return triangles.size() == 1 || (mask & wall_mask) != 0; }
    bool Contains(const NavMesh2D_Triangle* triangle) const { return triangle && ContainsTriangle(*triangle); }
    bool ContainsTriangle(const NavMesh2D_Triangle& triangle) const;
    Ptr<NavMesh2D_Triangle> findOtherTriangle(const NavMesh2D_Triangle* triangle) const;
    IntFloat SquareDistance(Vector2 pos, Vector2& closest) const;
    Crossing FindIntersection(Vector2 from, Vector2 to) const;
};

struct NavMesh2D_Triangle {
    int index = 0;
    std::array<NavMesh2D_Point*, 3> points{};
    std::array<NavMesh2D_Edge*, 3> edges{};
    int wall_mask = 0;
    int section_id = 0;    // equal exactly for triangles between which one can walk
    int id_for_build = 0;  // the last search for near triangles that listed it

    // Two of its sides belong to it, the one between points 1 and 2 to its neighbour.
    bool Contains(Vector2 pos) const;
    Vector2 FindClosestEdgePoint(Vector2 pos) const;
    void CalcCache();  // after its points are set

private:
    // The coefficients of Contains.
    IntFloat Cache_A, Cache_A_Negative;
    IntFloat Cache_S1, Cache_S2, Cache_S3;
    IntFloat Cache_T1, Cache_T2, Cache_T3;
};

// The walkable area of a battlefield as triangles, found through the field's cell grid. Points, edges
// and triangles are valid until the next build; a build replaces them all.
class NavMesh2D {
public:
    int GridCount_X() const { return grid_count_x; }
    int GridCount_Y() const { return grid_count_y; }
    IntFloat GridSize_X() const { return grid_size_x; }
    IntFloat GridSize_Y() const { return grid_size_y; }
    const NavMesh2D_Bound& Bound() const { return bound; }
    Ptr<NavMesh2D_Simulator> Owner() const { return owner; }
    bool isValid() const { return !points.empty() && !triangles.empty() && !edges.empty(); }

    Ptr<NavMesh2D_Triangle> PickTriangle(Vector2 pos) const;  // none off the mesh
    int PickTriangleSectionID(Vector2 pos) const;             // -1 off the mesh
    // The nearest walkable position; a SectionID of -1 accepts any section. Answers false and leaves
    // closest at pos when there is none.
    bool FindClosestSafePosition(Vector2 pos, Ptr<NavMesh2D_Triangle>& tri, Vector2& closest, int SectionID = -1);

    // The cell of a position, and whether it is one of the grid's.
    bool MakeGridPoint(Vector2 pos, int& gx, int& gy) const;
    // The same, moved into the grid.
    void MakeSafeGridPoint(Vector2 pos, int& gx, int& gy) const;
    Vector2 makeFieldPoint(int gx, int gy) const;  // the cell's lower left corner

    void Reset();

    Ptr<NavMesh2D_Simulator> owner;
    std::vector<NavMesh2D_Point> points;
    std::vector<NavMesh2D_Edge> edges;
    std::vector<NavMesh2D_Triangle> triangles;

private:
    friend class NavMesh2D_Builder;
    using TriangleList = std::vector<NavMesh2D_Triangle*>;

    std::size_t cellIndex(int gx, int gy) const { return static_cast<std::size_t>(gx + gy * grid_count_x); }
    const TriangleList& trianglesNear(int gx, int gy);
    void listNearestTriangles(int gx, int gy, TriangleList& found);

    int grid_count_x = 0, grid_count_y = 0;
    IntFloat grid_size_x, grid_size_y;
    NavMesh2D_Bound bound;
    // One entry a cell: the triangles whose box touches it; for a cell without any, those of the nearest
    // cells that have some, listed when first asked for.
    std::vector<TriangleList> grid_triangles;
    std::vector<TriangleList> grid_nearest_triangles;
    std::vector<bool> need_build_masks;
    std::vector<int> search_masks;
    int search_revision = 0;

    // What the spans of points and edges look at.
    std::vector<NavMesh2D_Edge*> _edge_links;
    std::vector<NavMesh2D_Triangle*> _triangle_links;
};

// Walks a straight line across the mesh up to its end or the first wall.
class NavMesh2D_Raycaster {
public:
    // False when the start is off the mesh, or the line leaves it without meeting a wall.
    bool Raycast(const NavMesh2D& mesh, Vector2 start, Vector2 end);

    Vector2 StartPos() const { return start_pos; }
    Vector2 EndPos() const { return end_pos; }
    Vector2 HitPos() const { return hit_pos; }
    Ptr<NavMesh2D_Edge> IntersectedEdge() const { return intersected_edge; }
    bool IsBlocked() const { return static_cast<bool>(intersected_edge); }
    bool IsReachToEnd() const { return reach_to_end; }

private:
    bool reach(Vector2 pos);

    Vector2 start_pos, end_pos, hit_pos;
    Ptr<NavMesh2D_Edge> intersected_edge;
    bool reach_to_end = false;
};

}  // namespace tarnhold
