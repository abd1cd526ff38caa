#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "core/math/IntVector.h"

namespace tarnhold::HWNative {

// Coordinates stay within this, so that no product of two differences leaves 64 bits.
inline constexpr std::int32_t farthest = 1 << 29;

constexpr bool before(IntVector2 a, IntVector2 b) {
    return a.x != b.x ? a.x < b.x : a.y < b.y;
}
// positive when c lies left of the way from a to b, zero when on its line
constexpr std::int64_t side(IntVector2 a, IntVector2 b, IntVector2 c) {
    return (std::int64_t{b.x} - a.x) * (std::int64_t{c.y} - a.y) -
           (std::int64_t{b.y} - a.y) * (std::int64_t{c.x} - a.x);
}

// An edge runs from its left to its right end, a vertical one upwards; what lies left of that way is above it.
template <class Edge>
bool startsBefore(const Edge& a, const Edge& b) {
    return a.left == b.left ? side(a.left, a.right, b.right) > 0 : before(a.left, b.left);
}

// Moves a line over edges that meet only at their ends, and stops at every vertex from left to right.
template <class Edge>
class PlaneSweep {
public:
    // The edges that the line crosses left of the vertex, from below to above.
    std::vector<Edge*> front;

    // edges: in the order of startsBefore. visit(vertex, at, ended, started) sees the edges front[at] to
    // front[at + ended - 1] end and the edges of started take their place.
    template <class Visit>
    void run(std::span<Edge> edges, Visit visit) {
        front.clear();
        _ends.clear();
        for (const Edge& edge : edges) _ends.push_back(edge.right);
        std::sort(_ends.begin(), _ends.end(), before);

        std::size_t next = 0, end = 0;
        while (end < _ends.size()) {
            const bool starts = next < edges.size() && !before(_ends[end], edges[next].left);
            const IntVector2 vertex = starts ? edges[next].left : _ends[end];
            while (end < _ends.size() && _ends[end] == vertex) ++end;
            const std::size_t first = next;
            while (next < edges.size() && edges[next].left == vertex) ++next;

            const auto above = std::partition_point(front.begin(), front.end(),
                                                    [&](Edge* e) { return side(e->left, e->right, vertex) > 0; });
            auto rest = above;
            while (rest != front.end() && (*rest)->right == vertex) ++rest;
            const std::size_t at = above - front.begin(), ended = rest - above;
            visit(vertex, at, ended, edges.subspan(first, next - first));
            replace(at, ended, edges.subspan(first, next - first));
        }
    }

private:
    void replace(std::size_t at, std::size_t ended, std::span<Edge> started) {
        const std::size_t kept = std::min(ended, started.size());
        for (std::size_t i = 0; i < kept; ++i) front[at + i] = &started[i];
        const auto gap = front.begin() + at + kept;
        if (ended > kept) front.erase(gap, gap + (ended - kept));
        if (started.size() > kept) {
            front.insert(gap, started.size() - kept, nullptr);
            for (std::size_t i = kept; i < started.size(); ++i) front[at + i] = &started[i];
        }
    }

    std::vector<IntVector2> _ends;
};

}  // namespace tarnhold::HWNative
