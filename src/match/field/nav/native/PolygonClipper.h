#pragma once

#include <array>

#include "match/field/nav/native/HWNative.h"
#include "match/field/nav/native/PathList.h"
#include "match/field/nav/native/PlaneSweep.h"

namespace tarnhold::HWNative {

// Combines two sets of closed paths, subject and clip, into contours that touch at most in points.
//
// All edges are first cut where they meet. Crossings move to the nearest whole point, which may bend an edge
// into a new crossing, so this is repeated until there is none; from then on everything is exact. A sweep
// then counts how often the paths wind around each side of each edge, and the edges between inside and
// outside are the contours.
class PolygonClipper {
public:
    void clear() { _edges.clear(); }
    void add(std::span<const IntVector2> path, clipper::PolyType type);
    // Contours have their inside on the left: outer ones run counter-clockwise, holes clockwise. Each begins at
    // its leftmost point, and they come in the order of these points.
    void execute(clipper::ClipType type, clipper::PolyFillType subject_fill, clipper::PolyFillType clip_fill,
                 PathList& contours);

private:
    using Winding = std::array<int, 2>;  // around the subject and the clip paths

    struct Edge {
        IntVector2 left, right;
        Winding step{};   // how much the winding grows from below the edge to above
        Winding above{};  // the winding there
    };
    struct Cut {
        int edge;
        IntVector2 point;
    };
    struct Side {  // of a contour
        IntVector2 from, to;
        bool used = false;
    };

    static void addEdge(std::vector<Edge>& edges, IntVector2 from, IntVector2 to, Winding step);
    void mergeEqualEdges();
    bool cutWhereEdgesMeet();
    void findCuts(int a, int b);
    void cut(int edge, IntVector2 point);
    void traceContours(PathList& contours);
    std::size_t followingSide(const Side& side, bool& alone) const;

    std::vector<Edge> _edges;
    // scratch
    std::vector<Edge> _work, _pieces;
    std::vector<Cut> _cuts;
    PlaneSweep<Edge> _sweep;
    std::vector<Side> _sides;
    std::vector<std::size_t> _loop;
    std::vector<bool> _corner;
};

}  // namespace tarnhold::HWNative
