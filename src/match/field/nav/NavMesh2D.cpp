/*
 * Answers where a position lies on the triangle mesh, which walkable point is near it and how far
 * a straight line runs before a wall. Lookups turn the position into a grid cell and test just the
 * triangles listed for that cell; a cell without triangles borrows those of the cells around it,
 * collected once and then kept. The raycaster starts from such a lookup and steps from triangle to
 * triangle through the edges its line crosses. The cell lists and cached coefficients have to be
 * built before a lookup can find anything.
 */
#include "match/field/nav/NavMesh2D.h"

#include <algorithm>

#include "match/field/nav/RVOMath.h"

namespace tarnhold {
namespace {

constexpr std::int64_t one = IntFloat::precision;

// Both raw values carry the same scale, so their quotient is a plain cell number: offset 25 with
// size 10 gives 2. A size of zero, as before the first build, gives cell 0 instead of a division
// by zero.
int cellOf(IntFloat offset, IntFloat size) {
    if (size == IntFloat::zero) return 0;
    const std::int64_t cell = IntFloat::quotient(offset.value, size.value);
    // Clamped before narrowing, since a wrapped value could pass for a cell inside the grid.
    return static_cast<int>(std::clamp<std::int64_t>(cell, INT32_MIN, INT32_MAX));
}

}  // namespace

void NavMesh2D_Bound::Build(std::span<const Vector2> points) {
    // Without points the bound keeps its former values.
    if (points.empty()) return;
    min = max = points[0];
    for (const Vector2 p : points) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    size = max - min;
}

Vector2 NavMesh2D_Edge::Center() const {
    const Vector2 sum = points[0]->position + points[1]->position;
    return {IntFloat::fromRaw(sum.x.value / 2), IntFloat::fromRaw(sum.y.value / 2)};
}

bool NavMesh2D_Edge::ContainsTriangle(const NavMesh2D_Triangle& triangle) const {
    return std::find(triangles.begin(), triangles.end(), &triangle) != triangles.end();
}

// None on a border edge, whose one triangle is the one passed in.
Ptr<NavMesh2D_Triangle> NavMesh2D_Edge::findOtherTriangle(const NavMesh2D_Triangle* triangle) const {
    for (NavMesh2D_Triangle* other : triangles)
        if (other != triangle) return other;
    return {};
}

// Projects pos onto the edge and limits the result to its ends. For an edge from (0,0) to (10,0),
// pos (5,3) gives along 0.5, closest (5,0) and 9; pos (12,3) gives 1.2, so closest is the end
// (10,0) and the answer 13.
IntFloat NavMesh2D_Edge::SquareDistance(Vector2 pos, Vector2& closest) const {
    const Vector2 begin = points[0]->position, end = points[1]->position;
    const Vector2 d = end - begin, a = pos - begin;
    const IntFloat along = (a.x * d.x + a.y * d.y) / (RVOMath::sqr(d.x) + RVOMath::sqr(d.y));
    closest = along < IntFloat::zero ? begin : along > IntFloat::one ? end : begin + d * along;
    return Vector2::sqrDistance(pos, closest);
}

NavMesh2D_Edge::Crossing NavMesh2D_Edge::FindIntersection(Vector2 from, Vector2 to) const {
    const std::int64_t x1 = points[0]->position.x.value, y1 = points[0]->position.y.value;
    const std::int64_t x3 = from.x.value, y3 = from.y.value;
    const std::int64_t dx = points[1]->position.x.value - x1, dy = points[1]->position.y.value - y1;
    const std::int64_t ex = to.x.value - x3, ey = to.y.value - y3;

    // The cross product of both directions, brought back to a single scale. A product too small to
    // survive the division counts as parallel, which also keeps zero out of the divisors below.
    const std::int64_t turn = (ex * dy - ey * dx) / one;
    if (turn == 0) return {};
    // t1 is the fraction along this edge and t2 the one along from-to, both scaled by one. Edge
    // (0,0) to (8,0) against (4,-2) to (4,6) gives 0.5 and 0.25, so the segments meet at (4,0).
    const std::int64_t t1 = IntFloat::quotient((x1 - x3) * ey + (y3 - y1) * ex, turn);
    const std::int64_t t2 = IntFloat::quotient((x3 - x1) * dy + (y1 - y3) * dx, -turn);
    return {true, t1 >= 0 && t2 >= 0 && t1 <= one && t2 <= one,
            points[0]->position + Vector2(IntFloat::fromRaw(t1 * dx / one), IntFloat::fromRaw(t1 * dy / one))};
}

void NavMesh2D_Triangle::CalcCache() {
    const Vector2 p0 = points[0]->position, p1 = points[1]->position, p2 = points[2]->position;
    // Twice the signed area: its sign follows the winding of the points, which is why Contains has
    // a branch for each sign.
    Cache_A = -p1.y * p2.x + p0.y * (p2.x - p1.x) + p0.x * (p1.y - p2.y) + p1.x * p2.y;
    Cache_A_Negative = -Cache_A;
    Cache_S1 = p0.y * p2.x - p0.x * p2.y;
    Cache_S2 = p2.y - p0.y;
    Cache_S3 = p0.x - p2.x;
    Cache_T1 = p0.x * p1.y - p0.y * p1.x;
    Cache_T2 = p0.y - p1.y;
    Cache_T3 = p1.x - p0.x;
}

bool NavMesh2D_Triangle::Contains(Vector2 pos) const {
    // s and t are the weights of points 2 and 1 before division by Cache_A, so no division is
    // needed. With points (0,0), (4,0), (0,4) Cache_A is 16: pos (1,1) gives 4 and 4, inside; pos
    // (2,2) gives 8 and 8, and 16 is not below 16, so it is outside.
    const IntFloat s = Cache_S1 + pos.x * Cache_S2 + pos.y * Cache_S3;
    const IntFloat t = Cache_T1 + pos.x * Cache_T2 + pos.y * Cache_T3;
    if ((s < IntFloat::zero) != (t < IntFloat::zero)) return false;
    if (Cache_A < IntFloat::zero) return s <= IntFloat::zero && t <= IntFloat::zero && -(s + t) < Cache_A_Negative;
    return s >= IntFloat::zero && t >= IntFloat::zero && s + t < Cache_A;
}

Vector2 NavMesh2D_Triangle::FindClosestEdgePoint(Vector2 pos) const {
    Vector2 best;
    IntFloat best_distance = edges[0]->SquareDistance(pos, best);
    for (const int side : {1, 2}) {
        Vector2 closest;
        const IntFloat distance = edges[side]->SquareDistance(pos, closest);
        // On a tie the earlier side wins, which keeps the answer independent of anything but the
        // edge order.
        if (distance >= best_distance) continue;
        best = closest;
        best_distance = distance;
    }
    return best;
}

Ptr<NavMesh2D_Triangle> NavMesh2D::PickTriangle(Vector2 pos) const {
    int gx = 0, gy = 0;
    if (!MakeGridPoint(pos, gx, gy)) return {};
    for (NavMesh2D_Triangle* triangle : grid_triangles[cellIndex(gx, gy)])
        if (triangle->Contains(pos)) return triangle;
    return {};
}

int NavMesh2D::PickTriangleSectionID(Vector2 pos) const {
    const Ptr<NavMesh2D_Triangle> triangle = PickTriangle(pos);
    return triangle ? triangle->section_id : -1;
}

bool NavMesh2D::FindClosestSafePosition(Vector2 pos, Ptr<NavMesh2D_Triangle>& tri, Vector2& closest, int SectionID) {
    tri = nullptr;
    closest = pos;
    // Before the first build there are no cells, and the index computed below would point at
    // nothing.
    if (grid_triangles.empty()) return false;
    int gx = 0, gy = 0;
    MakeSafeGridPoint(pos, gx, gy);
    const TriangleList& candidates = trianglesNear(gx, gy);
    if (candidates.empty()) return false;

    const auto accepted = [&](const NavMesh2D_Triangle& triangle) {
        return SectionID == -1 || triangle.section_id == SectionID;
    };
    // A position already on an accepted triangle is its own answer, so closest stays at pos.
    for (NavMesh2D_Triangle* triangle : candidates) {
        if (!accepted(*triangle) || !triangle->Contains(pos)) continue;
        tri = triangle;
        return true;
    }

    IntFloat best = IntFloat::maxValue;
    const auto compare = [&](NavMesh2D_Triangle& triangle) {
        if (!accepted(triangle)) return;
        const Vector2 point = triangle.FindClosestEdgePoint(pos);
        const IntFloat distance = RVOMath::absSq(point - pos);
        if (distance >= best) return;
        closest = point;
        tri = &triangle;
        best = distance;
    };
    for (NavMesh2D_Triangle* triangle : candidates) compare(*triangle);
    // The section filter may reject every triangle near the cell; then the whole mesh is compared.
    if (!tri && SectionID != -1)
        for (NavMesh2D_Triangle& triangle : triangles) compare(triangle);
    return static_cast<bool>(tri);
}

// A position less than a cell before the field's origin belongs to the first cell.
bool NavMesh2D::MakeGridPoint(Vector2 pos, int& gx, int& gy) const {
    // Both cell numbers are written even when the answer is false; MakeSafeGridPoint and the grid
    // build clamp them afterwards.
    gx = cellOf(pos.x - bound.min.x, grid_size_x);
    gy = cellOf(pos.y - bound.min.y, grid_size_y);
    return gx >= 0 && gx < grid_count_x && gy >= 0 && gy < grid_count_y;
}

void NavMesh2D::MakeSafeGridPoint(Vector2 pos, int& gx, int& gy) const {
    if (MakeGridPoint(pos, gx, gy)) return;
    gx = std::max(0, std::min(gx, grid_count_x - 1));
    gy = std::max(0, std::min(gy, grid_count_y - 1));
}

Vector2 NavMesh2D::makeFieldPoint(int gx, int gy) const {
    return bound.min + Vector2(grid_size_x * IntFloat::fromInt(gx), grid_size_y * IntFloat::fromInt(gy));
}

const NavMesh2D::TriangleList& NavMesh2D::trianglesNear(int gx, int gy) {
    const std::size_t cell = cellIndex(gx, gy);
    if (!grid_triangles[cell].empty()) return grid_triangles[cell];
    if (need_build_masks[cell]) {
        // A new revision makes all earlier marks on cells and triangles stale without clearing
        // them.
        ++search_revision;
        listNearestTriangles(gx, gy, grid_nearest_triangles[cell]);
        need_build_masks[cell] = false;
    }
    return grid_nearest_triangles[cell];
}

// Spreads over the empty cells around, depth first, up to those that have triangles.
void NavMesh2D::listNearestTriangles(int gx, int gy, TriangleList& found) {
    static constexpr std::array<int, 8> search_offset_x{-1, 0, 1, -1, 1, -1, 0, 1};
    static constexpr std::array<int, 8> search_offset_y{-1, -1, -1, 0, 0, 1, 1, 1};

    if (gx < 0 || gx >= grid_count_x || gy < 0 || gy >= grid_count_y) return;
    const std::size_t cell = cellIndex(gx, gy);
    // Neighbours lead back to each other, so without this mark the recursion would not end.
    if (search_masks[cell] == search_revision) return;
    search_masks[cell] = search_revision;
    for (NavMesh2D_Triangle* triangle : grid_triangles[cell]) {
        // A triangle can be listed in several cells but is wanted once.
        if (triangle->id_for_build == search_revision) continue;
        triangle->id_for_build = search_revision;
        found.push_back(triangle);
    }
    if (!grid_triangles[cell].empty()) return;
    for (std::size_t i = 0; i < search_offset_x.size(); ++i)
        listNearestTriangles(gx + search_offset_x[i], gy + search_offset_y[i], found);
}

void NavMesh2D::Reset() {
    points.clear();
    edges.clear();
    triangles.clear();
    // The lists hold pointers into the triangles just dropped. The cells themselves stay, so a
    // lookup before the next build still has a valid index and finds nothing.
    for (TriangleList& list : grid_triangles) list.clear();
    for (TriangleList& list : grid_nearest_triangles) list.clear();
}

bool NavMesh2D_Raycaster::Raycast(const NavMesh2D& mesh, Vector2 start, Vector2 end) {
    start_pos = start;
    end_pos = end;
    intersected_edge = nullptr;
    reach_to_end = false;
    const Ptr<NavMesh2D_Triangle> start_triangle = mesh.PickTriangle(start), end_triangle = mesh.PickTriangle(end);
    if (!start_triangle) return false;
    // A triangle is convex, so no edge lies between two positions inside it.
    if (start_triangle == end_triangle) return reach(end);

    Ptr<NavMesh2D_Triangle> at = start_triangle;
    const NavMesh2D_Edge* crossed = nullptr;
    // A straight line enters a triangle at most once, so the triangle count bounds the walk.
    for (std::size_t step = 0; step < mesh.triangles.size(); ++step) {
        NavMesh2D_Edge* next = nullptr;
        for (NavMesh2D_Edge* edge : at->edges) {
            // The line also meets the edge it came in through; taking it again would lead back.
            if (edge == crossed) continue;
            const NavMesh2D_Edge::Crossing crossing = edge->FindIntersection(start, end);
            if (!crossing.segments_intersect) continue;
            next = edge;
            if (!edge->IsWall(3)) break;
            intersected_edge = edge;
            hit_pos = crossing.intersection;
            // True covers a hit wall as well as a reached end; IsBlocked and IsReachToEnd tell
            // them apart.
            return true;
        }
        if (!next) return false;
        at = next->findOtherTriangle(at.get());
        crossed = next;
        // With the end off the mesh end_triangle is null and never matches, so the walk goes on to
        // a wall or gives up.
        if (at == end_triangle) return reach(end);
    }
    return false;
}

bool NavMesh2D_Raycaster::reach(Vector2 pos) {
    hit_pos = pos;
    reach_to_end = true;
    return true;
}

}  // namespace tarnhold
