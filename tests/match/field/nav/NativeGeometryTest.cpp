/*
 * Checks the native geometry behind the navigation mesh: combining and resizing polygons, widening
 * lines, reading contours, and covering fogged cells with triangles. Everything goes through
 * integer handles: paths are fed in point by point, an execute call returns a result, and the
 * fixture's read or triangulate copies it out and releases it. The random tests compare no corner
 * lists; they probe points and work out the expected answer from the input's winding numbers and
 * distances. Points too close to an edge are left out, as results have whole coordinates.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/base/Error.h"
#include "core/math/PrivateRandom.h"
#include "match/field/nav/native/HWNative.h"
#include "match/field/nav/native/PlaneSweep.h"

namespace tarnhold::HWNative {
namespace {

using namespace api;
using namespace clipper;
using Path = std::vector<IntVector2>;
using Paths = std::vector<Path>;

// How often the paths wind around a point; four times as fine as the paths, so that it lies on no edge.
int windingAround(const Paths& paths, IntVector2 point) {
    // Counts the edges that cross the point's height on one side of it, upward ones as +1 and
    // downward ones as -1. Callers pass odd coordinates while the corners are multiples of four,
    // so no corner shares the point's height and no crossing counts twice.
    int winding = 0;
    for (const Path& path : paths)
        for (std::size_t i = 0; i < path.size(); ++i) {
            const IntVector2 a(path[i].x * 4, path[i].y * 4);
            const IntVector2 b(path[(i + 1) % path.size()].x * 4, path[(i + 1) % path.size()].y * 4);
            if (a.y <= point.y && b.y > point.y && side(a, b, point) > 0) ++winding;
            if (b.y <= point.y && a.y > point.y && side(a, b, point) < 0) --winding;
        }
    return winding;
}

double distanceTo(const Paths& paths, double x, double y) {
    double nearest = 1e9;
    for (const Path& path : paths)
        for (std::size_t i = 0; i < path.size(); ++i) {
            const IntVector2 a = path[i], d = path[(i + 1) % path.size()] - a;
            const double square = double(d.x) * d.x + double(d.y) * d.y;
            // Places the foot of the perpendicular on the edge, held between its ends. For the
            // edge from (0, 0) to (10, 0) and the point (13, 4), 1.3 becomes 1 and the distance is
            // 5. An edge between repeated points has no length and would divide by zero.
            const double t = square == 0 ? 0 : std::clamp(((x - a.x) * d.x + (y - a.y) * d.y) / square, 0.0, 1.0);
            nearest = std::min(nearest, std::hypot(x - a.x - t * d.x, y - a.y - t * d.y));
        }
    return nearest;
}

class NativeGeometry : public testing::Test {
protected:
    ~NativeGeometry() override { releaseContext(ctx); }

    // Leaves the path open: the caller must end it, either for the clipper or for the offset,
    // which decides where it goes.
    int begin(const Path& path) {
        const int handle = clipper_beginAddPath(ctx);
        for (const IntVector2 p : path) clipper_addPathPoint(ctx, handle, p.x, p.y);
        return handle;
    }
    void add(const Path& path, PolyType type) { clipper_endAddPath(ctx, clipper, begin(path), type); }

    // Uses up the result: it is released after copying, so a handle can be read only once.
    Paths read(int path_result) {
        Paths paths(clipper_getPathResultPathCount(ctx, path_result));
        for (int i = 0; i < int(paths.size()); ++i)
            for (int k = 0; k < clipper_getPathResultPathPointCount(ctx, path_result, i); ++k)
                paths[i].emplace_back(clipper_getPathResultPathPointX(ctx, path_result, i, k),
                                      clipper_getPathResultPathPOintY(ctx, path_result, i, k));
        clipper_releasePathResult(ctx, path_result);
        return paths;
    }
    // The triangles of the graph, after a check that they fit together.
    Paths triangulate(int result) {
        // From here on the mesh is read through the context alone, so the result can go at once.
        p2t_buildNavMeshFromClipperResult(ctx, result);
        clipper_releaseResult(ctx, result);
        Paths triangles;
        for (int t = 0; t < p2t_navMeshTriangleCount(ctx); ++t) {
            Path& triangle = triangles.emplace_back();
            for (int k = 0; k < 3; ++k) {
                // Edge k joins corners k and k + 1. Neighbours share one edge object and run along
                // it in opposite directions, so its two points may come in either order.
                const int p = p2t_navMeshTrianglePoint(ctx, t, k), next = p2t_navMeshTrianglePoint(ctx, t, (k + 1) % 3);
                triangle.emplace_back(p2t_navMeshPointX(ctx, p), p2t_navMeshPointY(ctx, p));
                const int edge = p2t_navMeshTriangleEdge(ctx, t, k);
                const int a = p2t_navMeshEdgePoint(ctx, edge, 0), b = p2t_navMeshEdgePoint(ctx, edge, 1);
                EXPECT_TRUE((a == p && b == next) || (a == next && b == p));
                const int count = p2t_navMeshEdgeTriangleCount(ctx, edge);
                // Each triangle at an edge adds its two other edges: 2 at the border, 4 between
                // two triangles.
                EXPECT_EQ(p2t_navMeshEdgeEdgeCount(ctx, edge), count * 2);
                bool listed = false;
                for (int i = 0; i < count; ++i) {
                    const int other = p2t_navMeshEdgeTriangle(ctx, edge, i);
                    listed |= other == t;
                    EXPECT_EQ(p2t_navMeshTrinagleSectionID(ctx, other), p2t_navMeshTrinagleSectionID(ctx, t));
                }
                EXPECT_TRUE(listed);
            }
            // Demands the same turn of all triangles and none without area; otherwise their
            // windings could cancel out in the checks that follow.
            EXPECT_GT(side(triangle[0], triangle[1], triangle[2]), 0);
        }
        return triangles;
    }

    // Members are initialised in this order, and the clipper and the offset need the context to
    // exist.
    const int ctx = createContext();
    const int clipper = clipper_creaateClipper(ctx);
    const int offset = clipper_createClipperOffset(ctx);
};

// Random polygons on a coarse grid cross themselves and each other, touch, run along each other and repeat points.
TEST_F(NativeGeometry, CombinesPolygonsByTheirWinding) {
    // Says whether a winding number counts as filled under a fill rule; the last branch stands for
    // the negative rule.
    const auto inside = [](int winding, int fill) {
        return fill == pftEvenOdd    ? winding % 2 != 0
               : fill == pftNonZero  ? winding != 0
               : fill == pftPositive ? winding > 0
                                     : winding < 0;
    };
    for (int seed = 0; seed < 1500; ++seed) {
        PrivateRandom random(seed);
        const int spacing = seed % 3 == 0 ? 40 : 37;
        clipper_clear(ctx, clipper);
        std::array<Paths, 2> sets;
        for (int i = 0; i < 6; ++i) {
            Path path;
            for (int k = random.Next(3, 7); k > 0; --k)
                path.push_back(IntVector2{(random.Next(0, 9) - 4) * spacing, (random.Next(0, 9) - 4) * spacing});
            const PolyType type = i % 2 == 0 ? ptSubject : ptClip;
            add(path, type);
            // The type serves as the index, so sets[0] holds the subjects and sets[1] the clips.
            sets[type].push_back(path);
        }
        // Reads the seed as digits of base four, so 64 seeds go through all combinations. Seed 27
        // gives type 3, fill 2 and clip_fill 1.
        const int type = seed % 4, fill = seed / 4 % 4, clip_fill = seed / 16 % 4;
        const Paths contours = read(clipper_executeToPath(ctx, clipper, type, fill, clip_fill));
        const Paths triangles = triangulate(clipper_execute(ctx, clipper, type, fill, clip_fill));
        for (int i = 0; i < 60; ++i) {
            // In quarters of a unit: the points spread to about 175 units, past the outermost
            // corners at 4 * 40 = 160, so some lie outside of everything.
            const IntVector2 p{random.Next(-700, 700) | 1, random.Next(-700, 700) | 1};
            // Crossings of edges are rounded to whole coordinates, which can shift an outline
            // slightly; within 3 units of an input edge the answer isn't certain.
            if (distanceTo(sets[0], p.x / 4.0, p.y / 4.0) < 3 || distanceTo(sets[1], p.x / 4.0, p.y / 4.0) < 3)
                continue;
            const bool a = inside(windingAround(sets[0], p), fill), b = inside(windingAround(sets[1], p), clip_fill);
            const bool expected = type == ctIntersection ? a && b
                                  : type == ctUnion      ? a || b
                                  : type == ctDifference ? a && !b
                                                         : a != b;
            // Compares numbers, not only truth: inside, the winding must be exactly 1. Contours
            // may not overlap, holes have to run the other way round, and no two triangles may
            // cover the same point.
            ASSERT_EQ(windingAround(contours, p), expected) << "seed " << seed << " at " << p.x / 4 << ", " << p.y / 4;
            ASSERT_EQ(windingAround(triangles, p), expected) << "seed " << seed << " at " << p.x / 4 << ", " << p.y / 4;
        }
    }
}

// Round joins keep the distance exactly, square ones cut corners off at it, mitres go on to twice as far.
TEST_F(NativeGeometry, GrowsAndShrinksByADistance) {
    // Indexed by the join. With a distance of 20, corners may reach out to 28.3, 20 or 40 units.
    const double reach[] = {1.415, 1.0, 2.0};  // of the sharpest corners
    for (int seed = 0; seed < 600; ++seed) {
        PrivateRandom random(seed);
        clipper_clear(ctx, clipper);
        for (int i = 0; i < 3; ++i) {
            Path path;
            for (int k = 0; k < 4; ++k) path.push_back(IntVector2{random.Next(-150, 150), random.Next(-150, 150)});
            add(path, ptSubject);
        }
        // The union removes crossings first, so the offset starts from clean outlines with a clear
        // inside.
        const int shape = clipper_executeToPath(ctx, clipper, ctUnion, pftNonZero, pftNonZero);
        const int join = seed % 3, delta = seed % 2 == 0 ? 20 : -20;
        clipper_clearOffset(ctx, offset);
        clipper_addPathOffsetFromResult(ctx, offset, shape, join, etClosedPolygon);
        // The shape must be read after the offset has taken its paths from it, since read releases
        // it.
        const Paths resized = read(clipper_executeOffsetToPath(ctx, offset, delta)), paths = read(shape);
        for (int i = 0; i < 60; ++i) {
            const IntVector2 p{random.Next(-800, 800) | 1, random.Next(-800, 800) | 1};
            const bool inside = windingAround(paths, p) != 0, result = windingAround(resized, p) != 0;
            const double distance = distanceTo(paths, p.x / 4.0, p.y / 4.0);
            // Growing never loses a point that was inside, and shrinking never gains one that was
            // outside, whatever the distance.
            if (inside == (delta > 0)) {
                ASSERT_EQ(result, inside) << "seed " << seed;
            } else if (distance < 20 - 2 || distance > 20 * reach[join] + 2) {
                // Growing covers outside points nearer than 20, and shrinking gives up inside
                // points nearer than 20. Between 18 and the reach of the corners plus 2, nothing
                // is checked.
                ASSERT_EQ(result, (distance < 20) == (delta > 0)) << "seed " << seed << " at distance " << distance;
            }
        }
    }
}

TEST_F(NativeGeometry, GivesLinesAWidth) {
    // Each case probes just within and just beyond the end of a line widened by 10. The butt end
    // stops at 100 and the square one at 110; the round one holds (109, 0) but not (108, 8), which
    // is 11.3 away from the end.
    const struct {
        EndType end;
        IntVector2 inside, outside;
    } cases[] = {
        {etOpenButt, {99, 9}, {101, 0}},
        {etOpenSquare, {109, 9}, {111, 0}},
        {etOpenRoun, {109, 0}, {108, 8}},
        {etClosedLine, {50, 9}, {50, 20}},  // a ring: its middle stays open
    };
    for (const auto& c : cases) {
        clipper_clearOffset(ctx, offset);
        const Path path = c.end == etClosedLine ? Path{{0, 0}, {100, 0}, {100, 100}, {0, 100}} : Path{{0, 0}, {100, 0}};
        clipper_endAddPathOffset(ctx, offset, begin(path), jtSquare, c.end);
        const Paths grown = read(clipper_executeOffsetToPath(ctx, offset, 10));
        // The offset by 1 makes the fourfold coordinates odd, as windingAround needs them.
        EXPECT_EQ(windingAround(grown, {c.inside.x * 4 + 1, c.inside.y * 4 + 1}), 1) << c.end;
        EXPECT_EQ(windingAround(grown, {c.outside.x * 4 + 1, c.outside.y * 4 + 1}), 0) << c.end;
    }
}

TEST_F(NativeGeometry, ReadsContoursWithTheirHoles) {
    add({{0, 0}, {90, 0}, {90, 90}, {0, 90}}, ptSubject);
    add({{30, 30}, {60, 30}, {60, 60}, {30, 60}}, ptClip);
    const int result = clipper_execute(ctx, clipper, ctDifference, pftNonZero, pftNonZero);
    // Reading starts on the first contour already, so moveNext comes only after that one has been
    // looked at.
    clipper_beginReadResult(ctx, result);
    EXPECT_FALSE(clipper_polyTree_isHole(ctx, result));
    // Returns 1 when it has moved to a further contour and 0 when there is none left.
    EXPECT_EQ(clipper_polyTree_moveNext(ctx, result), 1);
    EXPECT_TRUE(clipper_polyTree_isHole(ctx, result));
    EXPECT_EQ(clipper_polyTree_getContourPointCount(ctx, result), 4);
    EXPECT_EQ(clipper_polyTree_getContourPointX(ctx, result, 0), 30);
    EXPECT_EQ(clipper_polyTree_moveNext(ctx, result), 0);
    clipper_endReadResult(ctx, result);

    p2t_bulidMeshFromClipperResult(ctx, result);
    EXPECT_EQ(p2t_meshPointCount(ctx), 8);
    // A polygon of 8 corners with one hole splits into 8 + 2 * 1 - 2 = 8 triangles, with three
    // indices each.
    EXPECT_EQ(p2t_meshTriIndexCount(ctx), 8 * 3);

    clipper_releaseResult(ctx, result);
    // A released handle is refused like one that never existed, and so are an unknown context and
    // an unknown type of operation.
    EXPECT_THROW(clipper_beginReadResult(ctx, result), ArgumentError);
    EXPECT_THROW(clipper_clear(ctx, 99), ArgumentError);
    EXPECT_THROW(clipper_clear(0, clipper), ArgumentError);
    EXPECT_THROW(clipper_execute(ctx, clipper, 7, 0, 0), ArgumentError);
}

TEST_F(NativeGeometry, CoversFoggedCells) {
    fogmesh_prepare(ctx, 5, 3, 40, 20);
    // Cell 7 is the third of five in the second of three rows, the middle of the grid, and the
    // only one without fog.
    for (int cell = 0; cell < 15; ++cell) fogmesh_setFogData(ctx, cell, cell != 7);
    fogmesh_build(ctx);
    int area = 0, clear = 0;
    for (int i = 0; i < fogmesh_getIndexCount(ctx); i += 3) {
        std::array<IntVector2, 3> p;
        for (int k = 0; k < 3; ++k) {
            const int point = fogmesh_getIndex(ctx, i + k);
            p[k] = {fogmesh_getPointX(ctx, point), fogmesh_getPointY(ctx, point)};
        }
        // side gives twice the area with a sign, so a triangle turned the wrong way would lower
        // the sum.
        area += side(p[0], p[1], p[2]) / 2;
    }
    for (int i = 0; i < fogmesh_getPointCount(ctx); ++i) {
        if (fogmesh_getPointColor(ctx, i) == 0) continue;
        ++clear;
        EXPECT_EQ(fogmesh_getPointX(ctx, i), 0);  // the middle of the grid
        EXPECT_EQ(fogmesh_getPointY(ctx, i), 0);
    }
    // The triangles cover the full grid of 5 * 40 by 3 * 20, the clear cell included; that cell
    // shows only in the colour of a single point.
    EXPECT_EQ(area, 200 * 60);
    EXPECT_EQ(clear, 1);

    for (int cell = 0; cell < 15; ++cell) fogmesh_setFogData(ctx, cell, 0);
    fogmesh_build(ctx);
    // Without any fog there is nothing to cover, and the triangles of the build before must be
    // gone.
    EXPECT_EQ(fogmesh_getIndexCount(ctx), 0);
}

}  // namespace
}  // namespace tarnhold::HWNative
