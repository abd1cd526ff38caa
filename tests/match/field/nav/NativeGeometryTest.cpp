#include <gtest/gtest.h>

#include <cmath>

#include "core/Error.h"
#include "core/PrivateRandom.h"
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
            const double t = square == 0 ? 0 : std::clamp(((x - a.x) * d.x + (y - a.y) * d.y) / square, 0.0, 1.0);
            nearest = std::min(nearest, std::hypot(x - a.x - t * d.x, y - a.y - t * d.y));
        }
    return nearest;
}

class NativeGeometry : public testing::Test {
protected:
    ~NativeGeometry() override { releaseContext(ctx); }

    int begin(const Path& path) {
        const int handle = clipper_beginAddPath(ctx);
        for (const IntVector2 p : path) clipper_addPathPoint(ctx, handle, p.x, p.y);
        return handle;
    }
    void add(const Path& path, PolyType type) { clipper_endAddPath(ctx, clipper, begin(path), type); }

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
        p2t_buildNavMeshFromClipperResult(ctx, result);
        clipper_releaseResult(ctx, result);
        Paths triangles;
        for (int t = 0; t < p2t_navMeshTriangleCount(ctx); ++t) {
            Path& triangle = triangles.emplace_back();
            for (int k = 0; k < 3; ++k) {
                const int p = p2t_navMeshTrianglePoint(ctx, t, k), next = p2t_navMeshTrianglePoint(ctx, t, (k + 1) % 3);
                triangle.emplace_back(p2t_navMeshPointX(ctx, p), p2t_navMeshPointY(ctx, p));
                const int edge = p2t_navMeshTriangleEdge(ctx, t, k);
                const int a = p2t_navMeshEdgePoint(ctx, edge, 0), b = p2t_navMeshEdgePoint(ctx, edge, 1);
                EXPECT_TRUE((a == p && b == next) || (a == next && b == p));
                const int count = p2t_navMeshEdgeTriangleCount(ctx, edge);
                EXPECT_EQ(p2t_navMeshEdgeEdgeCount(ctx, edge), count * 2);
                bool listed = false;
                for (int i = 0; i < count; ++i) {
                    const int other = p2t_navMeshEdgeTriangle(ctx, edge, i);
                    listed |= other == t;
                    EXPECT_EQ(p2t_navMeshTrinagleSectionID(ctx, other), p2t_navMeshTrinagleSectionID(ctx, t));
                }
                EXPECT_TRUE(listed);
            }
            EXPECT_GT(side(triangle[0], triangle[1], triangle[2]), 0);
        }
        return triangles;
    }

    const int ctx = createContext();
    const int clipper = clipper_creaateClipper(ctx);
    const int offset = clipper_createClipperOffset(ctx);
};

// Random polygons on a coarse grid cross themselves and each other, touch, run along each other and repeat points.
TEST_F(NativeGeometry, CombinesPolygonsByTheirWinding) {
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
            sets[type].push_back(path);
        }
        const int type = seed % 4, fill = seed / 4 % 4, clip_fill = seed / 16 % 4;
        const Paths contours = read(clipper_executeToPath(ctx, clipper, type, fill, clip_fill));
        const Paths triangles = triangulate(clipper_execute(ctx, clipper, type, fill, clip_fill));
        for (int i = 0; i < 60; ++i) {
            const IntVector2 p{random.Next(-700, 700) | 1, random.Next(-700, 700) | 1};
            if (distanceTo(sets[0], p.x / 4.0, p.y / 4.0) < 3 || distanceTo(sets[1], p.x / 4.0, p.y / 4.0) < 3)
                continue;
            const bool a = inside(windingAround(sets[0], p), fill), b = inside(windingAround(sets[1], p), clip_fill);
            const bool expected = type == ctIntersection ? a && b
                                  : type == ctUnion      ? a || b
                                  : type == ctDifference ? a && !b
                                                         : a != b;
            ASSERT_EQ(windingAround(contours, p), expected) << "seed " << seed << " at " << p.x / 4 << ", " << p.y / 4;
            ASSERT_EQ(windingAround(triangles, p), expected) << "seed " << seed << " at " << p.x / 4 << ", " << p.y / 4;
        }
    }
}

}  // namespace
}  // namespace tarnhold::HWNative
