#pragma once

#include <cstdint>

// The geometry module: polygon clipping and offsetting, triangulation into a graph to walk on, and the fog
// mesh, all in whole units with exact arithmetic. Equal calls give equal results, indexes included, on every
// device, so a match may rely on them.
//
// Everything belongs to a context, which one thread uses at a time; contexts share nothing. Clippers, paths
// and results are handles in a context, 0 is none; using one that isn't there is an error. Clippers may be
// released from any thread.
namespace tarnhold::HWNative {

namespace clipper {
enum JoinType { jtSquare, jtRound, jtMiter };
enum EndType { etClosedPolygon, etClosedLine, etOpenButt, etOpenSquare, etOpenRoun };
enum ClipType { ctIntersection, ctUnion, ctDifference, ctXor };
enum PolyType { ptSubject, ptClip };
enum PolyFillType { pftEvenOdd, pftNonZero, pftPositive, pftNegative };
}  // namespace clipper

namespace context {
extern int async_job_2;  // for background jobs
extern int main_thread;  // for the simulation

void init();  // first of all at start-up; again it does nothing
void logCallback(int type, const char* str);
}  // namespace context

using fn_LogCallback = void (*)(int type, const char* str);

namespace api {

int createContext();  // never 0
void releaseContext(int ctx);
void setLogCallback(fn_LogCallback callback);
void reportContextStats(int ctx);

// Clippers live until they are released; clearing one makes it ready for the next task.
int clipper_creaateClipper(int ctx);
void clipper_releaseClipper(int ctx, int clipper);
void clipper_clear(int ctx, int clipper);
int clipper_createClipperOffset(int ctx);
void clipper_releaseClipperOffset(int ctx, int offset);
void clipper_clearOffset(int ctx, int offset);

// A path ends by going into a clipper.
int clipper_beginAddPath(int ctx);
void clipper_addPathPoint(int ctx, int path, int x, int y);
void clipper_endAddPath(int ctx, int clipper, int path, int poly_type);
void clipper_endAddPathOffset(int ctx, int offset, int path, int join_type, int end_type);
void clipper_addPathFromResult(int ctx, int clipper, int path_result, int poly_type);
void clipper_addPathOffsetFromResult(int ctx, int offset, int path_result, int join_type, int end_type);

// Polygon results hold outer contours and holes, path results the same as a flat list. Outer contours run
// counter-clockwise, holes clockwise. Release both after reading.
int clipper_execute(int ctx, int clipper, int clip_type, int subject_fill, int clip_fill);
int clipper_executeOffset(int ctx, int offset, int delta);
int clipper_executeToPath(int ctx, int clipper, int clip_type, int subject_fill, int clip_fill);
int clipper_executeOffsetToPath(int ctx, int offset, int delta);

// From the first contour on; clipper_polyTree_moveNext answers 0 after the last one.
void clipper_beginReadResult(int ctx, int result);
int clipper_polyTree_getContourPointCount(int ctx, int result);
int clipper_polyTree_getContourPointX(int ctx, int result, int point);
int clipper_polyTree_getContourPointY(int ctx, int result, int point);
int clipper_polyTree_isHole(int ctx, int result);
int clipper_polyTree_moveNext(int ctx, int result);
void clipper_endReadResult(int ctx, int result);
void clipper_releaseResult(int ctx, int result);

int clipper_getPathResultPathCount(int ctx, int path_result);
int clipper_getPathResultPathPointCount(int ctx, int path_result, int path);
int clipper_getPathResultPathPointX(int ctx, int path_result, int path, int point);
int clipper_getPathResultPathPOintY(int ctx, int path_result, int path, int point);
void clipper_releasePathResult(int ctx, int path_result);

// The overlay of a grid of cells, revealed (0) or fogged; the grid's centre is the origin.
void fogmesh_prepare(int ctx, int count_x, int count_y, float size_x, float size_y);
void fogmesh_setFogData(int ctx, int cell, int value);
void fogmesh_build(int ctx);
int fogmesh_getPointCount(int ctx);
int fogmesh_getIndexCount(int ctx);
int fogmesh_getPointX(int ctx, int point);
int fogmesh_getPointY(int ctx, int point);
int fogmesh_getPointColor(int ctx, int point);  // 0: fog, 1: its clear edge
int fogmesh_getIndex(int ctx, int index);       // three a triangle

// A polygon result as plain triangles.
void p2t_bulidMeshFromClipperResult(int ctx, int result);
int p2t_meshPointCount(int ctx);
int p2t_meshPointX(int ctx, int point);
int p2t_meshPointY(int ctx, int point);
int p2t_meshTriIndexCount(int ctx);
int p2t_meshTriIndex(int ctx, int index);

// A polygon result as a graph of points, edges and triangles. An edge with one triangle is a wall.
void p2t_buildNavMeshFromClipperResult(int ctx, int result);
int p2t_navMeshPointCount(int ctx);
int p2t_navMeshEdgeCount(int ctx);
int p2t_navMeshTriangleCount(int ctx);
int p2t_navMeshPointX(int ctx, int point);
int p2t_navMeshPointY(int ctx, int point);
int p2t_navMeshPointEdgeCount(int ctx, int point);
int p2t_navMeshPointEdge(int ctx, int point, int k);
int p2t_navMeshPointTriangleCount(int ctx, int point);
int p2t_navMeshPointTriangle(int ctx, int point, int k);
int p2t_navMeshEdgePoint(int ctx, int edge, int end);
int p2t_navMeshEdgeTriangleCount(int ctx, int edge);
int p2t_navMeshEdgeTriangle(int ctx, int edge, int k);
int p2t_navMeshEdgeEdgeCount(int ctx, int edge);  // the other sides of its triangles
int p2t_navMeshEdgeEdge(int ctx, int edge, int k);
int p2t_navMeshTrianglePoint(int ctx, int triangle, int corner);
int p2t_navMeshTriangleEdge(int ctx, int triangle, int side);  // side k runs from corner k to the next one
int p2t_navMeshTrinagleSectionID(int ctx, int triangle);

}  // namespace api
}  // namespace tarnhold::HWNative
