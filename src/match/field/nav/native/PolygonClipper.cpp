/*
 * Combines subject and clip paths into the outline of their intersection, union, difference or
 * xor. add() breaks paths into edges that run left to right and carry a signed winding step.
 * execute() works on a copy, so the input can be executed again: it merges and cuts edges until
 * they meet only at their ends, sweeps over them to find the winding on both sides of each, keeps
 * those that part inside from outside, and joins these into contours.
 */
#include "match/field/nav/native/PolygonClipper.h"

#include "core/base/Error.h"

namespace tarnhold::HWNative {
namespace {

using clipper::PolyFillType;

// the nearest whole number to n / d, halves away from zero
std::int32_t nearest(__int128 n, __int128 d) {
    if (d < 0) {
        n = -n;
        d = -d;
    }
    // Division cuts towards zero, so the rounding is done on a positive number and the sign put
    // back: 7 / 2 gives 16 / 4 = 4, and -7 / 2 gives -4.
    return static_cast<std::int32_t>(n < 0 ? -((-2 * n + d) / (2 * d)) : (2 * n + d) / (2 * d));
}

bool isInside(int winding, PolyFillType fill) {
    switch (fill) {
        case clipper::pftEvenOdd:
            // The remainder of a negative odd winding is -1, so the test is against 0 and not 1.
            return winding % 2 != 0;
        case clipper::pftNonZero:
            return winding != 0;
        case clipper::pftPositive:
            return winding > 0;
        case clipper::pftNegative:
            return winding < 0;
    }
    throw ArgumentError("unknown fill type : " + std::to_string(fill));
}

bool combine(clipper::ClipType type, bool subject, bool clip) {
    switch (type) {
        case clipper::ctIntersection:
            return subject && clip;
        case clipper::ctUnion:
            return subject || clip;
        case clipper::ctDifference:
            return subject && !clip;
        case clipper::ctXor:
            return subject != clip;
    }
    throw ArgumentError("unknown clip type : " + std::to_string(type));
}

}  // namespace

std::int64_t doubleArea(std::span<const IntVector2> path) {
    std::int64_t area = 0;
    for (std::size_t i = 2; i < path.size(); ++i) area += side(path[0], path[i - 1], path[i]);
    return area;
}

void PolygonClipper::add(std::span<const IntVector2> path, clipper::PolyType type) {
    const Winding step = type == clipper::ptSubject ? Winding{1, 0} : Winding{0, 1};
    // The last point is joined to the first. A path that repeats its first point at the end only
    // adds an edge without length, which addEdge drops.
    for (std::size_t i = 0; i < path.size(); ++i) addEdge(_edges, path[i], path[(i + 1) % path.size()], step);
}

void PolygonClipper::execute(clipper::ClipType type, PolyFillType subject_fill, PolyFillType clip_fill,
                             PathList& contours) {
    _work = _edges;
    // Rounded cutting points bend the pieces a little, which can make new crossings or overlaps,
    // so this repeats until a pass finds nothing to cut. Merging comes first because
    // cutWhereEdgesMeet needs its sort order.
    do {
        mergeEqualEdges();
    } while (cutWhereEdgesMeet());

    const auto inside = [&](const Winding& winding) {
        return combine(type, isInside(winding[0], subject_fill), isInside(winding[1], clip_fill));
    };
    _sides.clear();
    // The merge sorted edges with the same left end by their right ends; the sweep needs them from
    // below to above.
    std::sort(_work.begin(), _work.end(), startsBefore<Edge>);
    _sweep.run(std::span(_work), [&](IntVector2, std::size_t at, std::size_t, std::span<Edge> started) {
        Winding below = at == 0 ? Winding{} : _sweep.front[at - 1]->above;
        for (Edge& edge : started) {
            // Crossing an edge upwards adds its step. In a counter-clockwise square the bottom
            // edge has step 1 and the winding above it is 1; the top edge was turned round, has
            // step -1 and brings it back to 0.
            edge.above = {below[0] + edge.step[0], below[1] + edge.step[1]};
            const bool in_below = inside(below), in_above = inside(edge.above);
            // Sides run with the inside on their left. An edge with the same answer above and
            // below bounds nothing and is left out.
            if (in_above && !in_below) _sides.push_back({edge.left, edge.right});
            if (in_below && !in_above) _sides.push_back({edge.right, edge.left});
            below = edge.above;
        }
    });
    traceContours(contours);
}

void PolygonClipper::addEdge(std::vector<Edge>& edges, IntVector2 from, IntVector2 to, Winding step) {
    if (from == to) return;
    if (before(from, to))
        edges.push_back({from, to, step});
    else
        edges.push_back({to, from, {-step[0], -step[1]}});
}

// Edges that lie on each other become one, or none where they cancel out.
void PolygonClipper::mergeEqualEdges() {
    std::sort(_work.begin(), _work.end(), [](const Edge& a, const Edge& b) {
        return a.left == b.left ? before(a.right, b.right) : before(a.left, b.left);
    });
    std::size_t count = 0;
    for (std::size_t i = 0; i < _work.size();) {
        Edge edge = _work[i];
        // Where two counter-clockwise subjects share a border, its steps 1 and -1 add up to zero
        // and the edge goes.
        for (++i; i < _work.size() && _work[i].left == edge.left && _work[i].right == edge.right; ++i)
            for (int k = 0; k < 2; ++k) edge.step[k] += _work[i].step[k];
        if (edge.step != Winding{}) _work[count++] = edge;
    }
    _work.resize(count);
}

// Answers whether there was anything to cut. Each piece is shorter than its edge, so this comes to an end.
bool PolygonClipper::cutWhereEdgesMeet() {
    _cuts.clear();
    for (std::size_t a = 0; a < _work.size(); ++a) {
        const auto [low, high] = std::minmax(_work[a].left.y, _work[a].right.y);
        // Edges are sorted by left end, so the first one that starts beyond a's right end closes
        // the search.
        for (std::size_t b = a + 1; b < _work.size() && _work[b].left.x <= _work[a].right.x; ++b)
            if (std::max(_work[b].left.y, _work[b].right.y) >= low &&
                std::min(_work[b].left.y, _work[b].right.y) <= high)
                findCuts(static_cast<int>(a), static_cast<int>(b));
    }
    if (_cuts.empty()) return false;

    std::sort(_cuts.begin(), _cuts.end(), [&](const Cut& a, const Cut& b) {
        if (a.edge != b.edge) return a.edge < b.edge;
        if (a.point.x != b.point.x) return a.point.x < b.point.x;
        // Cuts with the same x must still follow the way of the edge, which on a falling one means
        // from high to low.
        const bool rising = _work[a.edge].left.y <= _work[a.edge].right.y;
        return rising ? a.point.y < b.point.y : a.point.y > b.point.y;
    });
    _pieces.clear();
    std::size_t next = 0;
    for (std::size_t i = 0; i < _work.size(); ++i) {
        IntVector2 from = _work[i].left;
        // Both lists are in edge order, so one pass does. A point cut twice gives a piece without
        // length, which addEdge drops.
        for (; next < _cuts.size() && _cuts[next].edge == static_cast<int>(i); ++next) {
            addEdge(_pieces, from, _cuts[next].point, _work[i].step);
            from = _cuts[next].point;
        }
        addEdge(_pieces, from, _work[i].right, _work[i].step);
    }
    _work.swap(_pieces);
    return true;
}

void PolygonClipper::findCuts(int a, int b) {
    const Edge &ea = _work[a], &eb = _work[b];
    const std::int64_t left_a = side(eb.left, eb.right, ea.left), right_a = side(eb.left, eb.right, ea.right);
    if ((left_a > 0 && right_a > 0) || (left_a < 0 && right_a < 0)) return;
    const std::int64_t left_b = side(ea.left, ea.right, eb.left), right_b = side(ea.left, ea.right, eb.right);
    if ((left_b > 0 && right_b > 0) || (left_b < 0 && right_b < 0)) return;

    const auto between = [](const Edge& edge, IntVector2 p) { return before(edge.left, p) && before(p, edge.right); };
    if (left_a != 0 && right_a != 0 && left_b != 0 && right_b != 0) {
        // They cross; left_a / (left_a - right_a) of the way along a.
        const __int128 whole = __int128{left_a} - right_a;
        // For (0,0)-(4,4) and (0,4)-(4,0), left_a is -16 and right_a 16, so whole is -32 and the
        // point is -64 / -32 = 2 in x and y. whole is never 0, as the two signs differ here.
        const IntVector2 point(
            nearest(ea.left.x * whole + (std::int64_t{ea.right.x} - ea.left.x) * __int128{left_a}, whole),
            nearest(ea.left.y * whole + (std::int64_t{ea.right.y} - ea.left.y) * __int128{left_a}, whole));
        cut(a, point);
        cut(b, point);
        return;
    }
    // An end that lies on the other edge cuts it. Overlaps are caught too: (0,0)-(4,0) and
    // (2,0)-(6,0) are cut at 2 and 4, and their equal middle pieces merge in the next pass.
    if (left_a == 0 && between(eb, ea.left)) cut(b, ea.left);
    if (right_a == 0 && between(eb, ea.right)) cut(b, ea.right);
    if (left_b == 0 && between(ea, eb.left)) cut(a, eb.left);
    if (right_b == 0 && between(ea, eb.right)) cut(a, eb.right);
}

void PolygonClipper::cut(int edge, IntVector2 point) {
    // A rounded crossing can land on an end. Cutting there would change nothing, yet _cuts would
    // never be empty and the loop in execute would not end.
    if (!(point == _work[edge].left) && !(point == _work[edge].right)) _cuts.push_back({edge, point});
}

void PolygonClipper::traceContours(PathList& contours) {
    contours.clear();
    std::sort(_sides.begin(), _sides.end(), [](const Side& a, const Side& b) {
        return a.from == b.from ? before(a.to, b.to) : before(a.from, b.from);
    });
    for (std::size_t first = 0; first < _sides.size(); ++first) {
        if (_sides[first].used) continue;
        _loop.clear();
        _corner.clear();
        for (std::size_t at = first; !_sides[at].used;) {
            _sides[at].used = true;
            _loop.push_back(at);
            bool alone = false;
            at = followingSide(_sides[at], alone);
            _corner.push_back(!alone);
        }
        // Points on a straight way are left out, except where contours touch.
        IntVector2 previous = _sides[_loop.back()].from;
        // The last side ends where the first one starts, so its mark belongs to the first point.
        bool touches = _corner.back();
        for (std::size_t i = 0; i < _loop.size(); ++i) {
            const Side& s = _sides[_loop[i]];
            if (touches || side(previous, s.from, s.to) != 0) contours.add(s.from);
            previous = s.from;
            touches = _corner[i];
        }
        contours.endPath();
    }
}

// Where several sides leave a point, the first one clockwise from the way back bounds the same inside.
std::size_t PolygonClipper::followingSide(const Side& came, bool& alone) const {
    const auto leaving =
        std::partition_point(_sides.begin(), _sides.end(), [&](const Side& s) { return before(s.from, came.to); });
    auto best = leaving;
    // The half turn clockwise from the way back, straight on included. A side that runs right back
    // along came falls in the other half.
    const auto inFirstHalf = [&](const Side& s) {
        const std::int64_t turn = side(came.to, came.from, s.to);
        return turn < 0 || (turn == 0 && before(came.to, s.to) != before(came.to, came.from));
    };
    auto other = leaving + 1;
    for (; other != _sides.end() && other->from == came.to; ++other) {
        const bool half = inFirstHalf(*other), best_half = inFirstHalf(*best);
        // Within one half, a negative value means that best lies clockwise of other, so other
        // comes first.
        if (half != best_half ? half : side(came.to, other->to, best->to) < 0) best = other;
    }
    alone = other == leaving + 1;
    return best - _sides.begin();
}

}  // namespace tarnhold::HWNative
