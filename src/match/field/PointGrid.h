#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "core/math/Vector2.h"

namespace tarnhold {

// The points of a list sorted into squares, to find those near a place at a cost that doesn't grow with the list. It
// knows them by their numbers only, and is right until the list changes or one of them moves.
class PointGrid {
public:
    struct Near {
        std::int64_t sqr_distance;  // of the raw values, not truncated
        int number;
    };

    // position(item) is an item's point.
    template <class List, class Position>
    void build(const List& list, Position position) {
        _points.resize(list.size());
        for (std::size_t at = 0; at < list.size(); ++at) _points[at] = {position(list[at]), static_cast<int>(at)};
        sortIntoSquares();
    }

    // Whether distances from here mean anything. Very far out their squares wrap around, and anything may seem near:
    // then the searches offer all points.
    bool canMeasureFrom(Vector2 center) const { return !_has_stray && !isAstray(center); }
    // The points within reach, in no order. They last until the next search, and the caller may reorder them.
    std::span<Near> gather(Vector2 center, IntFloat reach) const;
    // Calls visit(number) for them, the near ones early. It answers the reach for the rest, which may only shrink.
    template <class Visit>
    void visitNear(Vector2 center, IntFloat reach, Visit visit) const;

private:
    struct Point {
        Vector2 position;
        int number = 0;
        int square = 0;
    };

    static constexpr IntFloat farthest = IntFloat::fromInt(10000);

    static bool isAstray(Vector2 at) { return std::min(at.x, at.y) < -farthest || std::max(at.x, at.y) > farthest; }
    // beyond which no point can be
    static IntFloat limited(IntFloat reach) { return std::min(reach, farthest * IntFloat::three); }
    static std::int64_t sqrDistance(Vector2 a, Vector2 b) {
        const Vector2 way = a - b;
        return way.x.value * way.x.value + way.y.value * way.y.value;
    }

    void sortIntoSquares();
    void fitSquares();
    int lineOf(IntFloat offset, int count) const {
        return static_cast<int>(std::clamp<std::int64_t>(offset.value >> _square_bits, 0, count - 1));
    }
    int columnOf(IntFloat x) const { return lineOf(x - _corner.x, _columns); }
    int rowOf(IntFloat y) const { return lineOf(y - _corner.y, _rows); }
    std::span<const Point> pointsOf(int row, int first_column, int last_column) const {
        const int* const begins = &_square_begins[row * _columns];
        return {_sorted.data() + begins[first_column], _sorted.data() + begins[last_column + 1]};
    }

    std::vector<Point> _points;       // by number
    std::vector<Point> _sorted;       // square by square, row by row
    std::vector<int> _square_begins;  // in _sorted, and the end of the last one
    Vector2 _corner;
    int _square_bits = 0;  // the raw side of a square is this power of two
    int _columns = 0, _rows = 0;
    bool _has_stray = false;
    mutable std::vector<Near> _gathered;
};

template <class Visit>
void PointGrid::visitNear(Vector2 center, IntFloat reach, Visit visit) const {
    if (_points.empty() || !canMeasureFrom(center)) {
        for (const Point& point : _points) visit(point.number);
        return;
    }
    reach = limited(reach);
    if (reach < IntFloat::zero) return;
    const auto visitRow = [&](int row) {
        for (const Point& point : pointsOf(row, columnOf(center.x - reach), columnOf(center.x + reach)))
            if (sqrDistance(point.position, center) <= reach.value * reach.value) reach = limited(visit(point.number));
    };
    for (int below = rowOf(center.y), above = below + 1;; --below, ++above) {
        const bool reaches_below = below >= rowOf(center.y - reach);
        if (reaches_below) visitRow(below);
        if (above <= rowOf(center.y + reach))
            visitRow(above);
        else if (!reaches_below)
            return;
    }
}

}  // namespace tarnhold
