#include "match/field/fog/EllipseRows.h"

#include <algorithm>
#include <cmath>

namespace tarnhold {
namespace {

constexpr int most_kept_rows = 256;

// A size of 0 gives no number, which lies inside.
double partOf(int at, int size) {
    const double half = size * 0.5;
    double distance = std::abs(at - half);
    if (distance > 0.5) distance -= 0.5;
    return distance / half * (distance / half);
}

}  // namespace

EllipseRows::EllipseRows(int width, int height) : _width(width), _height(height) {
    for (int row = 0; row <= std::min(height, most_kept_rows); ++row) _insets.push_back(findInset(row));
}

// The first cell inside; one past the middle when there is none.
int EllipseRows::findInset(int row) const {
    int low = 0, high = _width / 2 + 1;
    while (low < high) {
        const int middle = low + (high - low) / 2;
        if (partOf(middle, _width) + partOf(row, _height) > 1.0)
            low = middle + 1;
        else
            high = middle;
    }
    return low;
}

}  // namespace tarnhold
