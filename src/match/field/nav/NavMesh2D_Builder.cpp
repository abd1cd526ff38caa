/*
 * Builds a navigation mesh out of the field's corners and its obstacles. Native Clipper calls
 * merge and grow the obstacles and cut them out of the field, a native triangulation splits what
 * remains, and the result is copied into the mesh and sorted into its grid cells. Setup has to
 * come before DoAsync, because it stores the input and output pointers and prepares the native
 * handles, and OnComplete lets go of the mesh. The handles are kept from build to build for as
 * long as the context id stays the same.
 */
#include "match/field/nav/NavMesh2D_Builder.h"

#include <algorithm>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "match/field/nav/native/HWNative.h"

namespace tarnhold {

using namespace HWNative::api;
using namespace HWNative::clipper;

void NavMesh2D_BuildParam::setFieldCorners(const std::array<Float3, 4>& local_corners) {
    // Only x and y count; the third coordinate is dropped.
    std::transform(local_corners.begin(), local_corners.end(), field_corners.begin(),
                   [](Float3 corner) { return IntVector2(Float2{corner.x, corner.y}); });
}

NavMesh2D_Builder::~NavMesh2D_Builder() {
    guarded("navigation mesh builder", [&] { releaseNativeHandles(); });  // its context may be gone already
}

void NavMesh2D_Builder::Setup(const NavMesh2D_BuildParam& build_param, const NavMesh2D_ObstacleList& obstacles,
                              NavMesh2D& nav_mesh) {
    // Parameters, obstacles and mesh are kept as pointers, so they must stay alive until DoAsync
    // is done.
    _build_param = &build_param;
    _obstacles = &obstacles;
    _nav_mesh = &nav_mesh;
    if (build_param.nativeContextID == 0) throw ArgumentError("native api context id is 0");
    if (build_param.nativeContextID != _nativeContextID) prepareNativeAPI(build_param.nativeContextID);
}

void NavMesh2D_Builder::prepareNativeAPI(int context) {
    // The old handles belong to the old context, so they are released before its id is
    // overwritten.
    releaseNativeHandles();
    _nativeContextID = context;
    _nativeClipper = clipper_creaateClipper(context);
    _nativeClipperOffset = clipper_createClipperOffset(context);
}

void NavMesh2D_Builder::releaseNativeHandles() {
    if (_nativeClipper != 0) clipper_releaseClipper(_nativeContextID, _nativeClipper);
    if (_nativeClipperOffset != 0) clipper_releaseClipperOffset(_nativeContextID, _nativeClipperOffset);
    // Zero stands for no handle, which makes a second release do nothing.
    _nativeClipper = _nativeClipperOffset = 0;
}

void NavMesh2D_Builder::DoAsync() {
    // Emptied first, because the cell lists point into the triangles that are about to be
    // replaced.
    _nav_mesh->Reset();
    const int polygon = buildNavMeshPolygon();
    p2t_buildNavMeshFromClipperResult(_nativeContextID, polygon);
    // The polygon is the input of the triangulation, so its handle is released only after that
    // call.
    clipper_releaseResult(_nativeContextID, polygon);
    buildNavMeshFromNative();
    // Comes last, since it sorts by the point positions copied in the step before.
    buildNavMeshGrid();
}

void NavMesh2D_Builder::OnComplete() {
    // Another build needs a new Setup.
    _nav_mesh = nullptr;
}

// The field minus the grown obstacles.
int NavMesh2D_Builder::buildNavMeshPolygon() {
    // Runs before the field is added because it clears and fills the same clipper.
    const int grown = generateAllObstaclePaths();
    clipper_clear(_nativeContextID, _nativeClipper);
    addPath(_build_param->field_corners);
    // The field is the subject and the grown obstacles are the clip, so the difference leaves the
    // walkable part. The caller releases the returned handle.
    clipper_addPathFromResult(_nativeContextID, _nativeClipper, grown, ptClip);
    clipper_releasePathResult(_nativeContextID, grown);
    return clipper_execute(_nativeContextID, _nativeClipper, ctDifference, pftNonZero, pftNonZero);
}

int NavMesh2D_Builder::generateAllObstaclePaths() {
    clipper_clear(_nativeContextID, _nativeClipper);
    addFieldOutlineObstaclePath();
    for (const Shared<NavMesh2D_Obstacle>& obstacle : *_obstacles) {
        _path.clear();
        for (const Vector2 point : obstacle->paths) _path.emplace_back(point);
        addPath(_path);
    }
    // Merged before growing, so that overlapping obstacles are offset as one outline. The non-zero
    // rule keeps areas covered more than once solid.
    const int all = clipper_executeToPath(_nativeContextID, _nativeClipper, ctUnion, pftNonZero, pftNonZero);
    clipper_clearOffset(_nativeContextID, _nativeClipperOffset);
    clipper_addPathOffsetFromResult(_nativeContextID, _nativeClipperOffset, all, jtSquare, etClosedPolygon);
    clipper_releasePathResult(_nativeContextID, all);
    return clipper_executeOffsetToPath(_nativeContextID, _nativeClipperOffset, _build_param->obstacle_offset);
}

// A strip along each side of the field.
void NavMesh2D_Builder::addFieldOutlineObstaclePath() {
    // Each strip reaches o to both sides of its line and past both ends. With o 10, the side from
    // (0,0) to (0,100) becomes the rectangle from (-10,-10) to (10,110), so neighbouring strips
    // overlap at the corners. Its inner half takes 10 units from the field, and the later offset
    // takes more.
    const int o = _build_param->field_corner_offset;
    const std::array<IntVector2, 4>& c = _build_param->field_corners;
    // The signs expect the corners in the order lower left, upper left, upper right, lower right:
    // here b lies above a, in the second loop to the right of it.
    for (const auto& [a, b] : {std::pair(c[0], c[1]), std::pair(c[3], c[2])})
        addPath(std::array<IntVector2, 4>{
            {{a.x - o, a.y - o}, {b.x - o, b.y + o}, {b.x + o, b.y + o}, {a.x + o, a.y - o}}});
    for (const auto& [a, b] : {std::pair(c[1], c[2]), std::pair(c[0], c[3])})
        addPath(std::array<IntVector2, 4>{
            {{a.x - o, a.y - o}, {b.x + o, b.y - o}, {b.x + o, b.y + o}, {a.x - o, a.y + o}}});
}

void NavMesh2D_Builder::addPath(std::span<const IntVector2> points) {
    const int path = clipper_beginAddPath(_nativeContextID);
    for (const IntVector2 point : points) clipper_addPathPoint(_nativeContextID, path, point.x, point.y);
    // Everything added here is a subject; only the grown obstacles come in as clip.
    clipper_endAddPath(_nativeContextID, _nativeClipper, path, ptSubject);
}

void NavMesh2D_Builder::buildNavMeshFromNative() {
    const int ctx = _nativeContextID;
    NavMesh2D& mesh = *_nav_mesh;
    // All arrays get their final size before any address is taken, since growing them later would
    // leave the links and spans dangling.
    mesh.points.resize(p2t_navMeshPointCount(ctx));
    mesh.edges.resize(p2t_navMeshEdgeCount(ctx));
    mesh.triangles.resize(p2t_navMeshTriangleCount(ctx));
    // Each triangle is listed by 3 points and 3 edges, each edge by 2 points and 2 edges of each triangle.
    mesh._triangle_links.resize(mesh.triangles.size() * 6);
    // A single triangle needs 12 entries: its 3 points list 2 edges each, and its 3 edges list the
    // 2 others. Two triangles sharing a side have 5 edges and need 12 + 10 = 22.
    mesh._edge_links.resize(mesh.triangles.size() * 6 + mesh.edges.size() * 2);
    NavMesh2D_Edge** edge_link = mesh._edge_links.data();
    NavMesh2D_Triangle** triangle_link = mesh._triangle_links.data();
    const auto edgesOf = [&](int count, auto at) {
        // The span is made before the loop, which moves the cursor on to the start of the next
        // list.
        const std::span<NavMesh2D_Edge*> list(edge_link, count);
        for (int k = 0; k < count; ++k) *edge_link++ = &mesh.edges[at(k)];
        return list;
    };
    const auto trianglesOf = [&](int count, auto at) {
        const std::span<NavMesh2D_Triangle*> list(triangle_link, count);
        for (int k = 0; k < count; ++k) *triangle_link++ = &mesh.triangles[at(k)];
        return list;
    };

    for (int i = 0; i < static_cast<int>(mesh.points.size()); ++i) {
        NavMesh2D_Point& point = mesh.points[i];
        point.index = i;
        point.position = Vector2::fromInts(p2t_navMeshPointX(ctx, i), p2t_navMeshPointY(ctx, i));
        point.edges =
            edgesOf(p2t_navMeshPointEdgeCount(ctx, i), [&](int k) { return p2t_navMeshPointEdge(ctx, i, k); });
        point.triangles = trianglesOf(p2t_navMeshPointTriangleCount(ctx, i),
                                      [&](int k) { return p2t_navMeshPointTriangle(ctx, i, k); });
    }
    for (int i = 0; i < static_cast<int>(mesh.edges.size()); ++i) {
        NavMesh2D_Edge& edge = mesh.edges[i];
        edge.index = i;
        edge.wall_mask = 0;
        for (int k = 0; k < 2; ++k) edge.points[k] = &mesh.points[p2t_navMeshEdgePoint(ctx, i, k)];
        edge.edges = edgesOf(p2t_navMeshEdgeEdgeCount(ctx, i), [&](int k) { return p2t_navMeshEdgeEdge(ctx, i, k); });
        edge.triangles = trianglesOf(p2t_navMeshEdgeTriangleCount(ctx, i),
                                     [&](int k) { return p2t_navMeshEdgeTriangle(ctx, i, k); });
    }
    for (int i = 0; i < static_cast<int>(mesh.triangles.size()); ++i) {
        NavMesh2D_Triangle& triangle = mesh.triangles[i];
        triangle.index = i;
        triangle.wall_mask = triangle.id_for_build = 0;
        triangle.section_id = p2t_navMeshTrinagleSectionID(ctx, i);
        for (int k = 0; k < 3; ++k) {
            triangle.points[k] = &mesh.points[p2t_navMeshTrianglePoint(ctx, i, k)];
            triangle.edges[k] = &mesh.edges[p2t_navMeshTriangleEdge(ctx, i, k)];
        }
        // Needs the positions of all three points, which the first loop has filled.
        triangle.CalcCache();
    }
}

void NavMesh2D_Builder::buildNavMeshGrid() {
    NavMesh2D& mesh = *_nav_mesh;
    mesh.grid_count_x = _build_param->grid_count_x;
    mesh.grid_count_y = _build_param->grid_count_y;
    mesh.grid_size_x = _build_param->grid_size.x;
    mesh.grid_size_y = _build_param->grid_size.y;
    mesh.bound.min = _build_param->field_begin;
    // makeFieldPoint reads bound.min and the cell size, so they are set above. From (0,0), 20 by
    // 10 cells of 4 by 3 units reach to (80,30).
    mesh.bound.max = mesh.makeFieldPoint(mesh.grid_count_x, mesh.grid_count_y);
    mesh.bound.size = mesh.bound.max - mesh.bound.min;
    // A negative count is taken as zero cells.
    const std::size_t cells = std::size_t(std::max(mesh.grid_count_x, 0)) * std::max(mesh.grid_count_y, 0);
    mesh.grid_triangles.resize(cells);
    mesh.grid_nearest_triangles.resize(cells);
    // Each cell has to collect its near triangles anew, because the former lists belonged to the
    // former mesh.
    mesh.need_build_masks.assign(cells, true);
    mesh.search_masks.assign(cells, 0);
    // Marks and revision start out equal; the first search raises the revision to 1, so no cell
    // looks visited.
    mesh.search_revision = 0;

    for (NavMesh2D_Triangle& triangle : mesh.triangles) {
        NavMesh2D_Bound box;
        box.Build(std::array<Vector2, 3>{*triangle.points[0], *triangle.points[1], *triangle.points[2]});
        IntVector2 low, high;
        // The answer is ignored because the loops clamp the range. A corner on the far border,
        // such as x 80 with cells of 4, gives cell 20 and is cut to 19.
        mesh.MakeGridPoint(box.min, low.x, low.y);
        mesh.MakeGridPoint(box.max, high.x, high.y);
        for (int y = std::max(low.y, 0); y <= std::min(high.y, mesh.grid_count_y - 1); ++y)
            for (int x = std::max(low.x, 0); x <= std::min(high.x, mesh.grid_count_x - 1); ++x)
                mesh.grid_triangles[mesh.cellIndex(x, y)].push_back(&triangle);
    }
}

}  // namespace tarnhold
