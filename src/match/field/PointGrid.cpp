/*
 * Lays a grid of squares over a list's points and answers which of them lie within reach of a
 * place. Sorting sets up the squares and the sorted copy that the searches read, so it must run
 * again after a change. Searches write into one shared buffer.
 */
#include "match/field/PointGrid.h"

#include <numeric>

namespace tarnhold {
namespace {

constexpr std::size_t most_squares_a_point = 2;

}  // namespace

// A counting sort.
void PointGrid::sortIntoSquares() {
    _sorted.resize(_points.size());
    _gathered.resize(_points.size());
    _has_stray = false;
    if (_points.empty()) return;
    fitSquares();
    // Squares stay unset here; searches then walk the unsorted points instead.
    if (_has_stray) return;

    _square_begins.reserve(most_squares_a_point * _points.capacity() + 1);
    _square_begins.assign(static_cast<std::size_t>(_columns) * _rows + 1, 0);
    for (Point& point : _points) {
        point.square = columnOf(point.position.x) + rowOf(point.position.y) * _columns;
        ++_square_begins[point.square];
    }
    // Counts become ends, and filling backwards turns the ends into begins. Counts 2, 0, 1 and the
    // spare 0 become 2, 2, 3, 3, then 0, 2, 2, 3.
    std::partial_sum(_square_begins.begin(), _square_begins.end(), _square_begins.begin());
    for (const Point& point : _points) _sorted[--_square_begins[point.square]] = point;
}

// They cover the points, and are the smaller the more there are.
void PointGrid::fitSquares() {
    Vector2 low = _points.front().position, high = low;
    for (const Point& point : _points) {
        low = {std::min(low.x, point.position.x), std::min(low.y, point.position.y)};
        high = {std::max(high.x, point.position.x), std::max(high.y, point.position.y)};
    }
    _has_stray = isAstray(low) || isAstray(high);
    if (_has_stray) return;

    _corner = low;
    const Vector2 size = high - low;
    constexpr int least_bits = 16;  // about six field units
    // Doubling the side ends at the latest with a single square.
    for (_square_bits = least_bits;; ++_square_bits) {
        _columns = static_cast<int>(size.x.value >> _square_bits) + 1;
        _rows = static_cast<int>(size.y.value >> _square_bits) + 1;
        if (static_cast<std::size_t>(_columns) * _rows <= most_squares_a_point * _points.size()) return;
    }
}

std::span<PointGrid::Near> PointGrid::gather(Vector2 center, IntFloat reach) const {
    if (_points.empty() || !canMeasureFrom(center)) {
        for (const Point& point : _points) _gathered[point.number] = {0, point.number};
        return _gathered;
    }
    reach = limited(reach);
    // A negative reach has a positive square and would find points.
    if (reach < IntFloat::zero) return {};
    const int first_column = columnOf(center.x - reach), last_column = columnOf(center.x + reach);
    const int last_row = rowOf(center.y + reach);
    Near* next = _gathered.data();
    for (int row = rowOf(center.y - reach); row <= last_row; ++row) {
        // No processor can foresee which are near: they are sifted without a branch.
        for (const Point& point : pointsOf(row, first_column, last_column)) {
            const std::int64_t sqr_distance = sqrDistance(point.position, center);
            *next = {sqr_distance, point.number};
            // Each point is written, but only a near one is kept: the next overwrites the others.
            // The buffer has room for all points.
            next += sqr_distance <= reach.value * reach.value;
        }
    }
    return {_gathered.data(), next};
}

}  // namespace tarnhold
