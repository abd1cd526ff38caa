/*
 * Offers the geometry classes as flat functions in which contexts, clippers, paths and results are
 * plain numbers. A call turns its context number into a Context through of() and its handle into
 * an object through Handles::at, then passes the work on; a number not in use throws. Points
 * gather in a path, the path goes into a clipper or offset clipper, and executing that yields a
 * result handle, which the caller reads and releases. Polygon results can be built into the two
 * meshes, path results can be fed into further clippers.
 */
#include "match/field/nav/native/HWNative.h"

#include <array>
#include <atomic>
#include <memory>
#include <mutex>

#include "core/base/Error.h"
#include "core/base/Log.h"
#include "match/field/nav/native/FogMesh.h"
#include "match/field/nav/native/PolygonClipper.h"
#include "match/field/nav/native/PolygonOffset.h"
#include "match/field/nav/native/Triangulation.h"

namespace tarnhold::HWNative {
namespace {

// The objects of one kind in a context. Released ones keep their memory for the next handle. A field that moves to
// another thread, and so to another context, lets go of its clippers from there: that is what the lock is for.
template <class T>
class Handles {
public:
    explicit Handles(const char* kind) : _kind(kind) {}

    // Handles are place indexes plus one, so 0 never comes up. The free list is a stack: the first
    // call returns 1, and after release(1) the next call returns 1 again.
    int take() {
        const std::lock_guard guard(_lock);
        if (_free.empty()) {
            _all.push_back({std::make_unique<T>()});
            _free.push_back(static_cast<int>(_all.size()));
        }
        const int handle = _free.back();
        _free.pop_back();
        _all[handle - 1].taken = true;
        return handle;
    }
    // The lock covers the lookup only, while the reference is used after it. That works because
    // each object has its own heap block: when another thread makes _all grow, the places move but
    // the objects don't.
    T& at(int handle) {
        const std::lock_guard guard(_lock);
        if (handle < 1 || handle > static_cast<int>(_all.size()) || !_all[handle - 1].taken)
            throw ArgumentError(std::string("no such native ") + _kind + " : " + std::to_string(handle));
        return *_all[handle - 1].object;
    }
    // A second release of the same handle throws in at(). at() takes the lock itself, and one
    // thread can't lock a std::mutex twice, so the guard has to come after it. The object is
    // emptied before its handle is free, so the next taker finds it empty.
    void release(int handle) {
        at(handle).clear();
        const std::lock_guard guard(_lock);
        _all[handle - 1].taken = false;
        _free.push_back(handle);
    }
    std::string stats() {
        const std::lock_guard guard(_lock);
        return std::string(" ") + _kind + " " + std::to_string(_all.size() - _free.size());
    }

private:
    struct Place {
        std::unique_ptr<T> object;
        bool taken = false;
    };
    const char* _kind;
    std::mutex _lock;
    std::vector<Place> _all;
    std::vector<int> _free;
};

// Contours, and the one that is being read.
struct Result {
    PathList contours;
    // Index of the contour that path() reads. In an empty result even 0 is out of range and path()
    // throws.
    int current = 0;

    std::span<const IntVector2> path() const { return pathAt(current); }
    std::span<const IntVector2> pathAt(int path) const {
        if (path < 0 || path >= contours.size()) throw ArgumentError("no such native path : " + std::to_string(path));
        return contours[path];
    }
    void clear() {
        contours.clear();
        current = 0;
    }
};

// Each table numbers its handles on its own, so clipper 1 and path 1 can exist side by side. The
// two result tables hold the same type, yet a handle from one means nothing in the other. Meshes
// and fog exist once per context.
struct Context {
    Handles<PolygonClipper> clippers{"clipper"};
    Handles<PolygonOffset> offsets{"offset clipper"};
    Handles<std::vector<IntVector2>> paths{"path"};
    Handles<Result> path_results{"path result"};
    Handles<Result> results{"polygon result"};
    Triangulation mesh, nav_mesh;
    FogMesh fog;
};

// One for each thread that needs one.
std::array<std::unique_ptr<Context>, 256> contexts;
// Held while a slot is filled or emptied. of() reads the slots without it, so a context may be
// released only when no other thread is still using it.
std::mutex creation;
std::atomic<fn_LogCallback> log_callback = nullptr;

// Context numbers are slot indexes plus one: 1 is slot 0, 256 the last.
Context& of(int ctx) {
    if (ctx < 1 || ctx > static_cast<int>(contexts.size()) || !contexts[ctx - 1])
        throw ArgumentError("no such native context : " + std::to_string(ctx));
    return *contexts[ctx - 1];
}

// Hands back a reference for vectors and spans, so nested calls such as item(item(edges,
// edge).points, end) check both numbers without copying the edge.
template <class List>
decltype(auto) item(List&& list, int index) {
    if (index < 0 || index >= static_cast<int>(list.size()))
        throw ArgumentError("native index out of range : " + std::to_string(index));
    return list[index];
}

// Relies on enumerators that count up from 0 without gaps: with ptClip as the last, 1 becomes
// ptClip and 2 throws.
template <class Enum>
Enum known(int value, Enum last, const char* kind) {
    if (value < 0 || value > last) throw ArgumentError(std::string("unknown ") + kind + " : " + std::to_string(value));
    return static_cast<Enum>(value);
}
clipper::PolyType polyType(int v) {
    return known(v, clipper::ptClip, "polygon type");
}
clipper::PolyFillType fillType(int v) {
    return known(v, clipper::pftNegative, "fill type");
}
clipper::JoinType joinType(int v) {
    return known(v, clipper::jtMiter, "join type");
}
clipper::EndType endType(int v) {
    return known(v, clipper::etOpenRoun, "end type");
}

// The table passed in decides whether the handle is a polygon or a path result. Clipper, type and
// fills are checked before take(), so a wrong one throws without using up a handle.
int clip(Context& context, Handles<Result>& results, int clipper, int type, int subject_fill, int clip_fill) {
    PolygonClipper& task = context.clippers.at(clipper);
    const auto clip_type = known(type, clipper::ctXor, "clip type");
    const auto subject = fillType(subject_fill), other = fillType(clip_fill);
    const int result = results.take();
    task.execute(clip_type, subject, other, results.at(result).contours);
    return result;
}

int grow(Context& context, Handles<Result>& results, int offset, int delta) {
    PolygonOffset& task = context.offsets.at(offset);
    const int result = results.take();
    task.execute(delta, results.at(result).contours);
    return result;
}

}  // namespace

namespace context {

int async_job_2 = 0;
int main_thread = 0;

void init() {
    // main_thread is set after async_job_2, so a value other than 0 means that both contexts
    // exist.
    if (main_thread != 0) return;
    async_job_2 = api::createContext();
    main_thread = api::createContext();
    api::setLogCallback(logCallback);
}

void logCallback(int, const char* str) {
    logInfo(str);
}

}  // namespace context

namespace api {

// Takes the lowest empty slot, so the number of a released context is given out again.
int createContext() {
    const std::lock_guard lock(creation);
    for (std::size_t i = 0; i < contexts.size(); ++i) {
        if (contexts[i]) continue;
        contexts[i] = std::make_unique<Context>();
        return static_cast<int>(i) + 1;
    }
    throw Error("no native context is free");
}

void releaseContext(int ctx) {
    const std::lock_guard lock(creation);
    // Called for its check alone: an unknown number throws here, before it is used as an index.
    of(ctx);
    contexts[ctx - 1].reset();
}

void setLogCallback(fn_LogCallback callback) {
    log_callback = callback;
}

void reportContextStats(int ctx) {
    Context& context = of(ctx);
    const std::string text = "native context " + std::to_string(ctx) + ":" + context.clippers.stats() +
                             context.offsets.stats() + context.paths.stats() + context.path_results.stats() +
                             context.results.stats();
    // Read once into a local, so the test and the call see the same callback even if it is
    // replaced in between. The text lives only until the call returns.
    if (const fn_LogCallback callback = log_callback) callback(0, text.c_str());
}

int clipper_creaateClipper(int ctx) {
    return of(ctx).clippers.take();
}
void clipper_releaseClipper(int ctx, int clipper) {
    of(ctx).clippers.release(clipper);
}
void clipper_clear(int ctx, int clipper) {
    of(ctx).clippers.at(clipper).clear();
}
int clipper_createClipperOffset(int ctx) {
    return of(ctx).offsets.take();
}
void clipper_releaseClipperOffset(int ctx, int offset) {
    of(ctx).offsets.release(offset);
}
void clipper_clearOffset(int ctx, int offset) {
    of(ctx).offsets.at(offset).clear();
}

int clipper_beginAddPath(int ctx) {
    return of(ctx).paths.take();
}
void clipper_addPathPoint(int ctx, int path, int x, int y) {
    // Clamped to 2^29 either way, so 600000000 becomes 536870912. Differences then stay within
    // 2^30 and their products within 2^60, which side() needs to fit 64 bits.
    of(ctx).paths.at(path).push_back({std::clamp(x, -farthest, farthest), std::clamp(y, -farthest, farthest)});
}
void clipper_endAddPath(int ctx, int clipper, int path, int poly_type) {
    Context& context = of(ctx);
    // A wrong clipper or polygon type throws here, before the release, and leaves the path as it
    // was.
    context.clippers.at(clipper).add(context.paths.at(path), polyType(poly_type));
    context.paths.release(path);
}
void clipper_endAddPathOffset(int ctx, int offset, int path, int join_type, int end_type) {
    Context& context = of(ctx);
    context.offsets.at(offset).add(context.paths.at(path), joinType(join_type), endType(end_type));
    context.paths.release(path);
}
// The result stays with the caller, who still has to release it. An empty one adds nothing, and
// then clipper and poly_type aren't looked at either.
void clipper_addPathFromResult(int ctx, int clipper, int path_result, int poly_type) {
    Context& context = of(ctx);
    const PathList& paths = context.path_results.at(path_result).contours;
    for (int i = 0; i < paths.size(); ++i) context.clippers.at(clipper).add(paths[i], polyType(poly_type));
}
void clipper_addPathOffsetFromResult(int ctx, int offset, int path_result, int join_type, int end_type) {
    Context& context = of(ctx);
    const PathList& paths = context.path_results.at(path_result).contours;
    for (int i = 0; i < paths.size(); ++i)
        context.offsets.at(offset).add(paths[i], joinType(join_type), endType(end_type));
}

int clipper_execute(int ctx, int clipper, int clip_type, int subject_fill, int clip_fill) {
    return clip(of(ctx), of(ctx).results, clipper, clip_type, subject_fill, clip_fill);
}
int clipper_executeOffset(int ctx, int offset, int delta) {
    return grow(of(ctx), of(ctx).results, offset, delta);
}
// Does the same work as clipper_execute, but the handle belongs to path_results and can go back in
// through the FromResult functions.
int clipper_executeToPath(int ctx, int clipper, int clip_type, int subject_fill, int clip_fill) {
    return clip(of(ctx), of(ctx).path_results, clipper, clip_type, subject_fill, clip_fill);
}
int clipper_executeOffsetToPath(int ctx, int offset, int delta) {
    return grow(of(ctx), of(ctx).path_results, offset, delta);
}

void clipper_beginReadResult(int ctx, int result) {
    of(ctx).results.at(result).current = 0;
}
// Answers 0 for an empty result, where path() would throw, so a reader can ask this first.
int clipper_polyTree_getContourPointCount(int ctx, int result) {
    const Result& read = of(ctx).results.at(result);
    return read.contours.size() == 0 ? 0 : static_cast<int>(read.path().size());
}
int clipper_polyTree_getContourPointX(int ctx, int result, int point) {
    return item(of(ctx).results.at(result).path(), point).x;
}
int clipper_polyTree_getContourPointY(int ctx, int result, int point) {
    return item(of(ctx).results.at(result).path(), point).y;
}
// The sign of the area decides: the clockwise square (0,0), (0,2), (2,2), (2,0) gives -8 and is a
// hole.
int clipper_polyTree_isHole(int ctx, int result) {
    return doubleArea(of(ctx).results.at(result).path()) < 0;
}
// Three contours answer 1, 1 and then 0; after the 0 the last contour stays current.
int clipper_polyTree_moveNext(int ctx, int result) {
    Result& read = of(ctx).results.at(result);
    if (read.current + 1 >= read.contours.size()) return 0;
    ++read.current;
    return 1;
}
// Only rewinds; the handle stays taken until clipper_releaseResult.
void clipper_endReadResult(int ctx, int result) {
    of(ctx).results.at(result).current = 0;
}
void clipper_releaseResult(int ctx, int result) {
    of(ctx).results.release(result);
}

int clipper_getPathResultPathCount(int ctx, int path_result) {
    return of(ctx).path_results.at(path_result).contours.size();
}
int clipper_getPathResultPathPointCount(int ctx, int path_result, int path) {
    return static_cast<int>(of(ctx).path_results.at(path_result).pathAt(path).size());
}
int clipper_getPathResultPathPointX(int ctx, int path_result, int path, int point) {
    return item(of(ctx).path_results.at(path_result).pathAt(path), point).x;
}
int clipper_getPathResultPathPOintY(int ctx, int path_result, int path, int point) {
    return item(of(ctx).path_results.at(path_result).pathAt(path), point).y;
}
void clipper_releasePathResult(int ctx, int path_result) {
    of(ctx).path_results.release(path_result);
}

void fogmesh_prepare(int ctx, int count_x, int count_y, float size_x, float size_y) {
    of(ctx).fog.prepare(count_x, count_y, size_x, size_y);
}
void fogmesh_setFogData(int ctx, int cell, int value) {
    of(ctx).fog.setFogged(cell, value != 0);
}
void fogmesh_build(int ctx) {
    of(ctx).fog.build();
}
int fogmesh_getPointCount(int ctx) {
    return static_cast<int>(of(ctx).fog.points.size());
}
int fogmesh_getIndexCount(int ctx) {
    return static_cast<int>(of(ctx).fog.indices.size());
}
int fogmesh_getPointX(int ctx, int point) {
    return item(of(ctx).fog.points, point).position.x;
}
int fogmesh_getPointY(int ctx, int point) {
    return item(of(ctx).fog.points, point).position.y;
}
int fogmesh_getPointColor(int ctx, int point) {
    return item(of(ctx).fog.points, point).clear;
}
int fogmesh_getIndex(int ctx, int index) {
    return item(of(ctx).fog.indices, index);
}

// This mesh is apart from the one for walking, so a context can hold both at once.
void p2t_bulidMeshFromClipperResult(int ctx, int result) {
    of(ctx).mesh.build(of(ctx).results.at(result).contours);
}
int p2t_meshPointCount(int ctx) {
    return static_cast<int>(of(ctx).mesh.points.size());
}
int p2t_meshPointX(int ctx, int point) {
    return item(of(ctx).mesh.points, point).x;
}
int p2t_meshPointY(int ctx, int point) {
    return item(of(ctx).mesh.points, point).y;
}
int p2t_meshTriIndexCount(int ctx) {
    return static_cast<int>(of(ctx).mesh.triangles.size()) * 3;
}
// Indexes run on through the triangles: 7 is triangle 2, corner 1. A negative one is passed
// undivided, since -1 / 3 is 0 and would get past the check.
int p2t_meshTriIndex(int ctx, int index) {
    return item(of(ctx).mesh.triangles, index < 0 ? index : index / 3).points[index % 3];
}

void p2t_buildNavMeshFromClipperResult(int ctx, int result) {
    of(ctx).nav_mesh.build(of(ctx).results.at(result).contours);
}
int p2t_navMeshPointCount(int ctx) {
    return static_cast<int>(of(ctx).nav_mesh.points.size());
}
int p2t_navMeshEdgeCount(int ctx) {
    return static_cast<int>(of(ctx).nav_mesh.edges.size());
}
int p2t_navMeshTriangleCount(int ctx) {
    return static_cast<int>(of(ctx).nav_mesh.triangles.size());
}
int p2t_navMeshPointX(int ctx, int point) {
    return item(of(ctx).nav_mesh.points, point).x;
}
int p2t_navMeshPointY(int ctx, int point) {
    return item(of(ctx).nav_mesh.points, point).y;
}
int p2t_navMeshPointEdgeCount(int ctx, int point) {
    return static_cast<int>(of(ctx).nav_mesh.edgesAt(point).size());
}
int p2t_navMeshPointEdge(int ctx, int point, int k) {
    return item(of(ctx).nav_mesh.edgesAt(point), k);
}
int p2t_navMeshPointTriangleCount(int ctx, int point) {
    return static_cast<int>(of(ctx).nav_mesh.trianglesAt(point).size());
}
int p2t_navMeshPointTriangle(int ctx, int point, int k) {
    return item(of(ctx).nav_mesh.trianglesAt(point), k);
}
int p2t_navMeshEdgePoint(int ctx, int edge, int end) {
    return item(item(of(ctx).nav_mesh.edges, edge).points, end);
}
int p2t_navMeshEdgeTriangleCount(int ctx, int edge) {
    return item(of(ctx).nav_mesh.edges, edge).triangleCount();
}
int p2t_navMeshEdgeTriangle(int ctx, int edge, int k) {
    return item(item(of(ctx).nav_mesh.edges, edge).triangles, k);
}
// Each triangle at the edge brings its two other sides: 2 for a wall, 4 between two triangles.
int p2t_navMeshEdgeEdgeCount(int ctx, int edge) {
    return item(of(ctx).nav_mesh.edges, edge).triangleCount() * 2;
}
int p2t_navMeshEdgeEdge(int ctx, int edge, int k) {
    return of(ctx).nav_mesh.neighbour(edge, k);
}
int p2t_navMeshTrianglePoint(int ctx, int triangle, int corner) {
    return item(item(of(ctx).nav_mesh.triangles, triangle).points, corner);
}
int p2t_navMeshTriangleEdge(int ctx, int triangle, int side) {
    return item(item(of(ctx).nav_mesh.triangles, triangle).edges, side);
}
int p2t_navMeshTrinagleSectionID(int ctx, int triangle) {
    return item(of(ctx).nav_mesh.triangles, triangle).section;
}

}  // namespace api
}  // namespace tarnhold::HWNative
