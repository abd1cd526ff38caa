/*
 * Sweeps over the contour edges from left to right and cuts triangles off as soon as a point sees
 * them, then turns inner edges until the triangles are Delaunay. Between two edges of the front,
 * what isn't cut yet hangs on a chain of links, which the lower edge holds until a point ends,
 * splits or joins it. Points, edges, triangles and links refer to each other by index, so their
 * vectors can grow during the sweep. Sections and neighbour lists are read off the finished
 * triangles and have to come last.
 */
#include "match/field/nav/native/Triangulation.h"

namespace tarnhold::HWNative {
namespace {

// whether d lies inside the circle through the corners of a counter-clockwise triangle
bool inCircle(IntVector2 a, IntVector2 b, IntVector2 c, IntVector2 d) {
    // Each product is a squared length times an area and needs 128 bits. Four points on one
    // circle, such as the corners of a square, give exactly 0 and count as outside; otherwise
    // makeCompact could turn the same edge back and forth forever.
    const auto away = [&](IntVector2 p) {
        const std::int64_t x = std::int64_t{p.x} - d.x, y = std::int64_t{p.y} - d.y;
        return x * x + y * y;
    };
    return __int128{away(a)} * side(d, b, c) + __int128{away(b)} * side(d, c, a) + __int128{away(c)} * side(d, a, b) >
           0;
}

// The answer 2 isn't checked, so one has to be among the three.
int placeOf(const std::array<int, 3>& all, int one) {
    return all[0] == one ? 0 : all[1] == one ? 1 : 2;
}

}  // namespace

void Triangulation::build(const PathList& contours) {
    points.clear();
    edges.clear();
    triangles.clear();
    cutInside(contours);
    makeCompact();
    // After makeCompact, because flip writes whole triangles anew and so resets their section to
    // -1.
    findSections();
    listNeighbours();
}

// k runs from 0 to 3: k / 2 picks the triangle, k % 2 the first or second side after the edge.
// With the edge in place 2, k = 3 gives side (2 + 1 + 1) % 3 = 1 of the second triangle. A contour
// edge has one triangle, so k = 2 makes at throw.
int Triangulation::neighbour(int edge, int k) const {
    const Triangle& triangle = triangles.at(edges.at(edge).triangles.at(k / 2));
    return triangle.edges[(placeOf(triangle.edges, edge) + 1 + k % 2) % 3];
}

void Triangulation::cutInside(const PathList& contours) {
    _borders.clear();
    _links.clear();
    for (int i = 0; i < contours.size(); ++i) {
        const std::span<const IntVector2> path = contours[i];
        for (std::size_t k = 0; k < path.size(); ++k) {
            const IntVector2 from = path[k], to = path[(k + 1) % path.size()];
            // The inside is on the left of the path: above an edge that runs rightwards, below one
            // that runs back.
            const bool forward = before(from, to);
            _borders.push_back({forward ? from : to, forward ? to : from, forward});
        }
    }
    std::sort(_borders.begin(), _borders.end(), startsBefore<Border>);
    _sweep.run(std::span(_borders), [&](IntVector2 vertex, std::size_t at, std::size_t ended,
                                        std::span<Border> started) { visit(vertex, at, ended, started); });
}

// Cuts every triangle off that the vertex completes.
void Triangulation::visit(IntVector2 vertex, std::size_t at, std::size_t ended, std::span<Border> started) {
    const int point = static_cast<int>(points.size());
    // Has to come before any cutting, since turnsLeft reads the vertex from points.
    points.push_back(vertex);
    for (Border& border : started) border.start = point;

    Border* below = at > 0 && _sweep.front[at - 1]->inside_above ? _sweep.front[at - 1] : nullptr;
    Chain above;
    if (ended == 0) {
        if (below) above = split(below->chain, point);
    } else {
        const std::span<Border*> ends = std::span(_sweep.front).subspan(at, ended);
        // A contour edge has the inside on one side only, so exactly one of the calls below makes
        // an Edge of each ended border.
        const auto edgeOf = [&](const Border* border) { return addEdge(border->start, point); };
        if (below) growTop(below->chain, point, edgeOf(ends.front()));
        for (std::size_t i = 0; i + 1 < ended; ++i)
            if (ends[i]->inside_above) growTop(ends[i]->chain, point, edgeOf(ends[i + 1]), edgeOf(ends[i]));
        if (ends.back()->inside_above) {
            above = ends.back()->chain;
            growBottom(above, point, edgeOf(ends.back()));
        }
    }
    if (started.empty()) {
        // With no edge started, nothing parts the inside below from the inside above any more.
        if (below) join(below->chain, above);
        return;
    }
    for (Border& border : started.first(started.size() - 1)) {
        // Between two started edges the inside begins at the vertex itself, with a chain of one
        // link. The topmost started edge takes over what was above the vertex.
        const int link = border.inside_above ? addLink({point}) : -1;
        border.chain = {link, link, link};
    }
    started.back().chain = above;
}

// A contour begins inside: the point sees the rightmost one of the chain, and the line between them parts it.
// Answers the upper half.
Triangulation::Chain Triangulation::split(Chain& chain, int point) {
    // Both halves need the rightmost link, so the upper one gets a copy. The copy keeps the edge
    // to the link above, while growTop writes the new edge into the original. The halves share
    // that new edge, one on each side.
    const int at = chain.last, copy = addLink(_links[at]);
    const int edge = addEdge(_links[at].point, point);
    Chain upper{copy, at == chain.high ? copy : chain.high, copy};
    if (_links[copy].above >= 0) _links[_links[copy].above].below = copy;
    _links[copy].below = _links[at].above = -1;
    chain.high = at;
    growTop(chain, point, edge);
    growBottom(upper, point, edge);
    return upper;
}

// A contour ends inside; both chains end at its last point.
void Triangulation::join(Chain& lower, const Chain& upper) {
    // The lower end of upper stands for the same point as lower.high and drops out. It has a link
    // above it, because growBottom has just made it.
    const Link& twin = _links[upper.low];
    _links[lower.high].above = twin.above;
    _links[lower.high].edge = twin.edge;
    _links[twin.above].below = lower.high;
    lower.last = lower.high;
    lower.high = upper.high;
}

// The point follows the chain's upper end, connected by the edge. When it ends the chain's inside, last_edge
// connects it to the lower end.
void Triangulation::growTop(Chain& chain, int point, int edge, int last_edge) {
    // Walks down while the point sees the next piece of the chain. With point 1 linked above point
    // 0, a point 2 that sees both cuts off {2, 1, 0}; then 2 is linked above 0, and 1 is gone from
    // the chain. Points in a straight line don't count as seen, so no flat triangle arises.
    int at = chain.high;
    for (int next = _links[at].below; next >= 0; next = _links[at].below) {
        const int a = _links[at].point, b = _links[next].point;
        if (!turnsLeft(point, a, b)) break;
        // Taking the contour's own edge at the lower end avoids a second edge between the same two
        // points.
        const int side = next == chain.low && last_edge >= 0 ? last_edge : addEdge(b, point);
        addTriangle({point, a, b}, {edge, _links[next].edge, side});
        edge = side;
        at = next;
    }
    chain.high = chain.last = addLink({point, at});
    _links[at].above = chain.high;
    _links[at].edge = edge;
}

void Triangulation::growBottom(Chain& chain, int point, int edge) {
    // Mirrors growTop. Here the link at is the lower one and holds the edge to next, and the
    // corners are swapped to stay counter-clockwise.
    int at = chain.low;
    for (int next = _links[at].above; next >= 0; next = _links[at].above) {
        const int a = _links[at].point, b = _links[next].point;
        if (!turnsLeft(point, b, a)) break;
        const int side = addEdge(b, point);
        addTriangle({point, b, a}, {side, _links[at].edge, edge});
        edge = side;
        at = next;
    }
    chain.low = chain.last = addLink({point, -1, at, edge});
    _links[at].below = chain.low;
}

int Triangulation::addLink(const Link& link) {
    _links.push_back(Link(link));
    return static_cast<int>(_links.size()) - 1;
}

int Triangulation::addEdge(int a, int b) {
    edges.push_back({{a, b}});
    return static_cast<int>(edges.size()) - 1;
}

void Triangulation::addTriangle(std::array<int, 3> corners, std::array<int, 3> sides) {
    const int index = static_cast<int>(triangles.size());
    triangles.push_back({corners, sides});
    // Place 0 is filled first; triangleCount relies on it.
    for (const int edge : sides) edges[edge].triangles[edges[edge].triangles[0] < 0 ? 0 : 1] = index;
}

// Turns edges in their quadrangles until no triangle's circle holds the corner beyond one of its sides.
void Triangulation::makeCompact() {
    _open.clear();
    for (int edge = static_cast<int>(edges.size()) - 1; edge >= 0; --edge) _open.push_back(edge);
    while (!_open.empty()) {
        const int edge = _open.back();
        _open.pop_back();
        // Contour edges have one triangle and are never turned. An edge may wait in _open more
        // than once, which only repeats the test.
        if (edges[edge].triangleCount() == 2) flip(edge);
    }
}

bool Triangulation::flip(int edge) {
    const std::array<int, 2> pair = edges[edge].triangles;
    Triangle &one = triangles[pair[0]], &two = triangles[pair[1]];
    // The edge runs from a to b in one and from b to a in two, with c and d opposite. If d lies in
    // the circle, the quadrangle is convex, so an edge from c to d can replace it and both
    // triangles stay counter-clockwise.
    const int i = placeOf(one.edges, edge), j = placeOf(two.edges, edge);
    const int a = one.points[i], b = one.points[(i + 1) % 3], c = one.points[(i + 2) % 3], d = two.points[(j + 2) % 3];
    if (!inCircle(points[a], points[b], points[c], points[d])) return false;

    const int bc = one.edges[(i + 1) % 3], ca = one.edges[(i + 2) % 3];
    const int ad = two.edges[(j + 1) % 3], db = two.edges[(j + 2) % 3];
    one = {{c, a, d}, {ca, ad, edge}};
    two = {{d, b, c}, {db, bc, edge}};
    edges[edge].points = {c, d};
    // The sides ca and db stay with their triangles; only these two change over.
    moveEdge(ad, pair[1], pair[0]);
    moveEdge(bc, pair[0], pair[1]);
    // The outer sides now face a different corner, so their test may come out differently.
    _open.insert(_open.end(), {ad, db, bc, ca});
    return true;
}

void Triangulation::moveEdge(int edge, int from_triangle, int to_triangle) {
    auto& both = edges[edge].triangles;
    both[both[0] == from_triangle ? 0 : 1] = to_triangle;
}

void Triangulation::findSections() {
    int sections = 0;
    for (int first = 0; first < static_cast<int>(triangles.size()); ++first) {
        if (triangles[first].section >= 0) continue;
        triangles[first].section = sections;
        _open.assign(1, first);
        while (!_open.empty()) {
            const int at = _open.back();
            _open.pop_back();
            for (const int edge : triangles[at].edges)
                for (const int next : edges[edge].triangles) {
                    if (next < 0 || triangles[next].section >= 0) continue;
                    // Marked when pushed, so that no triangle is pushed twice. Sharing a mere
                    // point doesn't connect two triangles.
                    triangles[next].section = sections;
                    _open.push_back(next);
                }
        }
        ++sections;
    }
}

void Triangulation::listNeighbours() {
    // Counts, then places: the lists of all points lie one behind the other.
    const auto list = [&](const auto& items, std::vector<int>& all, std::vector<int>& begin) {
        // Counts go two places further, so that after the sums begin[p + 1] is where the list of p
        // starts; filling moves it on to the end. For two points with 2 and 1 items, {0, 0, 2, 1}
        // becomes {0, 0, 2, 3} and then {0, 2, 3, 3}: point 0 has places 0 and 1, point 1 has
        // place 2.
        begin.assign(points.size() + 2, 0);
        for (const auto& item : items)
            for (const int point : item.points) ++begin[point + 2];
        for (std::size_t i = 2; i < begin.size(); ++i) begin[i] += begin[i - 1];
        all.resize(begin.back());
        for (std::size_t i = 0; i < items.size(); ++i)
            for (const int point : items[i].points) all[begin[point + 1]++] = static_cast<int>(i);
    };
    list(edges, _point_edges, _edges_begin);
    list(triangles, _point_triangles, _triangles_begin);
}

}  // namespace tarnhold::HWNative
