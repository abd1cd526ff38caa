#pragma once

#include <array>

#include "match/field/nav/native/PathList.h"
#include "match/field/nav/native/PlaneSweep.h"

namespace tarnhold::HWNative {

// The inside of contours as triangles, with every contour kept as edges, and the graph that they make.
// Triangles are as compact as the contours allow (Delaunay).
class Triangulation {
public:
    struct Edge {
        std::array<int, 2> points{};
        std::array<int, 2> triangles{-1, -1};
        int triangleCount() const { return triangles[1] < 0 ? 1 : 2; }
    };
    struct Triangle {  // counter-clockwise; side k runs from corner k to the next one
        std::array<int, 3> points{};
        std::array<int, 3> edges{};
        int section = -1;  // equal exactly for triangles that are connected through edges
    };

    // Contours have their inside on the left and meet at points only.
    void build(const PathList& contours);

    std::vector<IntVector2> points;
    std::vector<Edge> edges;
    std::vector<Triangle> triangles;

    std::span<const int> edgesAt(int point) const { return of(_point_edges, _edges_begin, point); }
    std::span<const int> trianglesAt(int point) const { return of(_point_triangles, _triangles_begin, point); }
    // the other sides of the edge's triangles: two each
    int neighbour(int edge, int k) const;

private:
    // What lies between two edges of the sweep's front and isn't cut yet is bounded on its left by a chain of
    // points, from the start of the lower edge up to the start of the upper one, which bulges to the right.
    struct Link {
        int point;
        int below = -1, above = -1;
        int edge = -1;  // to the link above
    };
    struct Chain {
        int low = -1, high = -1;
        int last = -1;  // the rightmost link
    };
    struct Border {
        IntVector2 left, right;
        bool inside_above = false;
        int start = -1;  // the left end's point
        Chain chain{};   // of the inside above it
    };

    void cutInside(const PathList& contours);
    void visit(IntVector2 vertex, std::size_t at, std::size_t ended, std::span<Border> started);
    Chain split(Chain& chain, int point);
    void join(Chain& lower, const Chain& upper);
    void growTop(Chain& chain, int point, int edge, int last_edge = -1);
    void growBottom(Chain& chain, int point, int edge);

    int addLink(const Link& link);
    int addEdge(int a, int b);
    void addTriangle(std::array<int, 3> corners, std::array<int, 3> sides);
    bool turnsLeft(int a, int b, int c) const { return side(points[a], points[b], points[c]) > 0; }

    void makeCompact();
    bool flip(int edge);
    void moveEdge(int edge, int from_triangle, int to_triangle);
    void findSections();
    void listNeighbours();

    static std::span<const int> of(const std::vector<int>& all, const std::vector<int>& begin, int i) {
        return std::span(all).subspan(begin.at(i), begin.at(i + 1) - begin[i]);
    }

    std::vector<int> _point_edges, _edges_begin;
    std::vector<int> _point_triangles, _triangles_begin;
    // scratch
    std::vector<Border> _borders;
    PlaneSweep<Border> _sweep;
    std::vector<Link> _links;
    std::vector<int> _open;
};

}  // namespace tarnhold::HWNative
